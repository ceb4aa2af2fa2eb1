/*
 * Runs two ways of firing the owner's weapon as coroutines: a steady spray in one direction and a
 * counted burst that aims anew. Both give up before claiming the weapon if they have nothing to
 * fire or aim at. After that they turn it, shoot from its muzzle and turn it back to zero, holding
 * the use guard until that turn is done. The timed callbacks refer to locals of the coroutine, so
 * they run in an inner scope of it.
 */
#include "game/battle/launcher/fire/WeaponModeUnits.h"

#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/launcher/fire/FireUnits.h"

namespace {

constexpr double SprayPeriod = 0.25;

void TurnWeapon(const SkillContext& it, float angle) {
    if (WeaponView* weapon = it.Owner->GetWeapon()) weapon->SetRotation(angle);
}

Vec2 MuzzleOf(const SkillContext& it) { return it.Owner->GetWeaponExtraPosition("Fire"); }

Vec2 SprayDirection(const SkillContext& it, const SkillLauncherSelectTargetUnit& selection) {
    if (selection.SelectType == SkillLauncherSelectTargetUnit::eSelectType::Owner) return it.Owner->Direction;
    return selection.GetFirstTargetDir(it, *it.Owner);
}

void Spray(MissileBase* missile, const SkillContext& it, Vec2 direction) {
    if (!missile) return;
    // The missile was set up with an empty target, so it gets one here before it is placed.
    missile->Target = BattleTarget::At(MuzzleOf(it));
    missile->SetupStartInfoDirection(MuzzleOf(it), direction);
}

std::optional<Vec2> CenterOfFirstTarget(const SkillContext& it, const SkillLauncherSelectTargetUnit& selection) {
    const BattleTarget first = selection.GetFirstTarget(it);
    if (!it.Battle->IsValidBattleTarget(first)) return {};
    return first.PositionCenter();
}

}  // namespace

Task<> SkillLauncherFireUnit_ModeIgniter::FireAsync(SkillContext it, WeaponModeParts parts, Scope& firing) const {
    // Asked for first, so that the weapon stays untouched when no missile can be had, as when the
    // template's limit is reached.
    MissileBase* first = parts.MissileUnit.TryGetMissile(it, {});
    if (!first) co_return;
    const Guard inUse = UseWeapon(it.Owner->GetWeapon());
    const Vec2 direction = SprayDirection(it, parts.SelectTargetUnit);
    TurnWeapon(it, AngleOf(direction));
    Spray(first, it, direction);
    parts.WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
    PlaySfx(it, SFX);
    {
        // This scope closes with the block, so no further missile is sprayed while the weapon
        // turns back.
        Scope spraying(firing);
        // The direction is fixed but the muzzle is read for each missile, so the spray moves along
        // with the owner. A tick that gets no missile is passed over.
        const auto next = [&](int) { Spray(parts.MissileUnit.TryGetMissile(it, {}), it, direction); };
        Every(SprayPeriod, Clock::Game, next, spraying);
        co_await Delay(FireDuration, Clock::Game, spraying);
    }
    SkillLauncherWeaponAnmUnit{"Default"}.PlayAnimationIgnoreWeaponStatus(it);
    co_await SetWeaponAngle2ZeroAsync(it, AngleOf(direction), FireReloadTime, firing);
}

Task<> SkillLauncherFireUnit_ModeStriker::FireAsync(SkillContext it, WeaponModeParts parts, int32_t fireCount,
                                                    Scope& firing) const {
    const std::optional<Vec2> first = CenterOfFirstTarget(it, parts.SelectTargetUnit);
    if (!first) co_return;
    const Guard inUse = UseWeapon(it.Owner->GetWeapon());
    Vec2 aim = *first;
    // Used for the turn back if no shot gets a missile and the weapon is never turned.
    float angle = AngleOf(it.Owner->Direction);
    const auto shoot = [&](int32_t shot) {
        // A shot without a missile changes neither aim nor angle, and if it is the second one, the
        // sound is left out too.
        MissileBase* missile = parts.MissileUnit.TryGetMissile(it, {});
        if (!missile) return;
        if (shot == 1) PlaySfx(it, SFX);
        // When no valid target is left, the burst goes on at the last known point.
        if (shot > 0) aim = CenterOfFirstTarget(it, parts.SelectTargetUnit).value_or(aim);
        angle = AngleOf(aim - it.Owner->GetWeaponExtraPosition(""));
        TurnWeapon(it, angle);
        // What stands nearer than the muzzle would be shot at backwards.
        const Vec2 muzzle = MuzzleOf(it), barrel = DirectionOf(angle);
        // With the weapon at (0, 0), the muzzle at (1, 0) and a target at (0.5, 0), the dot
        // product is -0.5, so the shot goes to (2, 0), one unit ahead of the muzzle.
        const Vec2 point = barrel.Dot(aim - muzzle) > 0 ? aim : muzzle + barrel;
        missile->Target = BattleTarget::At(point);
        missile->SetupStartInfoDirection(muzzle, (point - muzzle).Normalized());
        parts.WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
    };
    // Declared after shoot and so destroyed before it: a pending shot cannot call a lambda that is
    // gone.
    Scope burst(firing);
    for (int32_t shot = 0; shot < fireCount; shot++)
        After(FireDelay * float(shot), Clock::Game, [&shoot, shot] { shoot(shot); }, burst);
    // All shots are scheduled up front. Three with a delay of 0.1 come at 0, 0.1 and 0.2, and the
    // wait lasts 0.4, two delays beyond the last.
    co_await Delay(FireDelay * float(fireCount + 1), Clock::Game, burst);
    co_await SetWeaponAngle2ZeroAsync(it, angle, FireReloadTime, burst);
}
