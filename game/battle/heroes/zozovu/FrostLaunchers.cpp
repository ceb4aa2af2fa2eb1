/*
 * Fires missiles at the moments when a clip of the staff or the dragon strikes. The launchers
 * built on TimedLauncher answer through Aim whether to begin, then FireAsync plays the clip and
 * hands it a callback that does the firing. The two manual launchers skip the clip and fire as
 * soon as FireAsync runs. The callbacks refer to locals of FireAsync, so PlayAsync has to be
 * awaited there before those locals go away.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// Zozovu's skills with the staff and with the frost dragon.
namespace {

// --- With the staff: each hit of its clip is a shot ---

class FrostWeaponLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, WeaponAnmUnit)

protected:
    // Looks for no target: a hero swings even at empty ground, and any other owner is kept
    // waiting.
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }
};

// The ground opens beside where the hero stood when the swing began.
class FrostCreviceLauncher final : public FrostWeaponLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit;
    // Measured from the hero's centre; the side it faces picks one of the two.
    Vec2 LeftOffset, RightOffset;
    FIELDS_OF(FrostWeaponLauncher, FireUnit, LeftOffset, RightOffset)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // Position and facing are both read once, before the clip, so turning round in mid-swing
        // changes nothing. A hero centred on (4, 0) that faces left, with a LeftOffset of (-2, 0),
        // opens the ground at (2, 0).
        const Vec2 point = it.Owner->PositionCenter() + (it.Owner->IsLeftDirection ? LeftOffset : RightOffset);
        const auto open = [&] { FireUnit.ManualFire(it, MissileUnit, Shot::On(point)); };
        co_await WeaponAnmUnit.PlayAsync(it, open, firing);
    }
};

class FrostSlashLauncher final : public FrostWeaponLauncher {
public:
    SkillLauncherMissileUnit MissileUnit2;
    SkillLauncherFireUnit_FrostSlash FireUnit;
    FIELDS_OF(FrostWeaponLauncher, MissileUnit2, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // Both missile units go to the fire unit at each hit, and the choice between them is made
        // there.
        co_await WeaponAnmUnit.PlayAsync(it, [&] { FireUnit.Fire(it, MissileUnit, MissileUnit2); }, firing);
    }
};

// Lines of spikes. Asked by an AI, it raises them without a swing.
class FrostSpineLauncher final : public FrostWeaponLauncher {
public:
    SkillLauncherFireUnit_MultiPosition FireUnit;
    FIELDS_OF(FrostWeaponLauncher, FireUnit)

    bool IsManualUsable() const override { return IsIdle(); }
    // Goes around FireAsync and its clip. The guard keeps the launch open until the body ends, so
    // the shot and ReleaseFire both fall inside it. Nothing here is awaited, so the whole launch
    // is over in one go.
    Task<bool> ManualUseAsync(Scope&) override {
        const Guard launch = BeginLaunch();
        FireUnit.Fire(Context, MissileUnit);
        ReleaseFire(Context);
        co_return true;
    }

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await WeaponAnmUnit.PlayAsync(it, [&] { FireUnit.Fire(it, MissileUnit); }, firing);
    }
};

// --- The same for an AI alone, without clip or cooldown ---

class FrostSlashManualLauncher final : public ManualLauncher {
public:
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherFireUnit_FrostSlash FireUnit;
    FIELDS_OF(ManualLauncher, MissileUnit, MissileUnit2, FireUnit)

private:
    // The co_return makes this a coroutine that fires and ends without waiting for anything.
    Task<> FireAsync(SkillContext it, Scope&) override { co_return FireUnit.Fire(it, MissileUnit, MissileUnit2); }
};

// Shares the fire unit of FrostSpineLauncher but has no weapon unit, so the owner needs no staff
// to play a clip with.
class FrostSpineManualLauncher final : public ManualLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_MultiPosition FireUnit;
    FIELDS_OF(ManualLauncher, MissileUnit, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override { co_return FireUnit.Fire(it, MissileUnit); }
};

// --- With the dragon, which the first of these brings along ---

class FrostDragonLauncher : public TimedLauncher {
public:
    SkillLauncherExtraWeaponUnit ExtraWeaponUnit;
    SkillLauncherZozovuDragonAnmUnit ZozovuDragonAnmUnit;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, ExtraWeaponUnit, ZozovuDragonAnmUnit, MissileUnit, FireUnit)

private:
    // The timed shape starts before the weapon unit. Being final, this keeps a derived skill from
    // leaving out either step.
    void StartLauncher(const SkillContext& it) final {
        TimedLauncher::StartLauncher(it);
        ExtraWeaponUnit.StartUnit(it);
    }
};

// A storm on where its target stands when the dragon strikes.
class FrostTempestLauncher final : public FrostDragonLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(FrostDragonLauncher, SelectTargetUnit)

private:
    // The target is chosen here, before the clip, and the strike reads that choice through AimedAt
    // instead of choosing again.
    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it), eAim::Skip); }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const auto strike = [&] {
            // The position is read inside the callback, not before the clip. A target chosen at
            // (3, 0) that has moved to (-4, 2) by the strike gets the storm at (-4, 2).
            FireUnit.ManualFire(it, MissileUnit, {.At = AimedAt(), .From = AimedAt().Position()});
        };
        co_await ZozovuDragonAnmUnit.PlayAsync(it, strike, firing);
    }
};

// One missile goes up from where the hero stood; when it is over, hail comes down all around.
class WrathofFrostdragonLauncher final : public FrostDragonLauncher {
public:
    SkillLauncherMissileUnit MissileUnit2;
    SkillLauncherFireUnit_Position FireUnit2;
    // Hailstones in one barrage, not counting the missile that goes up first.
    int32_t FireCount = 1;
    FIELDS_OF(FrostDragonLauncher, MissileUnit2, FireUnit2, FireCount)

private:
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // Fixed for the first missile alone; the hail reads the hero's centre anew for each stone
        // and so follows her.
        const Vec2 point = it.Owner->Position();
        std::vector<Task<>> barrages;
        const auto strike = [&] {
            const auto first = FireUnit.ManualFire(it, MissileUnit, Shot::On(point));
            // The callback can't wait, so it only begins the barrage and keeps its task. The tasks
            // are awaited after the clip, or FireAsync would be over while hail is still due.
            barrages.push_back(BarrageAsync(it, first, firing));
        };
        co_await ZozovuDragonAnmUnit.PlayAsync(it, strike, firing);
        for (Task<>& barrage : barrages) co_await std::move(barrage);
    }

    // Takes the context and the missile by value, because the callback that passes them returns
    // long before the hail begins.
    Task<> BarrageAsync(SkillContext it, Ref<MissileBase> first, Scope& firing) {
        constexpr float reach = 5;
        co_await UntilOverAsync({first}, firing);
        // Numbered after the wait, so the order in which the first missiles end decides. If
        // barrage 1 has dropped 8 stones when barrage 2 gets here, barrage 1 finds the counter at
        // 2 on its next check and stops, while barrage 2 drops its full count.
        const int32_t barrage = ++_barrages;  // a later one takes its place
        for (int32_t shot = 0; shot < FireCount && barrage == _barrages && !IsCutShort(); shot++) {
            FireUnit2.ManualFire(it, MissileUnit2, Shot::On(it.Owner->PositionCenter() + RandomOffset(reach)));
            // With a FireCount of 20 the hail lasts at least about 0.6 seconds. Being cut short is
            // noticed at the check before the next stone.
            co_await Delay(0.03, Clock::Game, firing);
        }
    }

    // Is not set back between launches; a barrage only compares it with its own number.
    int32_t _barrages = 0;
};

// Each event of the dragon's clip is a shot from the point that the template names.
class RoarofFrostDargonLauncher final : public FrostDragonLauncher {
    // Empty, not zero: this skill reports no cooldown value.
    std::optional<float> Cooldown() const override { return {}; }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await ZozovuDragonAnmUnit.PlayAsync(it, [&] { FireUnit.Fire(it, MissileUnit); }, firing);
    }
};

}  // namespace

// The strings are the names that data uses to pick a launcher, so they have to match it letter for
// letter, whatever their spelling.
void AddFrostLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<FrostCreviceLauncher>("FrostCreviceLauncher"),
        OnBody<FrostSlashLauncher>("FrostSlashLauncher"),
        OnBody<FrostSpineLauncher>("FrostSpineLauncher"),
        OnBody<FrostSlashManualLauncher>("FrostSlashManualLauncher"),
        OnBody<FrostSpineManualLauncher>("FrostSpineManualLauncher"),
        OnBody<FrostTempestLauncher>("FrostTempestLauncher"),
        OnBody<WrathofFrostdragonLauncher>("WrathofFrostdragonLauncher"),
        OnBody<RoarofFrostDargonLauncher>("RoarofFrostDargonLauncher"),
    };
    AddLauncherKinds(kinds);
}
