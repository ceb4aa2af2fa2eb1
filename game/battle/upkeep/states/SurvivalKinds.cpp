#include "engine/base/Streams.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/hits/InstantEffects.h"
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/upkeep/states/BlockDamageMainHeroOneShotUpkeepEffect.h"
#include "game/core/CRandom.h"
#include "game/data/EffectTypes.h"

// Effects that keep a unit alive.
namespace {

// --- Shields ---

// Its Value is what it can still absorb. It lasts until that is used up, whatever time its row has.
class ShieldUpkeepEffect : public UpkeepEffect {
public:
    int64_t Shield() const override { return Value.To<int64_t>(); }

    int64_t Absorb(int64_t damage) override {
        const int64_t absorbed = std::min(damage, Shield());
        Value -= absorbed;
        if (Shield() < 1) Dispose();
        return damage - absorbed;
    }

protected:
    float UpkeepTime() const override { return Shield() < 1 ? 0 : -1; }
};

// This one has a time, and stays with a hero only while that leads.
class LeaderShieldUpkeepEffect final : public ShieldUpkeepEffect {
    float UpkeepTime() const override { return Shield() < 1 ? 0 : Data().UpkeepTime; }

    void WhenApplied(const SkillContext&, Scope& application) override {
        const auto leave = [this](bool isMainHero) {
            if (!isMainHero) Dispose();
        };
        if (const BattleHeroInfo* hero = Bearer().AsHero()) hero->IsMainHero.Subscribe(leave, application);
    }
};

Decimal FlatShield(const UpkeepEffect& it) { return it.Data().EffectFactor; }
Decimal ShieldByBearer(const UpkeepEffect& it) { return it.Bearer().MaxHp.Value() * it.Data().EffectFactor; }
Decimal ShieldByCaster(const UpkeepEffect& it) {
    return it.Context.Owner ? it.Context.Owner->MaxHp.Value() * it.Data().EffectFactor : 0;
}

// --- Parries ---

// Cancels attacks on the main hero while the launcher of its skill allows it. Each costs its own hero the first
// factor in mana, unless that has the hyper parry.
class BelethParryingUpkeepEffect final : public UpkeepEffect {
    void WhenApplied(const SkillContext& it, Scope& application) override {
        const auto parry = [this](BattleUnitInfo* attacker, BattleUnitInfo& target, DamageInfo hit) {
            return Parries(attacker, target, hit.Damage) ? 0 : hit.Damage;
        };
        if (Bearer().AsHero()) it.Battle->AssignProcAttackDamage(parry, application);
    }

    bool Parries(BattleUnitInfo* attacker, BattleUnitInfo& target, int64_t damage) {
        if (!attacker || !IsHostile(attacker->UnitType, target.UnitType)) return false;
        if (!target.AsHero() || target.IsFollower() || !IsAllowed()) return false;
        BattleHeroInfo& hero = *Bearer().AsHero();
        const bool isHyper = hero.FindUpkeepEffect(eSkillEffectType::BelethHyperParryingUpkeepEffect);
        if (!isHyper) {
            const int32_t cost = Data().EffectFactor.To();
            if (hero.Mana.Value() < cost) return false;
            hero.CorrectMana(-cost);
        }
        Context.Battle->PublishBattleEvent({.Kind = eBattleEvent::BelethParrying,
                                            .Owner = attacker,
                                            .Target = &target,
                                            .AttackerPosition = attacker->PositionCenter(),
                                            .OriginDamage = damage,
                                            .IsHyper = isHyper});
        return true;
    }

    bool IsAllowed() const {
        const Ref<SkillLauncher>* launcher = Bearer().SkillLaunchers.Find(Context.Skill);
        return !launcher || !*launcher || (*launcher)->IsUsable();
    }
};

// Keeps its Value at the first factor for each of its bearer's element levels, for the launcher that strikes back.
class HyperParryingByElementUpkeepEffect final : public UpkeepEffect {
    void WhenApplied(const SkillContext&, Scope& application) override {
        const auto measure = [this] {
            Value = Bearer().GetAbilityValue(eAbilityType::ElementLevel) * Data().EffectFactor;
        };
        measure();
        Bearer().WhenRebuilt.Subscribe(measure, application);
    }
};

// --- Death and recovery ---

// Its unit stays once, hidden and without HP, for a launcher's last act, which ends it with the battle's Die.
// Nothing can hit such a unit, so it also dies when this ends or nobody has done so in time.
class DelayDieUpkeepEffect final : public UpkeepEffect {
    static constexpr float LongestDelay = 3;  // seconds

