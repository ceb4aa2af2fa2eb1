/*
 * Defines the upkeep kinds that correct abilities and hands them over as one table. Each row joins
 * a name to small functions: Gives adds to the flat or rate part of an AbilityBuild, while For and
 * Admits test a unit. Rows whose amount has to be worked out first also carry a Prepare function,
 * and their Gives reads the effect's Value instead of its second factor. The functions keep no
 * state of their own, so what they add depends on the effect, the unit and the battle as they
 * stand at the call.
 */
#include <set>

#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"
#include "game/player/records/ItemRecords.h"

// Corrections of abilities. Unless a function says otherwise, the first factor names the ability, the second is
// the amount or the rate, and the third a class or a cap.
namespace {

// --- What they give ---

void Flat(const UpkeepEffect& it, AbilityBuild& to) { to.Flat(it.Ability()) += it.Data().EffectFactor2; }
void Rate(const UpkeepEffect& it, AbilityBuild& to) { to.Rate(it.Ability()) += it.Data().EffectFactor2; }

// Pairs with a Prepare function in the table, as RateOfValue does, because the amount comes from
// Value and not straight from the row's factors.
void FlatOfValue(const UpkeepEffect& it, AbilityBuild& to) { to.Flat(it.Ability()) += it.Value; }
void RateOfValue(const UpkeepEffect& it, AbilityBuild& to) { to.Rate(it.Ability()) += it.Value; }

// The first factor names a kind of weapon instead.
template <eAbilityType Ability>
void RateOf(const UpkeepEffect& it, AbilityBuild& to) {
    to.Rate(Ability) += it.Data().EffectFactor2;
}

// Raises minimum and maximum by the same amount, so the spread between them stays as it was. Any
// type other than Magical counts as physical.
void AddToAttack(AbilityBuild& to, eAttackType type, Decimal amount) {
    const bool isMagical = type == eAttackType::Magical;
    to.Flat(isMagical ? eAbilityType::AttackMagicalMin : eAbilityType::AttackPhysicsMin) += amount;
    to.Flat(isMagical ? eAbilityType::AttackMagicalMax : eAbilityType::AttackPhysicsMax) += amount;
}

// The first factor, on both ends of the attack.
template <eAttackType Type>
void FlatAttack(const UpkeepEffect& it, AbilityBuild& to) {
    AddToAttack(to, Type, it.Data().EffectFactor);
}

// The first factor for each point of maximum HP, up to the second.
template <eAttackType Type>
void AttackByMaxHp(const UpkeepEffect& it, AbilityBuild& to) {
    // With a first factor of 0.1 and a second of 500, 3000 maximum HP gives 300, while 8000 would
    // give 800 and is held at 500. At zero HP or below nothing is added; the cap bounds only the
    // upper side, so a negative product would otherwise lower the attack.
    const int64_t maxHp = to.Unit.MaxHp.Value();
    if (maxHp > 0) AddToAttack(to, Type, std::min(maxHp * it.Data().EffectFactor, it.Data().EffectFactor2));
}

// --- To whom ---

bool OfClass(const UpkeepEffect& it, const BattleUnitInfo& unit) {
    return unit.Data->ClassIndex == it.Data().EffectFactor3.To();
}

// The factor is a Decimal, so it is rounded before the conversion to be compared as a whole
// number.
bool OfWeapon(const UpkeepEffect& it, const BattleUnitInfo& unit) {
    return int32_t(unit.Data->WeaponType) == it.Data().EffectFactor.Round().To();
}

// The field owner bears it for those heroes who pass.
template <auto Test>
bool OrParty(const UpkeepEffect& it, const BattleUnitInfo& bearer) {
    return bearer.IsFieldOwner() || Test(it, bearer);
}

// Null for a unit that is not a hero, so callers must check the result before using it.
const CharacterInfo* RecordOf(const BattleUnitInfo& unit) {
    return unit.AsHero() ? unit.AsHero()->Info.get() : nullptr;
}

// Lower bounds, not exact grades: a total of 4 passes the B and C rows but not the A row.
constexpr int32_t TestGradeC = 2, TestGradeB = 3, TestGradeA = 5;

template <int32_t Grade>
bool FromTestGrade(const UpkeepEffect&, const BattleUnitInfo& unit) {
    const CharacterInfo* hero = RecordOf(unit);
    return hero && unit.Battle.Game.Player.Missions->GetCharacterTotalTestGrade(*hero) >= Grade;
}

// Adds up the levels of all the hero's cards, so two cards at 60 and 40 reach 100. A group for
// which no card is found adds nothing. The bounds overlap: a sum of 250 passes both the 100 and
// the 200 row.
template <int32_t Levels>
bool FromCardLevels(const UpkeepEffect&, const BattleUnitInfo& unit) {
    const CharacterInfo* hero = RecordOf(unit);
    if (!hero) return false;
    int32_t levels = 0;
    for (const int32_t group : hero->Cards)
        if (const auto card = unit.Battle.Game.Player.Items->GetCardInfo(group)) levels += card->Level;
    return levels >= Levels;
}

// --- How much ---

// For each of its class in the party as it is at this rebuild: most heroes join in the course of a battle.
void RateForEachOfClass(const UpkeepEffect& it, AbilityBuild& to) {
    // Each entry is dereferenced, so HeroInfos must hold no null. A second factor of 0.05 with
    // three heroes of the class adds 0.15.
    const auto isOfClass = [&](const BattleUnitInfo* hero) { return OfClass(it, *hero); };
    const auto heroes = std::ranges::count_if(it.Context.Battle->HeroInfos, isOfClass);
    to.Rate(it.Ability()) += it.Data().EffectFactor2 * heroes;
}

// Compares the ability alone: two rows with different amounts or caps still count as the same.
bool SameAbility(const UpkeepEffect& it, const EffectData& row) {
    return it.Ability() == UpkeepEffect::AbilityOf(row);
}

// Starts from the Value already there, unlike ForEachElementOfDeck, which works its amount out
// afresh.
Decimal Stacked(const UpkeepEffect& it) {
    return StackUp(it.Value, it.Data().EffectFactor2, it.Data().EffectFactor3);
}

// Counts distinct elements, since the set drops repeats: two heroes of one element and one of
// another give twice the second factor. It reads the deck and not HeroInfos, so heroes count
// whether or not they have joined the battle. Empty slots are skipped, and without a deck the
// result is zero.
Decimal ForEachElementOfDeck(const UpkeepEffect& it) {
    const DeckInfo* deck = it.Context.Battle->GetDeckInfo();
    std::set<eActorElement> elements;
    for (int32_t slot = 0; deck && slot < DeckInfo::MAX_ACTOR; slot++)
        if (const auto hero = deck->GetCharacterInfo(slot)) elements.insert(hero->Data->Element);
    return it.Data().EffectFactor2 * elements.size();
}

// Admits lets the field owner through whatever the weapon, while For keeps the strict weapon test.
// The class rate rows below pair their tests in the same way.
template <eAbilityType Ability>
constexpr UpkeepKind WeaponRate(std::string_view name) {
    return {.Name = name, .Gives = RateOf<Ability>, .For = OfWeapon, .Admits = OrParty<OfWeapon>};
}

}  // namespace

