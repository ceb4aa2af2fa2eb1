#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// The skill that calls Beleth's companion, and those with which it fights.
namespace {

// Its effects summon. It fires for as long as that companion lives, so the cooldown begins when it is gone.
class BelethActive4Launcher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, FireUnit)

    std::optional<float> Cooldown() const override { return {}; }

private:
    // Also one that a lower level of the skill has called.
    static bool HasCompanion(const SkillContext& it) {
        return std::ranges::any_of(it.Battle->HeroSummonInfos, [&it](BattleUnitInfo* unit) {
            const BattleHeroSummonInfo* summon = unit->AsSummon();
            return summon && summon->MasterSkillData && summon->MasterSkillData->Group == it.Skill->Group;
        });
    }

    eAim Aim(const SkillContext& it) override { return HasCompanion(it) ? eAim::Wait : eAim::Fire; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        it.Battle->ApplySkillEffects(it, it.Owner);
        FireUnit.ManualFire(it, MissileUnit, {.At = it.Owner, .From = it.Owner->PositionCenter()});
        co_await Until([&it] { return !HasCompanion(it); }, firing);
    }
};

// --- The companion's own, which its AI uses ---

// Of the skill that has summoned this unit, as its master has it now; 0 when there is none.
int32_t MasterBattleLevel(BattleUnitInfo& unit) {
    const BattleHeroSummonInfo* summon = unit.AsSummon();
    if (!summon || !summon->Master || !summon->MasterSkillData) return 0;
    const SkillLauncher* launcher = summon->Master->LauncherOfGroup(summon->MasterSkillData->Group);
    return launcher ? launcher->Context.Skill->BattleLevel : 0;
}

// Is through at once, and of use from this battle level of the summoning on.
template <int32_t LeastLevel>
class CompanionLauncher : public SkillLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    FIELDS_OF(SkillLauncher, MissileUnit)

    bool IsManualUsable() const final { return IsIdle() && MasterBattleLevel(*Context.Owner) >= LeastLevel; }
    Task<bool> ManualUseAsync(Scope&) final {
        Use(Context);
        co_return true;
    }

protected:
    virtual void Use(const SkillContext& it) = 0;
};

// A blow at a point of its own, when somebody is near.
class BelethSummonActive1ManualLauncher final : public CompanionLauncher<0> {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(CompanionLauncher, TargetUnit, FireUnit)

private:
    void Use(const SkillContext& it) override {
        if (!TargetUnit.GetFirstTarget(it)) return;
        const Guard launch = BeginLaunch();
        FireUnit.Fire(it, MissileUnit);
    }
};

// A fan at the first target.
class BelethSummonActive2ManualLauncher final : public CompanionLauncher<2> {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(CompanionLauncher, TargetUnit, FireCount, FireUnit)

private:
    void Use(const SkillContext& it) override {
        const BattleTarget target = TargetUnit.GetFirstTarget(it);
        if (!target) return;
        const Guard launch = BeginLaunch();
        const Vec2 from = it.Owner->Position();
        FireUnit.ManualFire(it, MissileUnit,
                            {.From = from,
                             .Direction = (target.Position() - from).Normalized(),
                             .Count = FireCount,
                             .SetType = eMissileSetType::Direction});
    }
};

// One missile on itself.
class BelethSummonActive3ManualLauncher final : public CompanionLauncher<3> {
public:
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(CompanionLauncher, FireUnit)

private:
    void Use(const SkillContext& it) override {
        const Guard launch = BeginLaunch();
        FireUnit.ManualFire(it, MissileUnit, {it.Owner});
    }
};

}  // namespace

void AddCompanionLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BelethActive4Launcher>("BelethActive4Launcher"),
        OnBody<BelethSummonActive1ManualLauncher>("BelethSummonActive1ManualLauncher"),
        OnBody<BelethSummonActive2ManualLauncher>("BelethSummonActive2ManualLauncher"),
        OnBody<BelethSummonActive3ManualLauncher>("BelethSummonActive3ManualLauncher"),
    };
    AddLauncherKinds(kinds);
}
