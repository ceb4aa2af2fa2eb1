/*
 * Turns the settings of a launcher into shots: on targets, from a point, in a fan, along a line or
 * as a pattern of points. The launcher hands over a context and a missile source; the code here
 * works out where each shot starts and heads, asks the source for a missile and plays the sound.
 * Shots that come later wait in a scope under the launcher's life, which the next firing renews,
 * so they end with the launcher or with that firing. A source may give no missile, so a returned
 * volley can be shorter than the shots asked for.
 */
#include "game/battle/launcher/fire/FireUnits.h"

#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/core/SoundController.h"

namespace {

// The sound depends on the shot having a target, not on a missile: it plays even when the source
// had none to give.
Ref<MissileBase> FireWithSound(const SkillContext& it, const SkillLauncherMissileUnit& source, const Shot& shot,
                               const std::string& sound) {
    const Ref<MissileBase> missile = source.Fire(it, shot);
    if (shot.IsPlaySfx && shot.At) PlaySfx(it, sound);
    return missile;
}

}  // namespace

void PlaySfx(const SkillContext& it, const std::string& address) {
    if (!address.empty()) it.Battle->Game.Sound.PlaySfxInCrowd(address);
}

Volley SkillLauncherFireUnit_Actor::ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source,
                                               const TargetList& targets, const MissileBase::Hook& hook) const {
    // Once for all targets, and also when the list is empty.
    PlaySfx(it, SFX);
    Volley volley;
    for (const BattleTarget& target : targets)
        if (const auto missile =
                source.FireOrApply(it, {.At = target, .From = target.PositionCenter(), .Hook = hook}))
            volley.push_back(missile);
    return volley;
}

Ref<MissileBase> SkillLauncherFireUnit_Position::Fire(const SkillContext& it,
                                                      const SkillLauncherMissileUnit& source,
                                                      const MissileBase::Hook& hook) const {
    // Here the launcher picks the point itself and calls ManualFire.
    if (UnitType == eUnitType::ByScript) return {};
    const BattleUnitInfo& owner = *it.Owner;
    const Vec2 point =
        UnitType == eUnitType::ExtraWeapon
            ? owner.GetWeaponExtraPosition(ExtraWeaponAddress, ExtraPosition)
            : (UnitType == eUnitType::MainHero ? MainHeroOf(it) : owner).GetExtraPosition(ExtraPosition);
    // Start and target are the same point, so no direction follows from them; the side comes from
    // the owner.
    Shot shot{.At = BattleTarget::At(point), .From = point, .Hook = hook, .IsLeft = owner.IsLeftDirection};
    if (source.MissileSetType == eMissileSetType::Side2Direction) {  // away from its owner
        // For this shot alone the side is set by where the point lies: with the owner's centre at
        // x 3, a point at x 2 goes left and one at x 4 goes right.
        shot.SetType = eMissileSetType::Side2;
        shot.IsLeft = point.X < owner.PositionCenter().X;
    }
    return ManualFire(it, source, shot);
}

Ref<MissileBase> SkillLauncherFireUnit_Position::ManualFire(const SkillContext& it,
                                                            const SkillLauncherMissileUnit& source,
                                                            const Shot& shot) const {
    if (shot.IsPlaySfx && shot.At) PlaySfx(it, SFX);
    return source.FireOrApply(it, shot);
}

// The other two unit types get the owner's centre, and the name of the point is not used for them.
Vec2 SkillLauncherFireUnit_Position::GetStartPosition(const SkillContext& it) const {
    if (UnitType == eUnitType::MainHero) return CenterOrPoint(MainHeroOf(it), ExtraPosition);
    return UnitType == eUnitType::Owner ? CenterOrPoint(*it.Owner, ExtraPosition) : it.Owner->PositionCenter();
}

Volley SkillLauncherFireUnit_Angle::ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source,
                                               const Fan& fan) const {
    if (fan.IsPlaySfx) PlaySfx(it, SFX);
    // With a direction of 0 degrees, no offset, 3 shots and a gap of 10 the shots go at -10, 0 and
    // 10 degrees.
    const FanAngles angles(AngleOf(fan.Direction) + fan.AngleOffset, fan.Count, Angle, MaxAngle);
    Volley volley;
    for (int32_t i = 0; i < fan.Count; i++) {
        // The target is just a point ahead of the start, there to give the direction and not the
        // range.
        const auto ahead = BattleTarget::At(fan.From + DirectionOf(angles[i]));
        if (const auto missile =
                source.Fire(it, {.At = ahead, .From = fan.From, .Hook = fan.Hook, .SetType = fan.SetType}))
            volley.push_back(missile);
    }
    return volley;
}

