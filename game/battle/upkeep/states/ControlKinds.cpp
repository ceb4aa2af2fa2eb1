#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/upkeep/damage/HitShares.h"
#include "game/core/CRandom.h"

// Effects that take a unit's will away, and what makes a hero better at causing them.
namespace {

void Freezes(const UpkeepEffect&, AbilityBuild& to) {
    to.IsFreezing = true;
    to.IsCantMove = true;
}

// Its caster's skill at it counts as it is at this rebuild.
void EasierToHold(const UpkeepEffect& it, AbilityBuild& to) {
    const BattleHeroInfo* caster = it.Context.Owner ? it.Context.Owner->AsHero() : nullptr;
    const float skill = caster ? caster->CorrectStatusChanceValue : 0;
    to.CorrectStatusChance += it.Data().EffectFactor.ToFloat() * (1 + skill);
}

// --- Sleep: the second factor is its chance, the first what some gain for the hit that ends it ---

bool FallsAsleep(const UpkeepEffect& it, const BattleUnitInfo& bearer) {
    const float weakness = bearer.AsEnemy() ? bearer.AsEnemy()->CorrectStatusChance : 0;
    return CRandom.Chance(it.Data().EffectFactor2.ToFloat() + weakness);
}

bool NobodyGains(const UpkeepEffect&, const Hit&) { return false; }

bool CastersTeamHits(const UpkeepEffect& it, const Hit& hit) {
    return it.Context.Owner && IsEqualTeam(hit.Attacker.UnitType, it.Context.Owner->UnitType);
}

// Only the oldest on an enemy counts, and only that one is ended by a hit.
template <HitTest Gains>
class SleepUpkeepEffect final : public UpkeepEffect {
    void Give(AbilityBuild& to) override {
        if (to.Sleep || !to.Unit.AsEnemy()) return;
        to.Sleep = this;
        to.IncreaseAttack.Add(*this, If<Gains, FirstFactor>);
    }
};

template <HitTest Gains>
constexpr UpkeepKind SleepKind(std::string_view name) {
    return {.Name = name, .Admits = FallsAsleep, .Make = New<SleepUpkeepEffect<Gains>>};
}

// --- Those with a time of their own ---

bool IsOnBoss(const UpkeepEffect& it) { return it.Bearer().UnitType == eUnitType::EnemyBoss; }

// A change of the main hero ends it early.
class ConfusionUpkeepEffect final : public UpkeepEffect {
    float UpkeepTime() const override {
        return IsOnBoss(*this) ? -1 : std::max(Data().UpkeepTime, UntilNextFrame);
    }

    void WhenApplied(const SkillContext& it, Scope& application) override {
        if (IsOnBoss(*this)) return;
        for (const eBattleEvent change : {eBattleEvent::ChangeMainHero, eBattleEvent::ChangeMainHeroByQTE})
            it.Battle->When(change).Subscribe([this](const BattleEvent&) { Dispose(); }, application);
    }
};

class PriorityElementTypeUpkeepEffect final : public UpkeepEffect {
    float UpkeepTime() const override {
        return IsOnBoss(*this) || Data().UpkeepTime < 0 ? -1 : std::max(Data().UpkeepTime, UntilNextFrame);
    }
};

// Drives a unit towards the caster, or away from the point that stands for it; a first factor below 0 does the
// opposite. The farther apart they were, the harder.
class KnockbackUpkeepEffect final : public UpkeepEffect {
    BattleUnitInfo* ChooseBearer() const override { return Target.Unit(); }
    float UpkeepTime() const override { return std::max(Data().UpkeepTime, UntilNextFrame); }

    void WhenApplied(const SkillContext& it, Scope& application) override {
        const BattleTarget reference = Target.IsPoint() || !it.Owner ? &Bearer() : it.Owner;
        const auto push = [this, way = reference.Position() - Target.Position()] {
            const auto seconds = float(FrameLoop::Current().PhysicsStep);
            Bearer().WhenMovePositionOther(way, Data().EffectFactor.ToFloat() * seconds);
        };
        EachFrame(Phase::PhysicsStep, push, application);
    }
};

// The enemy goes for the caster. One with a time also ends with the caster.
class AggroOnlyOneUpkeepEffect final : public UpkeepEffect {
    void Give(AbilityBuild& to) override {
        if (!to.Aggro) to.Aggro = Context.Owner;
    }

    void WhenApplied(const SkillContext& it, Scope& application) override {
        const auto watch = [this, caster = it.Owner] {
            if (!caster || caster->IsDisposed()) Dispose();
        };
        if (Data().UpkeepTime > 0) EachFrame(Phase::Update, watch, application);
    }
};

}  // namespace

void AddControlKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "FreezingUpkeepEffect", .Gives = Freezes},
        {.Name = "FreezingTriggerUpkeepEffect", .Gives = Adds<&To::FreezingTrigger>},
        {.Name = "FreezingCriticalDamageUpkeepEffect", .Gives = Adds<&To::FreezingCriticalDamage>},
        {.Name = "CorrectFreezingTimeRateUpkeepEffect", .Gives = Adds<&To::CorrectFreezingTimeRate>},
        {.Name = "CorrectStatusChanceUpkeepEffect", .Gives = EasierToHold},
        {.Name = "CorrectStatusChanceValueUpkeepEffect", .Gives = Adds<&To::CorrectStatusChanceValue>},
        SleepKind<NobodyGains>("SleepUpkeepEffect"),
        SleepKind<CasterHits>("SleepAwakeIncreaseDamageOwnerUpkeepEffect"),
        SleepKind<CastersTeamHits>("SleepAwakeIncreaseDamageTeamUpkeepEffect"),
        {.Name = "ConfusionUpkeepEffect", .Gives = Sets<&To::IsConfusion>, .Make = New<ConfusionUpkeepEffect>},
        {.Name = "PriorityElementTypeUpkeepEffect",
         .Gives = Sets<&To::IsPriorityElementType>,
         .Make = New<PriorityElementTypeUpkeepEffect>},
        {.Name = "KnockbackUpkeepEffect", .Make = New<KnockbackUpkeepEffect>},
        {.Name = "AggroOnlyOneUpkeepEffect", .OnlyOne = Always, .Make = New<AggroOnlyOneUpkeepEffect>}};
    AddUpkeepKinds(kinds);
}
