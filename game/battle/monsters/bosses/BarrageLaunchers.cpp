/*
 * Lets bosses fire missiles in three ways. Two launchers share a base that plays the wind-up,
 * draws a spot around the target for each shot and hands it to Shell, where the subclass warns and
 * fires; the third turns a warning after the main hero and then fires a series at one fixed point.
 * Warnings take the shot as a callback, so it may run long after the call that made it and must
 * hold copies of what it needs. The function at the end registers all three by name.
 */
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/IndicatorUnits.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/monsters/MonsterLauncher.h"
#include "game/battle/monsters/bosses/TurningWarning.h"
#include "game/core/CRandom.h"

// Bosses' attacks that rain missiles on warned spots, or aim a barrage at the hero.
namespace {

// Shells spots in a ring around its target, each drawn anew where that stands by then.
class ShellingLauncher : public MonsterLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    int32_t FireCount = 1;
    SkillLauncherIndicatorUnit_Circle IndicatorUnit;
    // Inner and outer radius of the ring, measured from the target's center.
    float MinDist = 0.5f, MaxDist = 3;
    float shotRepeatDelay = 0;
    FIELDS_OF(MonsterLauncher, SelectTargetUnit, FireCount, IndicatorUnit, MinDist, MaxDist, shotRepeatDelay)

protected:
    // Called without being awaited, so it must start its warning and return. What it starts
    // belongs to firing.
    virtual void Shell(const SkillContext& it, Vec2 spot, bool isFirst, Scope& firing) = 0;
    // Shorter delays count as none: at 0.005 all shots are called in one go, at 0.2 they come one
    // by one.
    bool IsSpaced() const { return shotRepeatDelay >= 0.01f; }

private:
    Task<> FireAsync(SkillContext it, Scope& firing) final {
        co_await AnmPlayUnit.UntilHitAsync(it, firing);
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
            // Without a target the shot is dropped together with its pause, and the next one looks
            // again.
            if (!target) continue;
            Shell(it, CalcTargetPosition(target.PositionCenter()), shot == 0, firing);
            if (IsSpaced()) co_await Delay(shotRepeatDelay, Clock::Game, firing);
        }
        // The last warning is still running in firing when the loop ends. A warning of 1.5 seconds
        // is given 2.5, enough to end and send its missile.
        co_await Delay(IndicatorUnit.IndicatorDuration + 1, Clock::Game, firing);
    }

    Vec2 CalcTargetPosition(Vec2 center) const {
        const float angle = CRandom.Range(0.f, 360.f);
        const float distance = CRandom.Range(MinDist, MaxDist);
        // With the default radii, a drawn distance of 2 puts the spot two units from the center;
        // none comes nearer than 0.5.
        return center + DirectionOf(angle) * distance;
    }
};

// Its missiles fly to their spots from the boss.
class BossCircleMissileLauncher final : public ShellingLauncher {
public:
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(ShellingLauncher, FireUnit)

private:
    void Shell(const SkillContext& it, Vec2 spot, bool isFirst, Scope& firing) override {
        // Copies the context, spot and flag, as it runs after Shell has returned. The boss's fire
        // point is looked up only then, so the missile leaves from where the boss is at that time.
        const auto fire = [=, this] {
            FireUnit.ManualFireMissile(it, MissileUnit,
                                       {.At = BattleTarget::At(spot),
                                        .From = it.Owner->GetExtraPosition("Fire"),
                                        .SetType = eMissileSetType::Direction,
                                        .IsPlaySfx = isFirst});
        };
        IndicatorUnit.IndicatingTarget(it, spot, fire, firing);
    }
};

// Its missiles begin at their spots.
class BossDirectMissileLauncher final : public ShellingLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(ShellingLauncher, FireUnit)

private:
    void Shell(const SkillContext& it, Vec2 spot, bool isFirst, Scope& firing) override {
        // With warned and spaced shots each one sounds; otherwise they may land together, and only
        // the first does.
        const Shot shot{.At = BattleTarget::At(spot),
                        .From = spot,
                        .IsPlaySfx = isFirst || (IndicatorUnit.Warns && IsSpaced())};
        const auto fire = [this, it, shot] { FireUnit.ManualFire(it, MissileUnit, shot); };
        // Without a warning there is nothing to wait for, so the missile comes at once.
        if (IndicatorUnit.Warns)
            IndicatorUnit.IndicatingTarget(it, spot, fire, firing);
        else
            fire();
    }
};

// Turns after the main hero while it warns, and then fires at where that stood when the warning ended.
class BossFollowHeroMissileLauncher final : public MonsterLauncher {
public:
    SkillLauncherIndicatorUnit_Rect IndicatorUnit;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Position FireUnit;
    float TargetingDuration = 0;
    float MissileDelay = 0;  // after each
    FIELDS_OF(MonsterLauncher, IndicatorUnit, FireCount, FireUnit, TargetingDuration, MissileDelay)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // Looks the main hero up anew at each call, so the warning follows a change of hero.
        // Without one it gives an empty target.
        const auto mainHero = [it] {
            return it.Battle->HeroInfo ? BattleTarget(*it.Battle->HeroInfo.Value()) : BattleTarget();
        };
        const Vec2 start = it.Owner->Position();
        co_await WarnWhileTurningAsync(it, IndicatorUnit, start, mainHero, TargetingDuration, firing);
        // Asked again after the wait, during which the hero may have changed or gone.
        const BattleHeroInfo* hero = it.Battle->HeroInfo;
        if (!hero) co_return;

        // A point and not the hero, so all shots go to the same place and moving on avoids the
        // later ones.
        const auto aim = BattleTarget::At(hero->PositionCenter());
        it.Owner->LookAt(aim.Position());
        // Started beside the shots and not awaited, so the first shot does not wait for the
        // animation.
        firing.Start(AnmPlayUnit.PlayAsync(it, {}, firing));
        for (int32_t shot = 0; shot < FireCount; shot++) {
            FireUnit.ManualFire(it, MissileUnit, {.At = aim, .From = FireUnit.GetStartPosition(it)});
            // Also follows the last shot: five shots at 0.2 keep the launcher firing for one
            // second.
            co_await Delay(MissileDelay, Clock::Game, firing);
        }
    }
};

}  // namespace

void AddBarrageLauncherKinds() {
    // A launcher class added above also needs an entry here to be registered.
    static constexpr LauncherKind kinds[] = {
        OnBody<BossCircleMissileLauncher>("BossCircleMissileLauncher"),
        OnBody<BossDirectMissileLauncher>("BossDirectMissileLauncher"),
        OnBody<BossFollowHeroMissileLauncher>("BossFollowHeroMissileLauncher"),
    };
    AddLauncherKinds(kinds);
}