Ref<MissileBase> SkillLauncherFireUnit_Angle::ManualFireMissile(const SkillContext& it,
                                                                const SkillLauncherMissileUnit& source,
                                                                Shot shot) const {
    // Replaces whatever side the caller had set. A target straight above or below the start counts
    // as right.
    shot.IsLeft = shot.At.Position().X < shot.From.X;
    return FireWithSound(it, source, shot, SFX);
}

Vec2 SkillLauncherFireUnit_Angle::GetStartPosition(const SkillContext& it) const {
    if (StartType == eStartType::OwnerMainWeapon) return it.Owner->GetWeaponExtraPosition(ExtraPosition);
    return StartType == eStartType::Owner ? CenterOrPoint(*it.Owner, ExtraPosition) : it.Owner->PositionCenter();
}

Ref<MissileBase> SkillLauncherFireUnit_FieldWave::ManualFire(const SkillContext& it,
                                                             const SkillLauncherMissileUnit& source,
                                                             const Shot& shot) const {
    return FireWithSound(it, source, shot, SFX);
}

// Both missiles share a start and a direction taken now, so the second keeps to the line even if
// the owner moves or turns before it is due.
void SkillLauncherFireUnit_FrostSlash::Fire(const SkillContext& it, const SkillLauncherMissileUnit& first,
                                            const SkillLauncherMissileUnit& second) {
    Scope& pending = _pending.Renew(it.Launcher->Life());
    const Vec2 way = it.Owner->Direction, from = it.Owner->PositionCenter() + way * FireDistance;
    // Captures by value, since the call is over when a delayed second missile fires. `second`
    // itself is only borrowed by the delayed call and has to outlive the delay.
    const auto fire = [=](const SkillLauncherMissileUnit& source, bool isUpright, const std::string& sound) {
        FireAlong(it, source, from, way, isUpright, sound);
    };
    fire(first, first.MissileSetType == eMissileSetType::Side2Direction, SFX1);
    // Without a delay the second missile leaves within this same call. It is never set upright,
    // whatever its own type.
    if (Missile2Delay > 0)
        After(Missile2Delay, Clock::Game, [this, fire, &second] { fire(second, false, SFX2); }, pending);
    else
        fire(second, false, SFX2);
}

void SkillLauncherFireUnit_MultiPosition::Fire(const SkillContext& it, const SkillLauncherMissileUnit& source) {
    Scope& pending = _pending.Renew(it.Launcher->Life());
    const BattleUnitInfo& center = UnitType == eUnitType::MainHero ? MainHeroOf(it) : *it.Owner;
    // The facing is settled once for all lines and delays; later turns of the unit don't bend a
    // pattern under way.
    const float facing = AngleOf(UnitType == eUnitType::ActorByOwnerNearest ? WayToNearestOrAhead(center, Distance)
                                                                            : center.Direction);
    for (int32_t line = 0; line < LineCount; line++) {
        const float angle = LineAngleOf(line, LineCount, facing, LineAngle);
        for (const PositionInfo& info : PositionInfos) {
            const Vec2 point = center.PositionCenter() + Rotated(info.Position, angle);
            // The point is fixed now, but `source` and `info` are references: neither the source
            // nor the list of positions may go or change while shots wait.
            const auto fire = [it, point, &source, &info] {
                // Each point has its own sound, heard only if a missile came.
                if (source.Fire(it, Shot::On(point))) PlaySfx(it, info.SFX);
            };
            After(info.Delay, Clock::Game, fire, pending);
        }
    }
}

bool FireAlong(const SkillContext& it, const SkillLauncherMissileUnit& source, Vec2 from, Vec2 way, bool isUpright,
               const std::string& sound) {
    MissileBase* missile = source.TryGetMissile(it, BattleTarget::At(from + way));
    if (!missile) return false;
    // Exactly one of the two setups is made, after the missile is known to exist and before the
    // sound.
    if (isUpright)
        missile->SetupStartInfo2SideDirection(from, way);
    else
        missile->SetupStartInfoDirection(from, way);
    PlaySfx(it, sound);
    return true;
}
