#pragma once

#include <map>

#include "engine/animation/Animation.h"
#include "engine/base/Reactive.h"
#include "engine/scene/Binding.h"
#include "engine/scene/SceneObject.h"

class AnimationTarget;

ENUM(eClipEnd, int32_t, Finished, Missing, Stopped)

// Plays clips on the objects below it, one at a time on each layer. Switched off it holds its pose; each time it
// is switched on, or its object is, the layers begin anew with their first clip, unless one was asked for
// meanwhile.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;

    std::shared_ptr<const Animation> Clips;
    bool RealTime = false;  // goes on while game time stands still
    float Speed = 1;
    FIELDS(Clips, RealTime, Speed)

    ReactiveCommand<std::string> WhenEvent;  // of the clips, in order

    // From a share of its length on; shown at once. False when there is no such clip.
    bool Play(std::string_view clip, std::string_view layer = {}, float position = 0);

    // Waits until it is active, plays from the beginning and ends once: finished after one pass or when the clip
    // has led to another, stopped when somebody plays another or switches it off.
    struct Order {
        std::string Clip, Layer;
        std::function<void(const std::string& event)> Hear;  // what the clips tell meanwhile
        bool UntilLeft = false;                              // a looping one too: not after one pass
    };
    Task<eClipEnd> PlayAsync(Order order, Scope& scope);
    Task<eClipEnd> PlayAsync(std::string clip, Scope& scope) { return PlayAsync(Order{std::move(clip)}, scope); }

    // What the conditions of clips ask for.
    void Set(const std::string& parameter, int value = 1) { _parameters[parameter] = value; }
    void Trigger(const std::string& name) { _triggers.push_back(name); }  // until it has led somewhere
    int Get(const std::string& parameter) const;
    using Component::Get;

    // --- The present state ---
    std::string Playing(std::string_view layer = {}) const;  // of the first layer, without one
    bool IsPlaying(std::string_view clip, std::string_view layer = {}) const;
    float Length(std::string_view clip) const;  // seconds; 0 when there is none
    bool Loops(std::string_view clip) const;
    bool Has(std::string_view clip, std::string_view layer = {}) const {
        return Clips && Clips->Find(clip, layer);
    }

    // What its clips key but cannot set, a line each. The content builder asks every template.
    std::vector<std::string> Faults() const;

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override { WhenDisabled(); }

private:
    using Clip = Animation::Clip;
    struct Layer {
        const std::string* Name;
        const Clip* Now = nullptr;  // while inactive: the one to begin with
        float Start = 0;            // where that one begins, as a share
        double Time = 0;
        size_t Event = 0;    // the next one
        uint64_t Since = 0;  // the frame in which it began: time runs from the next one on
        int Changes = 0;
        std::shared_ptr<Signal<eClipEnd>> End;  // of who waits for this play
        bool UntilLeft = false;
    };
    void Prepare();
    void Step();
    void Advance(Layer& layer, double seconds);
    bool TellEvents(Layer& layer);
    const Clip* Exit(const Layer& layer);
    bool Holds(const Animation::Condition& condition);
    Layer* Begin(const Clip& clip, float position);
    void Enter(Layer& layer, const Clip& clip, double time);
    void Show(const Layer& layer);
    static void Finish(Layer& layer, eClipEnd end);
    const Layer* FindLayer(std::string_view name) const;

    std::shared_ptr<const Animation> _prepared;  // what the rest belongs to
    std::vector<Layer> _layers;
    std::vector<std::unique_ptr<AnimationTarget>> _targets;  // one for each of its properties
    std::map<std::string, int> _parameters;
    std::vector<std::string> _triggers;
    ScopeSlot _steps;
};

// Beside an animator: tells what its clips tell, to whoever listens and to the bindings of the template.
class AnimationEventReceiver : public Component {
public:
    std::map<std::string, std::vector<Binding>> On;  // by the event's name
    FIELDS(On)

    ReactiveCommand<std::string> OnAnmEvent;
    void AnimationEvent(const std::string& name);

protected:
    void WhenCreated() override;
};

// Makes the components of this folder known to templates.
void AddAnimationComponents();
