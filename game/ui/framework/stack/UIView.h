#pragma once

#include <algorithm>
#include <set>

#include "engine/scene/SceneObject.h"
#include "engine/ui/AwaitedPart.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/stack/CallUIEvent.h"

// How a view plays one of its clips. Events come from the clip or from a button, also while the screen is busy.
struct Playing {
    std::function<void(const std::string& event)> Hear;
    std::string SkippedBy;  // the event that jumps to its end
    double Longest = 30;    // seconds of real time
};

// What the player sees of a screen: a rented copy of the template named like the class. Buttons name the events of
// the model ("OnClick": "Confirm"). What a screen loads for itself counts as a part of it:
//
//     const Guard coming = it.View->Await();
class UIView : public Component, public AwaitedPart {
public:
    Ref<Canvas> MainCanvas;    // left out: the one beside it
    Ref<SceneObject> Blocker;  // covers the view while the opening is busy
    FIELDS(Optional(MainCanvas), Optional(Blocker))
    bool NeedsItsParts() const final { return true; }
    bool EndsByItself() const final { return true; }

    CallUIEvent* Showing() const { return _showing; }
    // False while it is busy, and once it has been closed: then nothing that the player taps counts.
    bool TakesTaps() const;
    // For a button that has become its opposite: for a moment no tap counts, or the second one of a double would
    // undo the first.
    void Settle() { MainCanvas->Settle(); }
    // An event that it doesn't know is a slip in the template, and is logged.
    void OnClickEvent(std::string_view name);
    // The model does, or a clip that was played here: by `SkippedBy`, or by hearing all while it plays.
    bool Knows(std::string_view event) const;
    std::span<const Operation> Operations() const override;

    // Plays a clip of whichever animator below has it, or else the tween graph on the part of that name, each on
    // its own clock; with neither it ends at once. It is cancelled when the view goes or somebody stops what
    // plays.
    Task<> Play(std::string clip, Scope& scope, Playing how = {});

    // --- For tutorials and tests, which know parts by name ---

    // By the name of its field, else by the one that it has in the template.
    SceneObject* Part(std::string_view name) const;
    // The live cell of a row, in a list that scrolls there or in a plain container.
    SceneObject* Cell(std::string_view list, size_t row) const;
    SceneObject* Cell(std::string_view list, auto& rows, auto test) const {  // of the first row that passes
        return Cell(list, size_t(std::ranges::find_if(rows, test) - rows.begin()));
    }
    // Runs the click of a button, shown or not. False when there is none.
    bool Press(std::string_view name) const;

protected:
    // Shows the opening: fills in what never changes and subscribes to the rest, inside the opening's life.
    virtual void Initialize(CallUIEvent& showing) = 0;

private:
    friend class UIController;
    void WhenCreated() final;
    void Bind(CallUIEvent& showing);
    CallUIEvent* _showing = nullptr;
    ReactiveCommand<std::string> _told;  // by its buttons
    std::set<std::string, std::less<>> _clipEvents;
    int _hearingClips = 0;
};

// The view of the screen whose openings are of class T.
template <class T>
class UIViewOf : public UIView {
protected:
    virtual void Initialize(T& showing) = 0;

private:
    void Initialize(CallUIEvent& showing) final { Initialize(static_cast<T&>(showing)); }
};

// For templates that need no code.
class UIPlainView final : public UIView {
    void Initialize(CallUIEvent&) override {}
};
