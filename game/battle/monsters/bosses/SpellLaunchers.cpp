#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/IndicatorUnits.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/monsters/MonsterLauncher.h"

// Bosses' attacks that begin where somebody stands, or put effects on and take them off.
namespace {

// Places its missiles all at once, each where a target stands that is chosen for it.
class BarbarossaSummonLauncher final : public MonsterLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(MonsterLauncher, FireCount, SelectTargetUnit, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await AnmPlayUnit.UntilHitAsync(it, firing);
        for (int32_t shot = 0; shot < FireCount; shot++)
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit.ManualFire(it, MissileUnit,
                                    {.At = target, .From = target.Position(), .IsPlaySfx = shot == 0});
    }
};

// Marks where the main hero stands at each hit of its clip. The AI waits only for the first mark.
class BossGiantSnakeLauncher final : public MonsterLauncher {
public:
    SkillLauncherFireUnit_Position FireUnit;
    SkillLauncherIndicatorUnit_Circle IndicatorUnit;
    FIELDS_OF(MonsterLauncher, FireUnit, IndicatorUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        PlayStrikes(it, [this, it] { Mark(it); });
        co_await UntilStruckAsync(firing);
        co_await Delay(0.1, Clock::Game, firing);
    }

    void Mark(const SkillContext& it) {
        BattleHeroInfo* hero = it.Battle->HeroInfo;
        if (!hero) return;
        const Shot shot{.At = *hero, .From = hero->PositionCenter()};
        const auto fire = [this, it, shot] { FireUnit.ManualFire(it, MissileUnit, shot); };
        IndicatorUnit.IndicatingTarget(it, shot.From, fire, Life());
    }
};

// Warns around its owner; then each hit of its clip leaves a missile there.
class IraConfusionLauncher final : public MonsterLauncher {
public:
    SkillLauncherFireUnit_Angle FireUnit;
    SkillLauncherIndicatorUnit_Circle IndicatorUnit;
    FIELDS_OF(MonsterLauncher, FireUnit, IndicatorUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        IndicatorUnit.IndicatingTarget(it, it.Owner->Position(), {}, firing);
        co_await Delay(IndicatorUnit.IndicatorDuration, Clock::Game, firing);
        PlayStrikes(it, [this, it] { Apply(it); });
        co_await UntilStruckAsync(firing);
    }

    void Apply(const SkillContext& it) const {
        const Vec2 center = it.Owner->PositionCenter();
        FireUnit.ManualFireMissile(
            it, MissileUnit,
            {.At = BattleTarget::At(center), .From = center, .SetType = eMissileSetType::Direction});
    }
};

// Acts on its targets at once, without a clip or a warning.
class InstantBossLauncher : public ManualLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(ManualLauncher, SelectTargetUnit)

    bool IsManualUsable() const override { return true; }
};

class BossUpkeepEffectActiveLauncher final : public InstantBossLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(InstantBossLauncher, MissileUnit, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
        co_return;
    }
};

// Takes off the effects of its own skill group, whoever cast them.
class BossUpkeepEffectDisableLauncher final : public InstantBossLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }

    Task<> FireAsync(SkillContext it, Scope&) override {
        RemoveUpkeepEffects(it, SelectTargetUnit.GetTargets(it));
        co_return;
    }
};

}  // namespace

void AddSpellLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BarbarossaSummonLauncher>("BarbarossaSummonLauncher"),
        OnBody<BossGiantSnakeLauncher>("BossGiantSnakeLauncher"),
        OnBody<IraConfusionLauncher>("IraConfusionLauncher"),
        OnBody<BossUpkeepEffectActiveLauncher>("BossUpkeepEffectActiveLauncher"),
        OnBody<BossUpkeepEffectDisableLauncher>("BossUpkeepEffectDisableLauncher"),
    };
    AddLauncherKinds(kinds);
}
