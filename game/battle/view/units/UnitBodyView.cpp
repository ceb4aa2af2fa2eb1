/*
 * Gives walking units their body: pushes, facing, the flash of a hit and the order in which they
 * are drawn. WhenCreated fills in references that were left out, and SetupInner then copies mass
 * and drag from the unit's data and remembers the tints of the parts. Lifts and steering both go
 * through Sort, which decides layer and order from the present state. The animated view adds the
 * run state and, for heroes, a collider that is solid only while they lead.
 */
#include "game/battle/view/units/UnitBodyView.h"

#include "engine/base/math/Numbers.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/data/ActorTables.h"

namespace {

constexpr float FlashSeconds = 0.3f;
// A hit is bright red. With the red alone, figures in blue or violet would turn dark and be lost in a crowd.
constexpr Color FlashTint{2.5f, 0.5f, 0.5f};
// Both share the top layer, so a lifted unit is drawn over the steered one.
constexpr int32_t SteeredOrder = 400, LiftedOrder = 1000;

}  // namespace

bool UnitBodyView::Moment::Advance(float seconds) {
    // The step that reaches 1 still returns true, so the caller gets to draw the final state; only
    // the next call returns false.
    if (Share >= 1) return false;
    Share = std::min(1.f, Share + Ratio(float(FrameLoop::Current().Delta(Follows)), seconds, 1));
    return true;
}

void UnitBodyView::WhenCreated() {
    if (!Rigid) Rigid = Get<Rigidbody>();
    if (!MainCollider) MainCollider = Get<CircleCollider>();
    if (!RendererSortingGroup) RendererSortingGroup = Object().GetBelow<SortingGroup>();
}

void UnitBodyView::SetupInner() {
    Rigid->Type = eBodyType::Dynamic;
    Rigid->Mass = UnitInfo->Data->Mass;
    Rigid->Drag = UnitInfo->Data->Drag;
    // Has to be read before the first Sort, which overwrites the group's order.
    if (RendererSortingGroup) _restOrder = RendererSortingGroup->SortingOrder;
    // The tints are kept from the start because each flash is computed from them. Taken from the
    // renderer during a flash, they would drift with repeated hits.
    for (SpriteRenderer* part : BodyRoot->GetAllBelow<SpriteRenderer>())
        if (Flashes(*part)) _parts.push_back({part, part->Tint});
    ShowFacing();
}

void UnitBodyView::WhenChangeCantMove(bool holding) {
    Rigid->Held = holding || UnitInfo->Data->FreezeXY;
    // Catches up, on release, with a turn that was held back while the unit could not move.
    ShowFacing();
}

float UnitBodyView::MovePower() const { return UnitInfo->GetAbilityValue(eAbilityType::MovePower).ToFloat(); }

bool UnitBodyView::Walk(Vec2 direction, float seconds) {
    if (UnitInfo->IsCantMove.Value() || direction.Near({})) return false;
    Rigid->Push(direction * Rigid->Mass * MovePower() * seconds);
    // Walking straight up or down keeps the last facing.
    if (direction.X != 0) {
        UnitInfo->IsLeftDirection = direction.X < 0;
        ShowFacing();
    }
    return true;
}

void UnitBodyView::MovePositionOther(Vec2 direction, float power) { Rigid->Push(direction * Rigid->Mass * power); }

// Nobody turns in ice or stone, whatever they have their eye on.
void UnitBodyView::ShowFacing() {
    if (!UnitInfo->IsCantMove.Value()) BodyRoot->SetMirrored(UnitInfo->IsLeftDirection);
}

bool UnitBodyView::Flashes(const SpriteRenderer& part) const { return part.Object().Name() != "Shadow"; }

// On real time: nobody must stand there all red throughout a show that stops the battle.
void UnitBodyView::Attacked() {
    _flash = {0, Clock::Real};
    ShowFlash(0);
}

void UnitBodyView::Update() {
    if (_flash.Advance(FlashSeconds)) ShowFlash(_flash.Share);
}

// The alpha is left to the clips.
void UnitBodyView::ShowFlash(float share) {
    const Color flash = Lerp(FlashTint, Color{}, share);
    for (const Part& part : _parts)
        if (SpriteRenderer* renderer = part.Renderer.Get())
            renderer->Tint = (part.Tint * flash).WithAlpha(renderer->Tint.A);
}

Guard UnitBodyView::LiftToTop() {
    // Counts the lifts because several may overlap: the unit sinks back only when the last guard
    // has ended. The guard holds a Ref, as the view may go first.
    _lifts++;
    Sort();
    return Guard([view = Ref(*this)] {
        if (!view) return;
        view->_lifts--;
        view->Sort();
    });
}

void UnitBodyView::SetSteered(bool isSteered) {
    if (std::exchange(_isSteered, isSteered) != isSteered) Sort();
}

void UnitBodyView::Sort() {
    // A figure without a group gets one on the first change, and its rest order is then 0.
    if (!RendererSortingGroup) RendererSortingGroup = Object().Add<SortingGroup>();
    SortingGroup& group = *RendererSortingGroup;
    group.SortingLayer = _lifts > 0 || _isSteered ? eSortingLayer::WorldTop : eSortingLayer::Default;
    group.SortingOrder = _lifts > 0 ? LiftedOrder : _isSteered ? SteeredOrder : _restOrder;
}

void UnitSpriteAnmView::WhenCreated() {
    UnitBodyView::WhenCreated();
    if (!MainAnimator) MainAnimator = Object().GetBelow<Animator>();
}

void UnitSpriteAnmView::SetupInner() {
    UnitBodyView::SetupInner();
    const auto lead = [this](bool leads) {
        MainCollider->IsTrigger = !leads;
        SetSteered(leads);
    };
    // A view that is always solid does not subscribe, so leading has no effect on its collider or
    // its order here.
    if (IsAlwaysSolid())
        MainCollider->IsTrigger = false;
    else if (const BattleHeroInfo* hero = UnitInfo->AsHero())
        hero->IsMainHero.Subscribe(lead, Life());
}

void UnitSpriteAnmView::WhenChangeCantMove(bool holding) {
    UnitBodyView::WhenChangeCantMove(holding);
    // Speed 0 halts the clip where it is, and 1 lets it go on from there.
    if (MainAnimator) MainAnimator->Speed = holding ? 0 : 1;
}

// Who walks step by step stands for a frame between two of them, and its legs would begin anew each time.
void UnitSpriteAnmView::MovePosition(Vec2 direction, float seconds) {
    constexpr double betweenSteps = 0.1;
    // A step at 2.00 keeps the run going until 2.10, so a frame of standing at 2.05 does not break
    // it.
    if (Walk(direction, seconds)) _runsUntil = FrameLoop::Current().Now(Clock::Game) + betweenSteps;
    SetRun(!HasCome(_runsUntil, Clock::Game));
}

void UnitSpriteAnmView::MoveStop() {
    // Drops the rest of that time, so that a real stop shows at once.
    _runsUntil = 0;
    SetRun(false);
}

void UnitSpriteAnmView::SetRun(bool isRun) {
    // The state is empty at first, so the first call reaches the animator even with false. Later
    // ones do so only on a change.
    if (std::exchange(_isRun, isRun) != isRun && MainAnimator) MainAnimator->Set("IsRun", isRun);
}