void AddAbilityKinds() {
    using enum eAbilityType;
    using enum eAttackType;
    // Designated initialisers must follow the field order of UpkeepKind, and a field left out
    // takes its default. The flat class row has plain OfClass as Admits, so there the field owner
    // gets no exemption. Being static, the rows outlive this call.
    static constexpr UpkeepKind kinds[] = {
        {.Name = "CorrectAbilityRateUpkeepEffect", .Gives = Rate},
        {.Name = "CorrectAbilityRateOnlyOneUpkeepEffect", .Gives = Rate, .OnlyOne = SameAbility},
        {.Name = "CorrectAbilityRateOnlyOneSFRTUpkeepEffect",
         .Gives = RateOfValue,
         .OnlyOne = SameAbility,
         .Prepare = Stacked},
        {.Name = "CorrectAbilityClassTypeRateUpkeepEffect",
         .Gives = Rate,
         .For = OfClass,
         .Admits = OrParty<OfClass>},
        {.Name = "CorrectAbilityClassType2RateUpkeepEffect",
         .Gives = RateForEachOfClass,
         .For = OfClass,
         .Admits = OrParty<OfClass>},
        {.Name = "CorrectAbilityElementTypeCountRateUpkeepEffect",
         .Gives = RateOfValue,
         .Prepare = ForEachElementOfDeck},
        WeaponRate<AttackPhysicsMin>("WeaponTypeAttackPhysicsMinRateUpkeepEffect"),
        WeaponRate<AttackPhysicsMax>("WeaponTypeAttackPhysicsMaxRateUpkeepEffect"),
        WeaponRate<AttackMagicalMin>("WeaponTypeAttackMagicalMinRateUpkeepEffect"),
        WeaponRate<AttackMagicalMax>("WeaponTypeAttackMagicalMaxRateUpkeepEffect"),

        {.Name = "CorrectAbilityUpkeepEffect", .Gives = Flat},
        {.Name = "CorrectAbilityOnlyOneSFRTUpkeepEffect",
         .Gives = FlatOfValue,
         .OnlyOne = SameAbility,
         .Prepare = Stacked},
        {.Name = "CorrectAbilityClassTypeUpkeepEffect", .Gives = Flat, .Admits = OfClass},
        {.Name = "CorrectAbilityOnFieldUpkeepEffect", .Gives = Flat, .For = WhileLeading<true>},
        {.Name = "CorrectAbilityOffFieldUpkeepEffect", .Gives = Flat, .For = WhileLeading<false>},
        {.Name = "RankACorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromTestGrade<TestGradeA>},
        {.Name = "RankBCorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromTestGrade<TestGradeB>},
        {.Name = "RankCCorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromTestGrade<TestGradeC>},
        {.Name = "CardLevelOneHundredCorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromCardLevels<100>},
        {.Name = "CardLevelTwoHundredCorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromCardLevels<200>},
        {.Name = "CardLevelThreeHundredCorrectAbilityUpkeepEffect", .Gives = Flat, .Admits = FromCardLevels<300>},
        {.Name = "CorrectAttackPhysicsUpkeepEffect", .Gives = FlatAttack<Physics>},
        {.Name = "CorrectAttackMagicalUpkeepEffect", .Gives = FlatAttack<Magical>},
        {.Name = "IncreasePhysicsAttackByMaxHPUpkeepEffect", .Gives = AttackByMaxHp<Physics>},
        {.Name = "IncreaseMagicAttackByByMaxHPUpkeepEffect", .Gives = AttackByMaxHp<Magical>}};
    AddUpkeepKinds(kinds);
}
