/*
 * Lets a student stroll, rest and talk in an endless loop until she is picked up, and fall and
 * recover before the loop starts again. The loop and the fall share the scope slot _doing, so
 * starting one ends the other. Students see each other as siblings under the same parent: they
 * read each other's place and _goal to keep apart, and close each other's bubbles. Setup has to
 * come first, since a sibling without CellInfo is passed over.
 */
#include "game/ui/screens/dormitory/UIDormitoryActorSlotCell.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/ui/framework/heroes/UIHeroView.h"

namespace {

// A walk takes 0.05 seconds for each unit, which is 20 units a second whatever the distance.
constexpr float SecondsPerUnit = 0.05f;
constexpr float StrollPace = 0.5f;  // of the clip for running
constexpr float SpeechChance = 0.3f;
constexpr int WanderLines = 100, DragLines = 10;
constexpr int PlacesTried = 12;       // of which the one farthest from the others is taken
constexpr float Elbowroom = 80;       // that a student leaves to others on her way
constexpr float ShadowHeight = 4;     // up to which a student stands on the floor
constexpr float BubbleOverhang = 52;  // beyond the ends of the way
// In seconds. After a fall fingers are ignored for a moment, and then the student takes a while to recover.
constexpr float SpeechTime = 2, FallTime = 0.65f, DeafTime = 0.7f, RecoveryTime = 1.3f;

}  // namespace

void UIDormitoryActorSlotCell::Setup(DormitoryRoom::Actor student) {
    CellInfo = std::move(student);
    // The goal is set along with the place, so that students who are set up later already keep
    // away from it. The parent needs its size by then, as the way is measured from it.
    Place().At = {_goal = FreePlace(), 0};
    Draggable& drag = *Get<Draggable>();
    drag.WhenLifted.Subscribe([this] { PickUp(); }, Life());
    drag.WhenDropped.Subscribe([this](DropTarget*) { LetGo(); }, Life());
    Life().Start(AppearAsync());
}

Task<> UIDormitoryActorSlotCell::AppearAsync() {
    // The loop waits for the figure. Loading is bound to Life, not to _doing.
    co_await Figure->ShowAsync(CellInfo->Address, Life());
    co_await RunAIOnUIAsync(_doing.Renew(Life()));
}

std::vector<UIDormitoryActorSlotCell*> UIDormitoryActorSlotCell::Others() const {
    std::vector<UIDormitoryActorSlotCell*> others;
    for (const SceneObject& it : Object().Parent()->Children())
        if (auto* other = it.Get<UIDormitoryActorSlotCell>(); other && other != this && other->CellInfo)
            others.push_back(other);
    return others;
}

// Measures to the goals of the others, where they will end up, not to where they are. With goals
// at -200 and 100, a try at 0 has 100 units of room and one at 250 has 150, so 250 wins. Alone,
// the first try is taken.
float UIDormitoryActorSlotCell::FreePlace() const {
    const auto others = Others();
    float best = 0, mostRoom = -1;
    for (int i = 0; i < PlacesTried; i++) {
        const float place = CRandom.Range(-HalfWay(), HalfWay());
        float room = 2 * HalfWay();
        for (const auto* other : others) room = std::min(room, std::abs(other->_goal - place));
        if (room > mostRoom) {
            best = place;
            mostRoom = room;
        }
    }
    return best;
}

// Each neighbour blocks the whole stretch between place and goal. From 0, with one standing at 200
// and one walking from -250 to -150, she may go anywhere from -70 to 120. If nothing is left
// between the limits, as with neighbours at -50 and 50, she goes to their middle, 0.
float UIDormitoryActorSlotCell::PlaceToGo() const {
    float left = -HalfWay(), right = HalfWay();
    for (const auto* other : Others()) {
        const auto [begin, end] = std::minmax({other->Place().At.X, other->_goal});
        if (begin > Place().At.X)
            right = std::min(right, begin - Elbowroom);
        else
            left = std::max(left, end + Elbowroom);
    }
    return left < right ? CRandom.Range(left, right) : (left + right) / 2;
}

// Has no end of its own: the awaits stop it when doing ends.
Task<> UIDormitoryActorSlotCell::RunAIOnUIAsync(Scope& doing) {
    while (true) {
        const bool walks = CRandom.Range(0, 2) == 0;
        const bool isQuiet = std::ranges::none_of(
            Others(), [](const auto* other) { return other->RectTSpeechBoxRoot->Object().ActiveSelf(); });
        if (CRandom.Chance(SpeechChance) && isQuiet)
            ShowSpeechBox(Format("UI_Dormitory_Student_Ment_{0:000}", CRandom.Range(1, WanderLines + 1)));
        ShowWalking(walks);
        if (walks)
            co_await WalkAsync(doing);
        else
            co_await Delay(CRandom.Range(1.f, 3.f), Clock::Real, doing);
    }
}

