/*
 * Turns a trigger into shots in two steps: Aim decides whether to fire now or wait, and FireAsync
 * then runs for as long as the launch lasts. The spray and the burst hand their shared units to a
 * mode unit that does the firing, while the sniper fires its single missile itself and waits for
 * it.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/fire/WeaponModeUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// The three ways in which Rezuzedor fires his gun. Those that he has take turns where their triggers wait for it.
namespace {

class ModeLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, WeaponAnmUnit, SelectTargetUnit)

protected:
    // Without a valid target the launch does not begin. AimAt keeps the one found, which the
    // sniper reads back with AimedAt.
    eAim Aim(const SkillContext& it) override {
        const BattleTarget first = SelectTargetUnit.GetFirstTarget(it);
        return it.Battle->IsValidBattleTarget(first) ? AimAt(first) : eAim::Wait;
    }
    WeaponModeParts Parts() const { return {WeaponAnmUnit, MissileUnit, SelectTargetUnit}; }
};

// Sprays also when nobody is near.
class ModeIgniterLauncher final : public ModeLauncher {
public:
    SkillLauncherFireUnit_ModeIgniter FireUnit;
    FIELDS_OF(ModeLauncher, FireUnit)

private:
    // No target is kept here, so AimedAt must not be relied on; the fire unit gets
    // SelectTargetUnit through Parts instead.
    eAim Aim(const SkillContext&) override { return eAim::Fire; }
    Task<> FireAsync(SkillContext it, Scope& firing) override { return FireUnit.FireAsync(it, Parts(), firing); }
};

// One shot, which leaves the gun to the others. The cooldown begins when its missile is over.
class ModeSniperLauncher final : public ModeLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(ModeLauncher, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // Does not mark the gun as in use, so another mode can have it while this missile is under
        // way.
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        // Any start type but Owner puts the missile on its target: with an enemy at 4, 0 it begins
        // there and not at the hero.
        const bool isFromOwner = MissileUnit.MissileStartPositionType == eMissileStartPositionType::Owner;
        const Vec2 from = isFromOwner ? it.Owner->PositionCenter() : AimedAt().PositionCenter();
        co_await UntilOverAsync({FireUnit.ManualFire(it, MissileUnit, {.At = AimedAt(), .From = from})}, firing);
    }
};

class ModeStrikerLauncher final : public ModeLauncher {
public:
    SkillLauncherFireUnit_ModeStriker FireUnit;
    int32_t FireCount = 1;
    FIELDS_OF(ModeLauncher, FireUnit, FireCount)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        return FireUnit.FireAsync(it, Parts(), FireCount, firing);
    }
};

}  // namespace

void AddWeaponModeKinds() {
    // Skill data asks for a launcher by these strings, so the two must match.
    static constexpr LauncherKind kinds[] = {
        OnBody<ModeIgniterLauncher>("ModeIgniterLauncher"),
        OnBody<ModeSniperLauncher>("ModeSniperLauncher"),
        OnBody<ModeStrikerLauncher>("ModeStrikerLauncher"),
    };
    AddLauncherKinds(kinds);
}