    void Give(AbilityBuild& to) override { to.DelayDie = this; }

    bool SetupDelayDie() override {
        if (std::exchange(_isUsed, true)) return false;
        BattleUnitInfo& unit = Bearer();
        unit.Hp = 0;
        if (unit.View) unit.View->Object().SetActive(false);
        Life().WhenEnds([&unit] { After(0, Clock::Game, [&unit] { RealDie(unit); }, unit.Life); });
        After(LongestDelay, Clock::Game, [this] { Dispose(); }, Life());
        unit.Battle.PublishBattleEvent({.Kind = eBattleEvent::DelayDie, .Owner = &unit});
        return true;
    }

    // A hero may come back, and needs its body then.
    static void RealDie(BattleUnitInfo& unit) {
        if (unit.Hp.Value() < 1) unit.Battle.Die(&unit, unit, {});
        if (unit.View && unit.AsHero()) unit.View->Object().SetActive(true);
    }

    bool _isUsed = false;
};

// One try, with the chance of the first factor, to come back with the second as its share of HP.
class RelifeUpkeepEffect final : public UpkeepEffect {
    void Give(AbilityBuild& to) override {
        if (!_isRelifed) to.Relife = this;
    }

    bool Relife(BattleUnitInfo& unit) override {
        if (std::exchange(_isRelifed, true)) return false;
        Bearer().RebuildAbility();
        if (!CRandom.Chance(Data().EffectFactor.ToFloat())) return false;
        unit.Hp = std::max<int64_t>((unit.MaxHp.Value() * Data().EffectFactor2).To<int64_t>(), 1);
        return true;
    }

    bool _isRelifed = false;
};

// A share of its bearer's maximum HP at each tick, with the bearer's own bonus. One without an end does nothing.
class HPRecoveryRateUpkeepEffect final : public UpkeepEffect {
    void WhenApplied(const SkillContext& it, Scope& application) override {
        const auto heal = [this, self = SkillContext{it.Battle, &Bearer(), it.Skill}] {
            if (Bearer().IsAlive()) ProcessHPRecoveryRate(self, Bearer(), Data());
        };
        if (Data().UpkeepTime > 0) Tick(Data(), heal, application);
    }
};

}  // namespace

void BlockDamageMainHeroOneShotUpkeepEffect::WhenApplied(const SkillContext& it, Scope& application) {
    const auto block = [this](BattleUnitInfo*, BattleUnitInfo& target, DamageInfo hit) -> int64_t {
        if (!target.AsHero() || hit.Damage < target.MaxHp.Value() * Data().EffectFactor) return hit.Damage;
        IsApplyEffect = true;
        Dispose();
        return 0;
    };
    it.Battle->AssignProcAttackDamage(block, application);
}

void AddSurvivalKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "ShieldUpkeepEffect", .Prepare = FlatShield, .Make = New<ShieldUpkeepEffect>},
        {.Name = "ShieldHPRateUpkeepEffect", .Prepare = ShieldByBearer, .Make = New<ShieldUpkeepEffect>},
        {.Name = "ShieldCasterHPRateOnlyOneResetUpkeepEffect",
         .Prepare = ShieldByCaster,
         .Make = New<LeaderShieldUpkeepEffect>},
        {.Name = "SuperArmorUpkeepEffect", .Gives = Sets<&To::IsSuperArmor>},
        {.Name = "BlockDamageMainHeroOneShotUpkeepEffect", .Make = New<BlockDamageMainHeroOneShotUpkeepEffect>},
        {.Name = "BelethParryingUpkeepEffect", .Make = New<BelethParryingUpkeepEffect>},
        {.Name = "BelethHyperParryingUpkeepEffect"},
        {.Name = "CorrectBelethHyperParryingDamageRateByElementUpkeepEffect",
         .Make = New<HyperParryingByElementUpkeepEffect>},
        {.Name = "DelayDieUpkeepEffect", .Make = New<DelayDieUpkeepEffect>},
        {.Name = "RelifeUpkeepEffect", .Make = New<RelifeUpkeepEffect>},
        {.Name = "HPRecoveryRateUpkeepEffect", .Make = New<HPRecoveryRateUpkeepEffect>},
        {.Name = "HPRecoveryBonusRateUpkeepEffect", .Gives = Adds<&To::HPRecoveryBonusRate>}};
    AddUpkeepKinds(kinds);
}
