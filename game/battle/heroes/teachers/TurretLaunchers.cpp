/*
 * Two launchers work together here: one sets turrets out at the places of its targets, the other
 * is the turret, which aims, turns, shoots and removes itself. The first hands its own owner and
 * skill to the turret and starts it; from then on the turret runs on its own cooldown. In the
 * turret, Aim leaves the direction for FireAsync, and ReleaseFire counts the firings until the
 * object is destroyed.
 */
#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// Adelia, and the turrets that she puts up.
namespace {

constexpr float TurretBeat = 0.1f;  // seconds: between two turrets, for turning, between two shots

class TeacherAdeliaLauncher final : public TimedLauncher {
public:
    SkillLauncherExtraLauncherUnit ExtraLauncherUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    int32_t FireCount = 1;
    FIELDS_OF(TimedLauncher, ExtraLauncherUnit, SelectTargetUnit, FireCount)

private:
    // No target is sought here; that is done for each turret as it is placed.
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        for (int32_t i = 0; i < FireCount; i++) {
            const BattleTarget place = SelectTargetUnit.GetFirstTarget(it);
            SkillLauncher* turret = place ? ExtraLauncherUnit.TryGetNestedLauncher(it) : nullptr;
            // Without a target or a turret to place, the remaining ones of this firing are given
            // up too.
            if (!turret) co_return;
            // Position and activation come before the start, so that the turret appears where it
            // is to stand.
            turret->Object().SetPosition(place.Position());
            turret->Object().SetActive(true);
            turret->Attach(*it.Owner, *it.Skill);
            turret->SetPaused(false);  // the end of a pause would not reach it
            turret->Start();
            // The wait follows the last turret too: with a FireCount of 2 they come at 0 and 0.1
            // s, and the firing ends at 0.2 s.
            co_await Delay(TurretBeat, Clock::Game, firing);
        }
    }
};

// A turret. It fires her skill on a cooldown of its own, which no show pauses, and goes when it is spent.
class TeacherAdeliaExtraLauncher final : public TimedLauncher {
public:
    Ref<Animator> MainAnimator;
    Ref<SceneObject> GunAnchor, FirePos, FireFx;
    int32_t ReleaseCount = 1;  // firings
    std::string AppearSFXAddress;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    int32_t FireCount = 1;  // shots in each
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(TimedLauncher, MainAnimator, GunAnchor, FirePos, FireFx, ReleaseCount, AppearSFXAddress, MissileUnit,
              SelectTargetUnit, FireCount, FireUnit)

private:
    void Setup(const SkillContext& it) override { PlaySfx(it, AppearSFXAddress); }
    void StartLauncher(const SkillContext& it) override {
        TimedLauncher::StartLauncher(it);
        MainAnimator->Play("Spawn");
    }

    eAim Aim(const SkillContext& it) override {
        const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
        if (!it.Battle->IsValidBattleTarget(target)) return eAim::Wait;
        // Kept for the whole firing, so the shots do not follow a target that moves after this.
        _direction = target.PositionCenter() - GunAnchor->Position().XY();
        return eAim::Fire;
    }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // The turn is not awaited. It takes one beat, as does the wait before the first shot, so
        // the gun has come round when it shoots.
        TweenTo(LocalRotationOf(*GunAnchor), Quat::Euler(UprightEuler(_direction)), TurretBeat)
            .Play(Clock::Game, firing);
        Volley last;
        for (int32_t i = 0; i < std::max(FireCount, 1); i++) {
            co_await Delay(TurretBeat, Clock::Game, firing);
            FireFx->SetPosition(FirePos->Position());
            MainAnimator->Play("Play", "Fire Layer");
            // Each shot replaces the one before, so the firing waits for the end of the last shot
            // alone.
            last =
                FireUnit.ManualFire(it, MissileUnit, {.From = FirePos->Position().XY(), .Direction = _direction});
        }
        co_await UntilOverAsync(std::move(last), firing);
    }

    void ReleaseFire(const SkillContext& it) override {
        TimedLauncher::ReleaseFire(it);
        // With a ReleaseCount of 1 the turret goes after its first firing, and a count of 0 does
        // the same. The base has to finish its release first, since this destroys the object.
        if (++_fireCounter >= ReleaseCount) Object().Destroy();
    }

    Vec2 _direction;
    int32_t _fireCounter = 0;
};

}  // namespace

void AddTurretLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<TeacherAdeliaLauncher>("TeacherAdeliaLauncher"),
        InWorld<TeacherAdeliaExtraLauncher>("TeacherAdeliaExtraLauncher"),
    };
    AddLauncherKinds(kinds);
}
