#include "engine/ui/Fingers.h"

#include "engine/platform/App.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIImage.h"

namespace {

// Who could take an event that happens on the object, the nearest first. Who is switched off takes none.
template <class T>
std::vector<T*> Above(const SceneObject& object) {
    std::vector<T*> all;
    for (const SceneObject* at = &object; at; at = at->Parent())
        at->EachComponent([&](Component& it) {
            if (auto* taker = dynamic_cast<T*>(&it); taker && it.Enabled()) all.push_back(taker);
        });
    return all;
}

IPressed* PressedAbove(const SceneObject& object) {
    const auto all = Above<IPressed>(object);
    return all.empty() ? nullptr : all.front();
}

SceneObject& ObjectOf(const IPressed& thing) { return dynamic_cast<const Component&>(thing).Object(); }

// Not when it is only hidden: what hides it has come, and settles by itself.
bool IsThere(const Ref<Canvas>& canvas) { return canvas && canvas->Object().ActiveInTree(); }

}  // namespace

Fingers::Fingers(App& app, Canvases& canvases) : _canvases(canvases) {
    app.Input.WhenPointer.Subscribe([this](const PointerEvent& event) { Take(event); }, _life);
    app.Input.WhenWheel.Subscribe([this](const WheelEvent& event) { Take(event); }, _life);
    // Right after the input of this frame, so that what it has covered doesn't act once more.
    const auto watch = [this] {
        const bool isThere = IsThere(_touchedLast);
        if (isThere) _goes.Happens();
        if (_goes) _lastSeen = FrameLoop::Current().Now(Clock::Real);
        if (!isThere) _touchedLast = {};
        for (auto& [pointer, finger] : _fingers) LookAgain(finger);
    };
    EachFrame(Phase::Input, watch, _life);
}

bool Fingers::Settles(const SceneObject& touched, Vec2 place) const {
    if (!IsThere(_touchedLast) && FrameLoop::Current().Now(Clock::Real) - _lastSeen < SettlingSeconds) return true;
    for (const Canvas* canvas = touched.GetAbove<Canvas>(); canvas; canvas = canvas->Host())
        if (canvas->SecondsShown() < SettlingSeconds) return true;
    const IPressed* const thing = PressedAbove(touched);
    return thing && (HasComeByTap(*thing, place) || !IsAsSeen(*thing));
}

bool Fingers::IsAsSeen(const IPressed& thing) const {
    if (!_canvases.IsStill()) return true;
    const SceneObject& object = ObjectOf(thing);
    for (const UIRect* rect = object.Get<UIRect>(); rect; rect = rect->Above())
        if (rect->HasMoved()) return false;
    // What leads away leads there with and without a sign on it, such as a red dot.
    const auto isMeant = [&thing](const Widget* it) {
        const auto* image = thing.LeadsAway() ? dynamic_cast<const UIImage*>(it) : nullptr;
        return !it->IsNews() || (image && !image->TakesTaps);
    };
    return std::ranges::all_of(object.GetAllBelow<Widget>(), isMeant) &&
           (thing.LeadsAway() || !object.GetAbove<Canvas>()->HasTurnedFor(object));
}

// Where what was tapped still stands in its place, the player has moved on to what is beside it.
bool Fingers::HasComeByTap(const IPressed& thing, Vec2 place) const {
    if (FrameLoop::Current().Now(Clock::Real) - _lastTap.Time >= SettlingSeconds) return false;
    const auto isTapped = [this](const IPressed* it) {
        return it && PathOfNeighbours(ObjectOf(*it)) == _lastTap.Thing;
    };
    const float pixels = ObjectOf(thing).GetAbove<Canvas>()->PixelsOfUnit() * SwipeStart;
    const bool isNear = (place - _lastTap.Place).Length() < pixels;
    if (!isNear || isTapped(&thing)) return false;
    const Widget* const there = _canvases.TouchedAsLaidOut(_lastTap.Place);
    return !there || !isTapped(PressedAbove(there->Object()));
}

void Fingers::Take(const PointerEvent& event) {
    if (event.What == ePointer::Down) {
        Finger finger;
        finger.At = {event.Pointer, event.Position, event.Position, {}};
        Down(_fingers[event.Pointer] = finger);
        return;
    }
    const auto found = _fingers.find(event.Pointer);
    if (found == _fingers.end()) return;
    Finger& finger = found->second;
    finger.At.Delta = event.Position - finger.At.Position;
    finger.At.Position = event.Position;
    if (event.What == ePointer::Move) {
        LookAgain(finger);
        const Touch touch = finger.At;
        if (const Ref<IDragged> dragged = finger.Dragged) dragged->WhenDragged(touch);
        return;
    }
    Finger last = std::move(finger);
    _fingers.erase(found);
    Up(last, event.What == ePointer::Cancelled);
}

