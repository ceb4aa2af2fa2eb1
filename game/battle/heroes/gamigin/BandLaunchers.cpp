/*
 * Supplies five attack launchers and registers them under their class names. The first and third
 * share a base that waits for a target, keeps it from the aiming step, and fires a fan towards it;
 * the third hands that base a hook, so its single shot bursts into a ring where it would hit. The
 * second waits until a charge is over and then fires shot by shot at targets chosen as it goes.
 * The last two need no target and shoot from the owner's own place.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/core/CRandom.h"

// Gamigin's timed attacks.
namespace {

// Waits for a target, then swings and fires a fan at it from his feet.
class AimedFanLauncher : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    int32_t FireCount = 1;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(TimedLauncher, TargetUnit, WeaponAnmUnit, FireCount, MissileUnit, FireUnit)

protected:
    // Takes its direction from AimedAt, so it may only run once Aim has found a target. The way is
    // normalised: from (0, 0) to (0, 4) it is (0, 1). The optional hook goes along with the shot
    // and lets a subclass put something else in place of the hit.
    void FireFan(const SkillContext& it, int32_t count, const MissileBase::Hook& hook = {}) const {
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        const Vec2 from = it.Owner->Position();
        FireUnit.ManualFire(it, MissileUnit,
                            {.From = from,
                             .Direction = (AimedAt().Position() - from).Normalized(),
                             .Count = count,
                             .Hook = hook,
                             .SetType = eMissileSetType::Direction});
    }

private:
    eAim Aim(const SkillContext& it) final { return AimAt(TargetUnit.GetFirstTarget(it)); }
};

class GamiginActive1Launcher final : public AimedFanLauncher {
    Task<> FireAsync(SkillContext it, Scope&) override { co_return FireFan(it, FireCount); }
};

// One shot. Where that would hit, FireCount others fly apart instead, turned by chance.
class GamiginActive3Launcher final : public AimedFanLauncher {
public:
    SkillLauncherMissileUnit MissileUnit2;
    SkillLauncherFireUnit_Angle FireUnit2;
    FIELDS_OF(AimedFanLauncher, MissileUnit2, FireUnit2)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        // Fires one missile whatever FireCount says, as that number belongs to the ring. The hook
        // may run after this task has ended, so it holds a Ref and checks it, and it needs the
        // missile for the place of the ring.
        co_return FireFan(it, 1, [self = Ref(*this)](const SkillContext& it, MissileBase* missile, auto) {
            if (self && missile) self->FireRing(it, missile->Position());
        });
    }

    void FireRing(const SkillContext& it, Vec2 from) const {
        // One angle is drawn for the whole ring, not one for each missile.
        FireUnit2.ManualFire(it, MissileUnit2,
                             {.From = from,
                              .Count = FireCount,
                              .AngleOffset = CRandom.Range(0.f, 360.f),
                              .SetType = eMissileSetType::Direction});
    }
};

// A charge on himself and, when that is over, a string of shots that each begin on their target.
class GamiginActive2Launcher final : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;  // the charge, and the shots
    SkillLauncherFireUnit_Position FireUnit, FireUnit2;
    int32_t FireCount = 1;
    float MissileFrequency = 0;  // seconds after each shot
    FIELDS_OF(TimedLauncher, SelectTargetUnit, MissileUnit, MissileUnit2, FireUnit, FireUnit2, FireCount,
              MissileFrequency)

private:
    // The target found here only allows the firing and is not kept, as the shots choose their own
    // after the charge.
    eAim Aim(const SkillContext& it) override {
        return it.Owner->AsHero() && SelectTargetUnit.GetFirstTarget(it) ? eAim::Fire : eAim::Wait;
    }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const Vec2 center = it.Owner->PositionCenter();
        const Volley charge{FireUnit.ManualFire(it, MissileUnit, Shot::On(center))};
        co_await UntilOverAsync(charge, firing);
        // Checked before each shot, also the first, so a pause during the charge or a wait lets no
        // further shot go.
        for (int32_t shot = 0; shot < FireCount && !IsCutShort(); shot++) {
            // Without a target the beat stays silent but its wait still passes, so the string
            // keeps its length: 4 shots at 0.2 s take 0.8 s.
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit2.ManualFire(it, MissileUnit2, {.At = target, .From = target.PositionCenter()});
            co_await Delay(MissileFrequency, Clock::Game, firing);
        }
    }
};

// One fan after the other, whether anybody is there or not.
class GamiginActive4Launcher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    int32_t FireCount = 1;  // of one fan
    SkillLauncherFireUnit_Angle FireUnit;
    std::vector<RepeatData> RepeatCountList;
    FIELDS_OF(TimedLauncher, MissileUnit, WeaponAnmUnit, FireCount, FireUnit, RepeatCountList)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        bool isFirst = true;
        for (const RepeatData& repeat : RepeatCountList) {
            WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
            // His place is read for each fan, so the fans go with him as he walks.
            FireUnit.ManualFire(it, MissileUnit,
                                {.From = it.Owner->Position(),
                                 .Count = FireCount,
                                 .AngleOffset = repeat.GetAngle(),
                                 .IsPlaySfx = std::exchange(isFirst, false)});
            // Waited for after the last repeat too, so the launcher stays busy for the sum of the
            // delays.
            co_await Delay(repeat.Delay, Clock::Game, firing);
        }
    }
};

// A fan about his centre, of missiles that stay upright.
class GamiginActive5Launcher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, FireCount, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(
            it, MissileUnit,
            {.From = it.Owner->PositionCenter(), .Count = FireCount, .SetType = eMissileSetType::Normal});
        co_return;
    }
};

}  // namespace

void AddBandLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<GamiginActive1Launcher>("GamiginActive1Launcher"),
        OnBody<GamiginActive2Launcher>("GamiginActive2Launcher"),
        OnBody<GamiginActive3Launcher>("GamiginActive3Launcher"),
        OnBody<GamiginActive4Launcher>("GamiginActive4Launcher"),
        OnBody<GamiginActive5Launcher>("GamiginActive5Launcher"),
    };
    AddLauncherKinds(kinds);
}
