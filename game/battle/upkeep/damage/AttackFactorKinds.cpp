/*
 * Registers the effects that raise the damage a unit deals, in two ways. Some add to FixedAttack
 * while abilities are rebuilt; the others leave a share in IncreaseAttack that is worked out from
 * the Hit itself, so it can follow the target, the skill or the state of the battle. Such a share
 * is put together from small parts: a test, an amount, and If to join them, with Raises adding the
 * condition that the bearer is the one who hits.
 */
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/upkeep/damage/HitShares.h"

// More damage for the bearer's hits. Where the first factor names something, the second is the amount.
namespace {

// --- Fixed at the rebuild ---

void FixedForClass(const UpkeepEffect& it, AbilityBuild& to) {
    // Needs no hit: factors 2 and 0.3 add 0.3 to FixedAttack for a bearer of class 2 and nothing
    // for another.
    if (it.Bearer().Data->ClassIndex == it.Data().EffectFactor.To()) to.FixedAttack += it.Data().EffectFactor2;
}

// --- Which hits ---

template <eActorGrade Grade>
bool OnGrade(const UpkeepEffect&, const Hit& hit) {
    return hit.Target.Data->ActorGrade == Grade;
}

// Rounds the factor, so 2.6 means element 3, where AttackerHasElement would take 2.
bool OnElement(const UpkeepEffect& it, const Hit& hit) { return HasRoundedElement(it, hit.Target); }
// Both limits are inclusive: with a factor of 0.5, a target at exactly half its HP passes this
// test and the next.
bool OnHpUpTo(const UpkeepEffect& it, const Hit& hit) { return HpShareOf(hit.Target) <= it.Data().EffectFactor; }
bool OnHpFrom(const UpkeepEffect& it, const Hit& hit) { return HpShareOf(hit.Target) >= it.Data().EffectFactor; }
bool WhenAlone(const UpkeepEffect& it, const Hit&) { return it.Context.Battle->HeroInfos.size() == 1; }

bool WithSkillGroup(const UpkeepEffect& it, const Hit& hit) {
    // A hit may come without a skill, so the pointer is tested before its group is read.
    return hit.Skill && hit.Skill->Group == it.Data().EffectFactor.To();
}

bool WithSpecialSkill(const UpkeepEffect&, const Hit& hit) {
    // The group comes from the attacker's row, which leaves the first factor free to be the
    // amount.
    return hit.Skill && hit.Skill->Group == hit.Attacker.Data->SpecialSkillGroup;
}

// --- How much ---

template <Factors::Share Amount>
Decimal ForEachElementLevel(const UpkeepEffect& it, const Hit& hit) {
    // Level 3 with an amount of 0.1 gives 0.3. The level is the attacker's, while
    // ForEachElementLevelOfBearer reads the bearer's; BearerHits goes by SpeaksFor, not by
    // identity, so the two need not be the same unit.
    return hit.Attacker.GetAbilityValue(eAbilityType::ElementLevel) * Amount(it, hit);
}

Decimal ForEachElementLevelOfBearer(const UpkeepEffect& it, const Hit&) {
    return it.Bearer().GetAbilityValue(eAbilityType::ElementLevel) * it.Data().EffectFactor2;
}

// Teachers join in mid-battle, which rebuilds nobody.
Decimal ForEachTeacher(const UpkeepEffect& it, const Hit&) {
    return it.Context.Battle->TeacherInfos.size() * it.Data().EffectFactor;
}

Decimal ItsStack(const UpkeepEffect& it, const Hit&) { return it.Value; }

// Steps of the first factor, up to the second.
Decimal AttackStacked(const UpkeepEffect& it) {
    // With 0.1 and 0.25, Value goes 0.1, 0.2, 0.25 and stays there; ItsStack hands it to the hits.
    return StackUp(it.Value, it.Data().EffectFactor, it.Data().EffectFactor2);
}

template <Factors::Share Share>
constexpr auto Raises = Shares<&HitFactors::IncreaseAttack, If<BearerHits, Share>>;

template <Factors::Share Share>
constexpr UpkeepKind AtEachHit(std::string_view name) {
    return {.Name = name, .Gives = Raises<Share>, .For = NoEnemy};
}

// A stronger special, which takes twice the mana.
void DearSpecial(const UpkeepEffect& it, AbilityBuild& to) {
    Raises<If<WithSpecialSkill, FirstFactor>>(it, to);
    // One more whole rate doubles the maximum. A bearer that is no hero gets the damage without
    // this.
    if (it.Bearer().AsHero()) to.Rate(eAbilityType::MaxMana) += 1;
}

}  // namespace

void AddAttackFactorKinds() {
    using enum eActorGrade;
    // A row whose test reads the first factor must take its amount from the second; otherwise a
    // group number or an HP limit would be used as damage.
    static constexpr UpkeepKind kinds[] = {
        {.Name = "IncreaseAttackFactorUpkeepEffect", .Gives = Adds<&AbilityBuild::FixedAttack>},
        {.Name = "IncreaseDamageClassTypeRateUpkeepEffect", .Gives = FixedForClass},

        AtEachHit<ForEachElementLevel<FirstFactor>>("IncreaseAttackFactorElementLevelUpkeepEffect"),
        AtEachHit<If<AttackerHasElement, ForEachElementLevel<SecondFactor>>>(
            "IncreaseAttackFactorSpecificElementLevelUpkeepEffect"),
        AtEachHit<If<OnGrade<Elite>, FirstFactor>>("IncreaseEliteAttackFactorUpkeepEffect"),
        AtEachHit<If<OnGrade<Boss>, FirstFactor>>("IncreaseBossAttackFactorUpkeepEffect"),
        AtEachHit<If<OnGrade<Boss>, ForEachElementLevel<FirstFactor>>>(
            "IncreaseBossAttackFactorByElementLevelUpkeepEffect"),
        AtEachHit<If<OnElement, SecondFactor>>("IncreaseEnemyElementTypeAttackFactorUpkeepEffect"),
        AtEachHit<If<OnHpUpTo, SecondFactor>>("IncreaseHpLowerAttackFactorUpkeepEffect"),
        AtEachHit<If<OnHpFrom, SecondFactor>>("IncreaseHpUpperAttackFactorUpkeepEffect"),
        AtEachHit<ForEachTeacher>("IncreaseDamageTeacherCountRateUpkeepEffect"),
        AtEachHit<If<WhenAlone, FirstFactor>>("IncreaseDamageAloneRateUpkeepEffect"),
        AtEachHit<If<WhileLeading<true>, FirstFactor>>("IncreaseDamageOnFieldRateUpkeepEffect"),
        AtEachHit<If<WhileLeading<false>, FirstFactor>>("IncreaseDamageOffFieldRateUpkeepEffect"),
        AtEachHit<If<WithSkillGroup, SecondFactor>>("SpecificSkillDamageRateUpkeepEffect"),
        AtEachHit<If<WithSkillGroup, ForEachElementLevelOfBearer>>("ElementToSpecificSkillDamageRateUpkeepEffect"),
        {.Name = "IncreaseMaxManaAndSpecialSkillDamageUpkeepEffect", .Gives = DearSpecial, .For = NoEnemy},
        {.Name = "IncreaseAttackFactorOnlyOneSFRTUpkeepEffect",
         .Gives = Raises<ItsStack>,
         .For = NoEnemy,
         .OnlyOne = Always,
         .Prepare = AttackStacked}};
    AddUpkeepKinds(kinds);
}