void Fingers::Down(Finger& finger) {
    const Touch touch = finger.At;
    Widget* widget = _canvases.Touched(touch.Position);
    if (!widget) return;
    finger.Met = widget->Object();
    bool stopped = false;
    for (IDragged* at : Above<IDragged>(widget->Object())) stopped |= at->Catch();
    if (stopped || !finger.Met) return;
    IPressed* const nearest = PressedAbove(*finger.Met);
    if (!nearest) return;  // as on a cover: the next tap is the first that means something
    if (Settles(*finger.Met, touch.Position) && !dynamic_cast<IDragged*>(nearest)) return;
    _touchedLast = finger.Met->GetAbove<Canvas>();
    _lastSeen = FrameLoop::Current().Now(Clock::Real);
    finger.Pressed = nearest;
    if (const Ref<IPressed> pressed = finger.Pressed) pressed->WhenDown(touch);
}

bool Fingers::IsShown(const SceneObject& thing) const {
    const std::vector<Canvas*>& all = _canvases.All();
    return thing.ActiveInTree() && std::ranges::find(all, thing.GetAbove<Canvas>()) != all.end();
}

void Fingers::LookAgain(Finger& finger) {
    LetGoIfCovered(finger);
    if (finger.Dragged) return;
    if (!finger.Met || !IsShown(*finger.Met) || !PressedAbove(*finger.Met)) {
        Widget* const widget = _canvases.Touched(finger.At.Start);
        finger.Met = widget ? &widget->Object() : nullptr;
    }
    if (finger.Met) DragIfMoved(finger);
}

void Fingers::DragIfMoved(Finger& finger) {
    const Touch touch = finger.At;
    const Vec2 way = touch.Position - touch.Start;
    const float units = UnitsMoved(finger, *finger.Met);
    if (units < DragStart) return;
    IDragged* const taker = TakerOf<IDragged>(finger.Met.Get(), touch.Start, way);
    if (!taker) {
        if (units >= SwipeStart) LetGo(finger);
        return;
    }
    const Ref<IDragged> dragged = finger.Dragged = taker;
    // What is pressed and dragged in one, as a slider is, stays pressed.
    const Ref<IPressed> pressed = finger.Pressed;
    if (pressed && dynamic_cast<Component*>(pressed.Get()) != dynamic_cast<Component*>(taker)) LetGo(finger);
    if (dragged) dragged->WhenDragBegins(touch);
}

float Fingers::UnitsMoved(const Finger& finger, const SceneObject& on) {
    return (finger.At.Position - finger.At.Start).Length() / on.GetAbove<Canvas>()->PixelsOfUnit();
}

// The nearest around what it met that moves this way. What lies in a list that moves another way lets the drag go
// on to what is behind.
template <class T>
T* Fingers::TakerOf(const SceneObject* met, Vec2 place, Vec2 way) {
    T* taker = nullptr;
    const auto isSettled = [&taker, way](const SceneObject& object) {
        const auto around = Above<T>(object);
        const auto nearest = std::ranges::find_if(around, [way](T* it) { return it->MovesAlong(way); });
        taker = nearest == around.end() ? nullptr : *nearest;
        return taker || around.empty();
    };
    if (!met || !isSettled(*met))
        _canvases.Touched(place, [&](const Widget& behind) { return isSettled(behind.Object()); });
    return taker;
}

// Goes where a drag would. Where nothing moves up and down, an upright wheel moves what lies side by side.
void Fingers::Take(const WheelEvent& event) {
    if (!_fingers.empty()) return;  // the hand has hold of something
    for (const Vec2 way : {event.Notches, Vec2{-event.Notches.Y, 0}}) {
        IScrolled* const taker = way == Vec2() ? nullptr : TakerOf<IScrolled>(nullptr, event.Position, way);
        if (taker) return taker->WhenWheelTurns(way);
    }
}

void Fingers::LetGoIfCovered(Finger& finger) {
    if (!finger.Pressed || !finger.Pressed->ActsWhileHeld()) return;
    const Canvas& canvas = *ObjectOf(*finger.Pressed).GetAbove<Canvas>();
    if (!_canvases.IsInReach(canvas, finger.At.Start)) LetGo(finger);
}

void Fingers::LetGo(Finger& finger) {
    const Ref<IPressed> pressed = std::exchange(finger.Pressed, {});
    if (pressed) pressed->WhenUp(finger.At);
}

void Fingers::Up(Finger& finger, bool lost) {
    const bool isTap = !lost && !finger.Dragged;
    if (finger.Dragged) finger.Dragged->WhenDragEnds(finger.At);
    if (finger.Pressed && isTap && IsShown(ObjectOf(*finger.Pressed))) {
        const SceneObject& thing = ObjectOf(*finger.Pressed);
        finger.Pressed->Rise();
        const bool hasMoved = UnitsMoved(finger, thing) >= DragStart;
        Widget* over = _canvases.Touched(hasMoved ? finger.At.Position : finger.At.Start);
        if (over && PressedAbove(over->Object()) == finger.Pressed.Get() && IsAsSeen(*finger.Pressed)) {
            thing.GetAbove<Canvas>()->Turn(&thing);
            _lastTap = {finger.At.Start, PathOfNeighbours(thing), FrameLoop::Current().Now(Clock::Real)};
            finger.Pressed->WhenTapped(finger.At);
        }
    }
    if (finger.Pressed) finger.Pressed->WhenUp(finger.At);
}
