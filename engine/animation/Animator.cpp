/*
 * Drives clips over objects, each layer with its own clip, time and next event. Begin starts a
 * clip on request, and each frame Step has Advance move the layers on: it tells the events that
 * were passed, follows exits, Then and loops, and shows the pose. _layers and _targets belong to
 * the Animation in _prepared; Begin, Step and WhenEnabled rebuild them through Prepare when Clips
 * has changed. Listeners run in the middle of a step and may change all this, so the state is
 * checked after them.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/AnimationTarget.h"
#include "engine/animation/CameraRig.h"
#include "engine/animation/TweenMono.h"

namespace {
// Three frames of 0.1 add up to just over 0.3, but 0.3 as a float is about 0.300000012. Without
// the slack an event there would come a frame late.
constexpr double Slack = 1e-6;  // between sums of frame times and stored seconds
// Two clips of length 0 whose Then names each other would otherwise keep Advance turning forever.
constexpr int MostChanges = 8;  // in one step, should clips without length lead to each other
}  // namespace

Animator::Animator() = default;
Animator::~Animator() = default;

// --- Playing ---

bool Animator::Play(std::string_view clip, std::string_view layer, float position) {
    const Clip* found = Clips ? Clips->Find(clip, layer) : nullptr;
    return found && Begin(*found, position);
}

Task<eClipEnd> Animator::PlayAsync(Order order, Scope& scope) {
    const Clip* clip = Clips ? Clips->Find(order.Clip, order.Layer) : nullptr;
    if (!clip) co_return eClipEnd::Missing;
    Scope hearing(scope);
    if (order.Hear) WhenEvent.Subscribe(order.Hear, hearing);
    const auto end = std::make_shared<Signal<eClipEnd>>();
    Layer* layer = Begin(*clip, 0);
    // Set after Begin, which answers the previous waiter with Stopped and would do so to this one.
    layer->End = end;
    layer->UntilLeft = order.UntilLeft;
    co_return co_await end->Wait(scope);
}

// The clip has to come from the present Clips, as its layer is looked up without a check.
Animator::Layer* Animator::Begin(const Clip& clip, float position) {
    if (_prepared != Clips) Prepare();
    Layer& layer = *std::ranges::find(_layers, clip.Layer, [](const Layer& it) { return *it.Name; });
    Finish(layer, eClipEnd::Stopped);
    if (Active())
        Enter(layer, clip, position * clip.Length);
    else {
        // Kept as a share: WhenEnabled multiplies it by the length.
        layer.Now = &clip;
        layer.Start = position;
    }
    return &layer;
}

void Animator::Enter(Layer& layer, const Clip& clip, double time) {
    layer.Now = &clip;
    layer.Time = time;
    // The first event at or after time. Starting at 0.5 with events at 0.2 and 0.5 skips the first
    // and still tells the second.
    layer.Event = size_t(std::ranges::lower_bound(clip.Events, float(time), {}, &Animation::Event::Time) -
                         clip.Events.begin());
    layer.Since = FrameLoop::Current().Number();
    // Counts entries, so that TellEvents also notices when a listener plays the same clip again.
    layer.Changes++;
    // Has to come before Show: where this clip sets Position.Y and another Position, the rest of
    // Position would write over it.
    for (const int untouched : clip.Untouched) _targets[size_t(untouched)]->Rest();
    Show(layer);
}

void Animator::Show(const Layer& layer) {
    for (const auto& curve : layer.Now->Curves) _targets[size_t(curve.Property)]->Set(curve.At(layer.Time));
}

// End is emptied before the signal is set, so one play is answered once and later calls do
// nothing.
void Animator::Finish(Layer& layer, eClipEnd end) {
    if (const auto signal = std::exchange(layer.End, nullptr)) signal->Set(end);
}

// --- On and off ---

void Animator::Prepare() {
    // Waiters are answered while their layers exist. The layers go before _prepared changes, as
    // they point into the old Animation, which it may be the last to hold.
    for (Layer& layer : _layers) Finish(layer, eClipEnd::Stopped);
    _layers.clear();
    _targets.clear();
    _prepared = Clips;
    if (!Clips) return;
    for (const auto& name : Clips->Layers) _layers.push_back({&name});
    for (const auto& property : Clips->Properties)
        _targets.push_back(std::make_unique<AnimationTarget>(Object(), property));
}

void Animator::WhenEnabled() {
    if (_prepared != Clips) Prepare();
    EachFrame(Phase::Animators, [this] { Step(); }, _steps.Renew());
    for (Layer& layer : _layers) {
        // Now is set here only if a clip was asked for while this was off. The exchange uses its
        // start once.
        const Clip& clip = layer.Now ? *layer.Now : Clips->First(*layer.Name);
        Enter(layer, clip, std::exchange(layer.Start, 0) * clip.Length);
    }
}

void Animator::WhenDisabled() {
    _steps.End();
    for (Layer& layer : _layers) {
        layer.Now = nullptr;
        Finish(layer, eClipEnd::Stopped);
    }
}

// --- Each frame ---

void Animator::Step() {
    if (_prepared != Clips) WhenEnabled();
    const FrameLoop& loop = FrameLoop::Current();
    // A negative Speed counts as 0, so time doesn't run backwards.
    const double seconds = loop.Delta(RealTime ? Clock::Real : Clock::Game) * std::max(Speed, 0.f);
    const auto playing = _prepared;
    for (size_t i = 0; i < _layers.size(); i++) {
        // A clip that began in this frame gets 0 seconds but still passes through Advance, so an
        // event at 0 is told.
        Advance(_layers[i], _layers[i].Since == loop.Number() ? 0 : seconds);
        if (!Active() || _prepared != playing) return;  // whoever heard an event did that
    }
}

void Animator::Advance(Layer& layer, double seconds) {
    layer.Time += seconds;
    for (int changes = 0; changes < MostChanges; changes++) {
        if (!TellEvents(layer)) return;
        const Clip& clip = *layer.Now;
        const bool over = layer.Time >= clip.Length - Slack;
        // Exits are asked before the end too, and win over Then. They start the next clip at 0,
        // while Then carries over the surplus: a clip of 0.3 at 0.31 starts the next at 0.01.
        const Clip* next = Exit(layer);
        double rest = 0;
        if (!next && over) {
            rest = std::max(layer.Time - clip.Length, 0.0);
            // With UntilLeft a looping clip isn't answered here but when it is left.
            if (!layer.UntilLeft || !clip.Loop) Finish(layer, eClipEnd::Finished);
            if (!clip.Then.empty()) next = Clips->Find(clip.Then, clip.Layer);
        }
        if (next) {
            Finish(layer, eClipEnd::Finished);
            Enter(layer, *next, 0);
            // Set after entering at 0, so that the next turn tells the events up to rest instead
            // of skipping them.
            layer.Time = rest;
        } else if (over && clip.Loop && clip.Length > 0) {
            layer.Time = rest;
            layer.Event = 0;
        } else {
            // Holds the end, where later frames still ask the exits. A looping clip of length 0
            // lands here too, as it would turn without getting on.
            layer.Time = std::min(layer.Time, double(clip.Length));
            break;
        }
    }
    Show(layer);
}

// False when a listener played something else, switched this off or gave it other clips.
bool Animator::TellEvents(Layer& layer) {
    const auto playing = _prepared;
    const int changes = layer.Changes;
    const auto& events = layer.Now->Events;
    while (layer.Event < events.size() && events[layer.Event].Time <= layer.Time + Slack) {
        WhenEvent.Execute(events[layer.Event++].Name);
        // _prepared is compared before Changes, because after a Prepare the layer itself is gone.
        if (!Active() || _prepared != playing || layer.Changes != changes) return false;
    }
    return true;
}

const Animation::Clip* Animator::Exit(const Layer& layer) {
    for (const auto& exit : layer.Now->Exits)
        if (Holds(exit.If)) return Clips->Find(exit.To, layer.Now->Layer);
    for (const auto& [number, condition] : Clips->Entries) {
        const Clip& clip = Clips->Clips[size_t(number)];
        // Holds comes last because it uses up a trigger, which a clip of another layer or the
        // playing one mustn't take.
        if (&clip != layer.Now && clip.Layer == *layer.Name && Holds(condition)) return &clip;
    }
    return nullptr;
}

// What nobody has set leads nowhere: figures that are told "Run" by name go on running.
bool Animator::Holds(const Animation::Condition& condition) {
    using Condition = Animation::Condition;
    // Takes all triggers of that name at once, so two of them lead on once. !Name and Name=3 look
    // at parameters only.
    if (condition.Test == Condition::IsSet && std::erase(_triggers, condition.Parameter)) return true;
    const auto set = _parameters.find(condition.Parameter);
    if (set == _parameters.end()) return false;
    switch (condition.Test) {
    case Condition::IsSet: return set->second;
    case Condition::IsNotSet: return !set->second;
    case Condition::Equals: return set->second == condition.Value;
    }
    return false;
}

// --- Questions ---

int Animator::Get(const std::string& parameter) const {
    const auto it = _parameters.find(parameter);
    return it == _parameters.end() ? 0 : it->second;
}

const Animator::Layer* Animator::FindLayer(std::string_view name) const {
    for (const Layer& layer : _layers)
        if (name.empty() || *layer.Name == name) return &layer;
    return nullptr;
}

// While switched off this names the clip that was asked for meanwhile, if there is one.
std::string Animator::Playing(std::string_view layer) const {
    const Layer* found = FindLayer(layer);
    return found && found->Now ? found->Now->Name : "";
}

bool Animator::IsPlaying(std::string_view clip, std::string_view layer) const {
    return std::ranges::any_of(_layers, [&](const Layer& it) { return it.Now && it.Now->Is(clip, layer); });
}

float Animator::Length(std::string_view clip) const {
    const Clip* found = Clips ? Clips->Find(clip) : nullptr;
    return found ? found->Length : 0;
}

bool Animator::Loops(std::string_view clip) const {
    const Clip* found = Clips ? Clips->Find(clip) : nullptr;
    return found && found->Loop;
}

std::vector<std::string> Animator::Faults() const {
    std::vector<std::string> faults;
    if (!Clips) return faults;
    for (const Clip& clip : Clips->Clips)
        for (const Animation::Curve& curve : clip.Curves) {
            const Animation::Property& property = Clips->Properties[size_t(curve.Property)];
            // Makes targets of its own, so it doesn't need Prepare, and sets nothing on them.
            const AnimationTarget target(Object(), property);
            std::string_view against;
            for (const Animation::Key& key : curve.Keys)
                if (against.empty()) against = target.Against(key.To);
            if (against.empty()) continue;
            faults.push_back(Object().Name() + ": the clip " + clip.Name + " sets " + property.Object + "/" +
                             property.Name + ", but " + std::string(against));
        }
    return faults;
}

// --- Who listens ---

void AnimationEventReceiver::WhenCreated() {
    // Looks for the animator once, so it has to be on the object by now.
    if (auto* animator = Get<Animator>())
        animator->WhenEvent.Subscribe([this](const std::string& name) { AnimationEvent(name); }, Life());
}

void AnimationEventReceiver::AnimationEvent(const std::string& name) {
    // Listeners in code come before the bindings. A name that On lacks reaches the listeners
    // alone.
    OnAnmEvent.Execute(name);
    if (const auto it = On.find(name); it != On.end()) RunBindings(it->second, Object());
}

void AddAnimationComponents() {
    static constexpr ComponentKind kinds[] = {KindOf<AnimationEventReceiver>("AnimationEventReceiver"),
                                              KindOf<Animator>("Animator"), KindOf<CameraRig>("CameraRig"),
                                              KindOf<TweenMono>("TweenMono")};
    AddComponentKinds(kinds);
}
