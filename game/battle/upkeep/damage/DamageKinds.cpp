#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/upkeep/damage/HitShares.h"
#include "game/data/EffectTypes.h"

// Second hits, lucky hits, and damage over time.
namespace {

// Its hero hits harder, in the term in which others take more.
class CrocellNightMistUpkeepEffect final : public UpkeepEffect {
    void Give(AbilityBuild& to) override {
        to.IncreaseReceiveDamage.Add(*this, If<BearerHits, FirstFactor>);
        if (!to.CrocellNightMist) to.CrocellNightMist = this;
    }
};

bool InNightMist(const UpkeepEffect&, const BattleUnitInfo& unit) {
    return unit.FindUpkeepEffect(eSkillEffectType::CrocellNightMistUpkeepEffect);
}

// The second factor is more chance against those whose share of HP is at most the first. Of all applications, the
// highest of each stays.
class CriticalChanceLowHpRateUpkeepEffect final : public UpkeepEffect {
    static Decimal Chance(const UpkeepEffect& it, const Hit& hit) {
        const Decimal hpRate = static_cast<const CriticalChanceLowHpRateUpkeepEffect&>(it)._hpRate;
        return HpShareOf(hit.Target) <= hpRate ? it.Value : 0;
    }

    void Give(AbilityBuild& to) override { to.CriticalChanceRate.Add(*this, If<BearerHits, Chance>); }
    void WhenApplied(const SkillContext&, Scope&) override {
        _hpRate = std::max(_hpRate, Data().EffectFactor);
        Value = std::max(Value, Data().EffectFactor2);
    }

    Decimal _hpRate;
};

// An ordinary hit at each tick. Its time counts from the first; one without an end does nothing.
class NormalDamageUpkeepEffect final : public UpkeepEffect {
    float UpkeepTime() const override {
        constexpr float justBefore = 0.9999f;  // three seconds are three ticks, and no fourth at their very end
        return Data().UpkeepTime > 0 ? (Data().UpkeepTime + Data().DueTime) * justBefore : Data().UpkeepTime;
    }

    void WhenApplied(const SkillContext&, Scope& application) override {
        if (Data().UpkeepTime < 0) return;
        _hit = EffectData::ToNormalDamageData(Data());
        Tick(Data(), [this] { Context.Battle->ApplySkillEffect(Context, Bearer(), _hit); }, application);
    }

    EffectData _hit;
};

}  // namespace

void AddDamageKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "AdditionalDamageUpkeepEffect", .Gives = Adds<&To::AdditionalDamage>},
        {.Name = "AdditionalDamageByElementLvUpkeepEffect", .Gives = Adds<&To::AdditionalDamageByElementLv>},
        {.Name = "CrocellNightMistUpkeepEffect", .Make = New<CrocellNightMistUpkeepEffect>},
        {.Name = "CrocellNightMistAdditionalDamageUpkeepEffect",
         .Gives = Adds<&To::AdditionalDamage>,
         .For = InNightMist},
        {.Name = "MaximizeAttackUpkeepEffect",
         .Gives = Shares<&To::MaximizeAttack, If<BearerHits, FirstFactor>>,
         .For = NoEnemy},
        {.Name = "CritialChanceLowHpRateUpkeepEffect",
         .OnlyOne = Always,
         .Make = New<CriticalChanceLowHpRateUpkeepEffect>},
        {.Name = "NormalDamageUpkeepEffect", .Make = New<NormalDamageUpkeepEffect>}};
    AddUpkeepKinds(kinds);
}
