/*
 * Ties a missile to the battle and to what fired it, starts it by placing it, and passes on its
 * contacts and events. Setup has to come before the placing, since it stores the context that the
 * later steps read. From then on a check in each frame destroys the missile when its cause is
 * lost, as far as its flags ask for that.
 */
#include "game/battle/core/bases/MissileBase.h"

#include "engine/base/Streams.h"
#include "engine/base/math/Directions.h"
#include "engine/world/AfterImage.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"

void MissileBase::Setup(const SkillContext& it, const BattleTarget& target) {
    Context = it;
    Target = target;
    Life().EndWith(it.Battle->Life);
    // Noted now, because later a launcher that is gone and one that never was both read as empty,
    // and only the first may end the missile.
    _hadLauncher = bool(it.Launcher);
    const auto check = [this] {
        if (HasLostItsCause()) Release();
    };
    EachFrame(Phase::Update, check, Life());
    // What it leaves behind is no longer part of it, and would stay when the player sees through the missile.
    if (const float alpha = it.Battle->EffectAlpha; alpha < 1 && IsHeroSide(it.Owner->UnitType))
        for (auto* trail : Object().GetAllBelow<SpriteRendererAfterImage>()) trail->AfterColor.A *= alpha;
}

bool MissileBase::Surround(DrawPass& pass) {
    return !Context.Battle || Context.Battle->SurroundEffect(Context, Object(), pass);
}

bool MissileBase::HasLostItsCause() const {
    if (IsCheckOwnerValidState && !Context.Battle->IsValidBattleTarget(Context.Owner)) return true;
    if (!Context.Launcher) return IsCheckLauncherValidState && _hadLauncher;
    return IsCheckStopLauncher && Context.Launcher->IsStopLauncher();
}

void MissileBase::WhenContact(const Contact& contact) {
    // Without a battle, as before Setup, there is nobody to ask whether the unit can be hit.
    if (contact.Phase != eContact::Begin || !Context.Battle) return;
    BattleUnitInfo* unit = BattleUnitView::UnitOf(contact.Other);
    if (unit && !unit->IsFollower() && Context.Battle->IsValidBattleTarget(*Context.Owner, unit))
        WhenTouches.Execute(unit);
}

Task<> MissileBase::NextEventAsync(std::string name, Scope& scope) {
    // The name is taken by value, so it lives in the coroutine and the filter's reference holds
    // during the wait.
    co_await Stream(WhenEvent).Where([&name](const std::string& told) { return told == name; }).FirstAsync(scope);
}

void MissileBase::TellLauncher(const std::string& name, std::span<const BattleTarget> hit) {
    if (Context.Launcher) Context.Launcher->ProcessEvent(name, *this, hit);
}

bool MissileBase::HandToHook(std::span<const BattleTarget> hit) {
    if (OnApplyTargetsHookingEvent) OnApplyTargetsHookingEvent(Context, this, hit);
    return bool(OnApplyTargetsHookingEvent);
}

void MissileBase::SetupStartInfo(Vec2 position) {
    Object().SetPosition(position);
    Object().SetActive(true);
    WhenPlaced();
}

void MissileBase::SetupStartInfo2Side(Vec2 position, bool isLeftDirection) {
    Object().SetLocalEuler({0, isLeftDirection ? 180.f : 0.f, 0});
    SetupStartInfo(position);
}

void MissileBase::SetupStartInfoDirection(Vec2 position, Vec2 direction) {
    // Turned before it is placed, as placing switches the object on and calls WhenPlaced, which
    // may read the direction.
    if (!MissileSpriteNotRotate) Object().SetLocalEuler({0, 0, AngleOf(direction)});
    SetupStartInfo(position);
}

void MissileBase::SetupStartInfo2SideDirection(Vec2 position, Vec2 direction) {
    Object().SetLocalEuler(UprightEuler(direction));
    SetupStartInfo(position);
}