Task<> UIDormitoryActorSlotCell::WalkAsync(Scope& doing) {
    // The goal is announced before the first step, so that others plan around the whole walk.
    const float from = Place().At.X, to = _goal = PlaceToGo();
    Figure->SetMirrored(from >= to);
    co_await TweenTo(FieldOf(Place(), &UIRect::At), {to, 0}, std::abs(to - from) * SecondsPerUnit)
        .Ease(eEase::Linear)
        .Play(Clock::Real, doing);
}

void UIDormitoryActorSlotCell::ShowWalking(bool walks) {
    Figure->SetRun(walks);
    // The speed goes back to 1 for standing, or the slower pace would stay on. There may be no
    // hero yet.
    if (UIHeroView* hero = Figure->Hero()) hero->MainAnimator->Speed = walks ? StrollPace : 1;
}

void UIDormitoryActorSlotCell::PickUp() {
    // Ends the walk or the recovery first, or a tween would pull her away from the finger.
    _doing.End();
    _isHeld = true;
    Object().SetLast();
    ShowWalking(false);
    Dangle(true);
    if (CRandom.Chance(SpeechChance))
        ShowSpeechBox(Format("UI_Dormitory_Student_Drag_Ment_{0:00}", CRandom.Range(1, DragLines + 1)));
}

// Clears _isHeld first, so that coming into view later doesn't let her fall twice. The goal
// becomes the place of the drop, as the old one no longer holds.
void UIDormitoryActorSlotCell::LetGo() {
    _isHeld = false;
    _goal = Place().At.X;
    Scope& doing = _doing.Renew(Life());
    doing.Start(FallDownAsync(doing));
}

// The finger has lost whom it held when another one led to the shop.
void UIDormitoryActorSlotCell::WhenEnabled() {
    if (_isHeld) LetGo();
}

Task<> UIDormitoryActorSlotCell::FallDownAsync(Scope& doing) {
    Get<Draggable>()->SetEnabled(false);
    Dangle(false);
    // Not awaited: the fall runs beside the delay below and is over at 0.65 seconds, before
    // fingers count again at 0.7. Until then no pick-up can break it off.
    TweenTo(FieldOf(Place(), &UIRect::At), {Place().At.X, 0}, FallTime)
        .Ease(eEase::OutBounce)
        .Play(Clock::Real, doing);
    co_await Delay(DeafTime, Clock::Real, doing);
    Get<Draggable>()->SetEnabled(true);
    co_await Delay(RecoveryTime, Clock::Real, doing);
    co_await RunAIOnUIAsync(doing);
}

void UIDormitoryActorSlotCell::Dangle(bool dangles) {
    Body->SetLocalEuler({0, 0, dangles ? CRandom.Range(0.f, 360.f) : 0});
}

void UIDormitoryActorSlotCell::ShowSpeechBox(const std::string& key) {
    // Closing the others keeps it to one speaker, even if a student is picked up while another
    // talks.
    for (auto* other : Others()) other->HideSpeechBox();
    HideSpeechBox();  // so that it pops up anew
    TextSpeech->SetKey(key);
    RectTSpeechBoxRoot->Object().SetActive(true);
    // Renewing the slot drops the timer of the line before, which would close this one too soon.
    After(SpeechTime, Clock::Real, [this] { HideSpeechBox(); }, _speaking.Renew(Life()));
}

void UIDormitoryActorSlotCell::HideSpeechBox() {
    _speaking.End();
    RectTSpeechBoxRoot->Object().SetActive(false);
}

void UIDormitoryActorSlotCell::LateUpdate() {
    // No shadow hangs in the air.
    if (SceneObject* shadow = Figure->Object().Find("Shadow")) shadow->SetActive(Place().At.Y < ShadowHeight);
    // Towards a wall the bubble shifts over its tail, and so stays in the room.
    const float side = Place().At.X / HalfWay();
    // At 150 on a way of 300 to each side, side is 0.5: the pivot goes to 0.75 and the bubble
    // moves by 26.
    Bubble->Pivot.X = (1 + side) / 2;
    Bubble->At.X = side * BubbleOverhang;
}
