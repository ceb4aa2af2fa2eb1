#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/LowHealthLauncher.h"
#include "game/battle/launcher/shapes/TimedDirectLauncher.h"
#include "game/battle/launcher/triggers/SkillLauncherTriggerBattleEventUnit.h"

// How Vavi looks after the party: taunt, shield and statue, and the skills of her grades.
namespace {

// Its effects lie only on those whom it has selected last.
class AggroLauncher final : public TimedDirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }

    Task<> FireAsync(SkillContext it, Scope&) override {
        const TargetList selected = SelectTargetUnit.GetTargets(it);
        for (BattleUnitInfo* enemy : UnitList::Of(it.Battle->GetEnemyContainer(*it.Owner)))
            if (std::ranges::count(selected, BattleTarget(enemy)) == 0) RemoveUpkeepEffects(it, {enemy});
        co_return FireUnit.ManualFire(it, selected);
    }
};

// Each firing takes the place of the one before.
class ShieldOfEarthLauncher final : public TimedDirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }

    Task<> FireAsync(SkillContext it, Scope&) override {
        const TargetList selected = SelectTargetUnit.GetTargets(it);
        RemoveUpkeepEffects(it, selected);
        co_return FireUnit.ManualFire(it, selected);
    }
};

// A missile from her centre, mirrored when the first target is on her left.
class DevvieStatueLauncher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, SelectTargetUnit, FireUnit)

private:
    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it)); }

    Task<> FireAsync(SkillContext it, Scope&) override {
        FireUnit.ManualFire(
            it, MissileUnit,
            {.At = AimedAt(), .From = it.Owner->PositionCenter(), .SetType = eMissileSetType::Side2});
        co_return;
    }
};

// For a summon, as nobody is told of a hero's death: one missile as it dies, which has to outlive it.
class DieAttackLauncher final : public SkillLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(SkillLauncher, MissileUnit, FireUnit)

private:
    void Setup(const SkillContext& it) override {
        const auto fire = [this](const BattleEvent& kill) {
            if (kill.Target != Context.Owner || !IsIdle()) return;
            const Guard launch = BeginLaunch();
            FireUnit.Fire(Context, MissileUnit);
        };
        it.Battle->When(eBattleEvent::Kill).Subscribe(fire, Life());
    }
};

// --- The skills of her grades ---

// When another hero leads and has little health.
class VaviGrade2Launcher final : public LowHealthLauncher {
    bool LooksAfter(const BattleHeroInfo& leader) const override { return &leader != Context.Owner; }
};

// After every event that its trigger lets through.
class VaviGrade3Launcher final : public DirectLauncher {
public:
    SkillLauncherTriggerBattleEventUnit TriggerUnit;
    float FireDelayTime = 0;  // of game time, which stands during an ultimate's show
    FIELDS_OF(DirectLauncher, TriggerUnit, FireDelayTime)

private:
    void StartLauncher(const SkillContext& it) override {
        const auto fire = [this](const BattleEvent&) {
            After(FireDelayTime, Clock::Game, [this] { Fire(); }, Life());
        };
        TriggerUnit.Start(it, fire, Life());
    }
};

// A frame after she has given up the lead, if its cooldown is over.
class VaviGrade5Launcher final : public WithCooldown<DirectLauncher> {
    void StartLauncher(const SkillContext& it) override {
        WithCooldown::StartLauncher(it);
        const auto follow = [this](bool isOnField) {
            const bool hasLeft = std::exchange(_isOnField, isOnField) && !isOnField;
            if (hasLeft && CoolTimeUnit.IsValidTime()) Life().Start(FireAsync());
        };
        FollowOnOffField(it, follow, Life());
    }

    Task<> FireAsync() {
        co_await NextFrame(Life());
        Fire();
        CoolTimeUnit.Restart(Context);
    }

    bool _isOnField = false;
};

}  // namespace

void AddGuardLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<AggroLauncher>("AggroLauncher"),
        OnBody<ShieldOfEarthLauncher>("ShieldOfEarthLauncher"),
        OnBody<DevvieStatueLauncher>("DevvieStatueLauncher"),
        OnBody<DieAttackLauncher>("DieAttackLauncher"),
        OnBody<FieldTimedLauncher<false>>("VaviGrade1Launcher"),
        OnBody<VaviGrade2Launcher>("VaviGrade2Launcher"),
        OnBody<VaviGrade3Launcher>("VaviGrade3Launcher"),
        OnBody<VaviGrade5Launcher>("VaviGrade5Launcher"),
    };
    AddLauncherKinds(kinds);
}
