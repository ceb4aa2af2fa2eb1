/*
 * Adds to an animated sprite unit a shake of its body, costumes hung on its figure, and the pace
 * of a leading hero. SetupInner notes where the body rests, and Shake and Update place it at that
 * rest plus the present swing, so the offsets of several shakes cannot add up. A hit starts a
 * shake through Attacked. The small classes at the end each change one point: a second form, a
 * turn along the step, a layer.
 */
#include "game/battle/view/units/UnitHeroView.h"

#include "engine/scene/Template.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/core/CRandom.h"
#include "game/data/CostumeTables.h"
#include "game/ui/framework/heroes/Costume.h"

void UnitHeroView::SetupInner() {
    UnitSpriteAnmView::SetupInner();
    _bodyRest = BodyRoot->LocalPosition();
}

float UnitHeroView::MovePower() const {
    const BattleHeroInfo* hero = UnitInfo->AsHero();
    // A follower has MainHeroInfo set and takes that hero's ability value; without it the unit's
    // own pace counts.
    if (!hero || !hero->MainHeroInfo) return UnitBodyView::MovePower();
    return hero->MainHeroInfo->GetAbilityValue(eAbilityType::MovePower).ToFloat();
}

void UnitHeroView::Attacked() {
    UnitSpriteAnmView::Attacked();
    Shake(Clock::Game);
}

void UnitHeroView::Shake(Clock clock) {
    if (ShakeTime <= 0 || ShakeStrength <= 0 || ShakeVibrato < 1) return;
    // The weapon shakes with her, and so does where her shots begin: that changes play.
    if (!_swings) _swings.emplace(ShakeStrength, ShakeStyle{.Swings = ShakeVibrato}, CRandom);
    // Starting from zero again lets a second hit restart a shake that is still running. The swings
    // are made once and kept, so later changes to strength or vibrato have no effect on them.
    _shake = {0, clock};
    ShiftBody(_swings->At(0));
}

void UnitHeroView::Update() {
    UnitSpriteAnmView::Update();
    if (_shake.Advance(ShakeTime)) ShiftBody(_swings->At(_shake.Share));
}

void UnitHeroView::Wear(const CostumeData& costume) {
    Costume* part = UnitInfo->Battle.Make<Costume>(costume.Address);
    if (!part) return;
    SceneObject& anchor = CostumeAnchorOf(*this, costume.ViewPosition);
    // One without a place of its own lies as deep as what is on the back.
    const bool isLoose = costume.ViewPosition == eCostumeViewPos::None && Back;
    part->SetupForWorld(anchor, (isLoose ? *Back : anchor).Position().Z);
}

void UnitHeroSpecialView::SetupInner() {
    UnitHeroView::SetupInner();
    if (UnitInfo->AsHero())
        UnitInfo->IsTransformation.Subscribe([this](bool is) { MainAnimator->Set("IsSpecial", is); }, Life());
}

void UnitHeroSummonView::MovePosition(Vec2 direction, float seconds) {
    UnitHeroView::MovePosition(direction, seconds);
    // A zero step has no direction to normalize, so the unit keeps looking where it last went.
    if (!UnitInfo->IsCantMove.Value() && !direction.Near({})) UnitInfo->Direction = direction.Normalized();
}

void UnitDefenseObjectView::SetupInner() {
    UnitHeroView::SetupInner();
    Object().Layer = LayerNumber("HeroSummon2");
}
