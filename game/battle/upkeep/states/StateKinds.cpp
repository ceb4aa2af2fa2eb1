/*
 * Registers the kinds for transformed heroes and for embers. Most rows just write to the
 * AbilityBuild; Angelization is an object that also keeps its own clock, so that kills can move
 * its end. The step and cap of that extension come from a separate kind and reach it through the
 * hero.
 */
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// Transformations and embers.
namespace {

// More damage by the first factor, cooldowns changed by the second. Its hero's kills may make it last longer.
class AngelizationUpkeepEffect final : public UpkeepEffect {
    // A positive time is reported as -1 because expire below ends the effect itself; a time fixed
    // here could not grow.
    float UpkeepTime() const override { return Data().UpkeepTime > 0 ? -1 : Data().UpkeepTime; }

    void Give(AbilityBuild& to) override {
        if (!Bearer().AsHero()) return;
        to.FixedAttack += Data().EffectFactor;
        to.CorrectAllSkillPeriodTimeRate += Data().EffectFactor2.ToFloat();
        to.IsTransformation = true;
    }

    void WhenApplied(const SkillContext& it, Scope& application) override {
        if (Data().UpkeepTime < 0) return;
        it.Battle->WhenDie.Subscribe([this](BattleUnitInfo* killer, BattleUnitInfo*) { Prolong(killer); },
                                     application);
        const auto expire = [this, end = FrameLoop::Current().Now(Clock::Game) + Data().UpkeepTime] {
            // The end is fixed on application but the bonus is read in each frame, so 10 seconds
            // with a bonus of 3 end after 13.
            if (HasCome(end + _bonusTime.ToFloat(), Clock::Game)) Dispose();
        };
        EachFrame(Phase::End, expire, application);
    }

    // The last step may pass the cap.
    void Prolong(const BattleUnitInfo* killer) {
        const BattleHeroInfo* hero = Bearer().AsHero();
        // The test comes before the addition: with a step of 2 and a cap of 5, the bonus goes 2,
        // 4, 6 and then stays.
        if (hero && killer == hero && _bonusTime < hero->AngelizationEnchantFactor2)
            _bonusTime += hero->AngelizationEnchantFactor1;
    }

    Decimal _bonusTime;
};

// Seconds for each kill, and their cap.
void LongerAngelization(const UpkeepEffect& it, AbilityBuild& to) {
    to.AngelizationEnchantFactor1 = it.Data().EffectFactor;
    to.AngelizationEnchantFactor2 = it.Data().EffectFactor2;
}

// Embers add up, but skill and caster are overwritten, so the last one given decides both.
void OneEmber(const UpkeepEffect& it, AbilityBuild& to) {
    to.Ember++;
    to.EmberSkillData = it.Context.Skill;
    to.EmberCaster = it.Context.Owner;
}

}  // namespace

void AddStateKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "TransformationUpkeepEffect", .Gives = Sets<&To::IsTransformation>},
        {.Name = "AngelizationUpkeepEffect", .Make = New<AngelizationUpkeepEffect>},
        {.Name = "AngelizationEnchantUpkeepEffect", .Gives = LongerAngelization},
        {.Name = "EmberUpkeepEffect", .Gives = OneEmber},
        {.Name = "EmberEnchantUpkeepEffect", .Gives = Largest<&To::EmberEnchant>},
        {.Name = "EmberBombUpkeepEffect", .Gives = Largest<&To::EmberBombFactor>},
        {.Name = "EmberBombAllCriticalUpkeepEffect", .Gives = Sets<&To::IsEmberBombAllCritical>}};
    AddUpkeepKinds(kinds);
}
