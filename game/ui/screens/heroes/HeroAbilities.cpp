/*
 * Takes a hero's numbers out of a battle hero and turns them into rows of text. TakeSnapshot
 * copies the values; DetailRowsOf then sets a snapshot against its own base values, and GainRowsOf
 * sets a later snapshot against an earlier one. Both go through CompareAbilities, which takes the
 * order of the rows and a function that words the difference.
 */
#include "game/ui/screens/heroes/HeroAbilities.h"

#include "engine/base/Text.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/data/base/EntryOf.h"
#include "game/player/records/CharacterInfo.h"

namespace {

// In the two lists: that of the hero's own kind.
constexpr eAbilityType OwnAttack = eAbilityType::AttackPhysicsMin;
// Lists only the lower attack value, since RangeOf adds the upper one.
constexpr eAbilityType DetailOrder[] = {eAbilityType::MaxHp,
                                        eAbilityType::ElementLevel,
                                        OwnAttack,
                                        eAbilityType::Penetration,
                                        eAbilityType::CriticalChance,
                                        eAbilityType::CriticalDamage,
                                        eAbilityType::DefensePhysicsRate,
                                        eAbilityType::DefenseMagicalRate};
// Holds the same abilities as DetailOrder in another order.
constexpr eAbilityType GainOrder[] = {eAbilityType::MaxHp,
                                      eAbilityType::CriticalChance,
                                      eAbilityType::ElementLevel,
                                      eAbilityType::CriticalDamage,
                                      OwnAttack,
                                      eAbilityType::DefensePhysicsRate,
                                      eAbilityType::Penetration,
                                      eAbilityType::DefenseMagicalRate};

// The default serves DefenseMagicalRate, the one ability in the two lists without a case here.
// Another ability added to a list needs its own case, or it would get that label.
const char* LabelOf(eAbilityType type) {
    switch (type) {
    case eAbilityType::MaxHp: return "UI_CharacterView_Stat_HP";
    case eAbilityType::ElementLevel: return "UI_CharacterView_Stat_ElementalLevel";
    case eAbilityType::AttackPhysicsMin: return "UI_CharacterView_Stat_Physics";
    case eAbilityType::AttackMagicalMin: return "UI_CharacterView_Stat_Magical";
    case eAbilityType::Penetration: return "UI_CharacterView_Stat_Penetration";
    case eAbilityType::CriticalChance: return "UI_CharacterView_Stat_CriticalRate";
    case eAbilityType::CriticalDamage: return "UI_CharacterView_Stat_CriticalDamage";
    case eAbilityType::DefensePhysicsRate: return "UI_CharacterView_Stat_Reduce_Physics";
    default: return "UI_CharacterView_Stat_Reduce_Magical";
    }
}

// The numbers of one row. Only an attack has two.
struct AbilityRange {
    Decimal Least;
    // Empty for an ability with a single number. Where differences are tested, that counts as
    // zero.
    std::optional<Decimal> Most;
};

AbilityRange RangeOf(eAbilityType type, const HeroSnapshot::Values& values) {
    const bool isAttack = type == eAbilityType::AttackPhysicsMin || type == eAbilityType::AttackMagicalMin;
    // Relies on each attack's maximum coming right after its minimum in eAbilityType: with the
    // minimum at index 3, the maximum is read from index 4.
    return {values[size_t(type)], isAttack ? std::optional(values[size_t(type) + 1]) : std::nullopt};
}

std::string AbilityText(eAbilityType type, const AbilityRange& range) {
    if (range.Most) return Format("{0:N0} ~ {1:N0}", range.Least.To(), range.Most->To());
    if (type == eAbilityType::MaxHp) return GetCommaText(range.Least);
    // Rates are held as fractions, so 0.125 becomes "12.5%". At most two decimals are shown.
    return IsRateAbility(type) ? Format("{0:0.##}%", range.Least * 100) : Format("{0:0.##}", range.Least);
}

// The rows of a hero's values against others. `gapText` is given the difference.
std::vector<AbilityRow> CompareAbilities(std::span<const eAbilityType> order, const HeroSnapshot& hero,
                                         const HeroSnapshot::Values& others, auto gapText) {
    HeroSnapshot::Values gaps;
    // Subtracts `others` from the hero: 120 against 100 gives 20, and a loss comes out negative.
    std::ranges::transform(hero.Abilities, others, gaps.begin(), std::minus());

    std::vector<AbilityRow> rows;
    for (eAbilityType type : order) {
        // Changes only the loop's copy, and does so before anything is looked up, so that the
        // label, value and difference of the row all belong to the same attack.
        if (type == OwnAttack && hero.AttackType == eAttackType::Magical) type = eAbilityType::AttackMagicalMin;
        // An empty text means there is no difference to show, and the row's Gap stays empty.
        // Otherwise "5" becomes "(+5)" and "-5" becomes "(-5)".
        const std::string gap = gapText(type, RangeOf(type, gaps));
        rows.push_back({.AbilityType = type,
                        .Name = TextTable::Get(LabelOf(type)),
                        .Value = AbilityText(type, RangeOf(type, hero.Abilities)),
                        .Gap = gap.empty() ? "" : "(" + WithSign(gap) + ")"});
    }
    return rows;
}

}  // namespace

HeroSnapshot TakeSnapshot(LobbyBattleController& heroes, const std::shared_ptr<const CharacterInfo>& hero,
                          bool isDummy) {
    HeroSnapshot snapshot{.Level = hero->GetLevel(), .AttackType = hero->Data->AttackType};
    // A dummy skips the search and gets a hero built for it. So does a hero that the search
    // doesn't find.
    auto built = isDummy ? nullptr : heroes.GetHero(hero.get());
    if (!built) built = heroes.CreateHeroExternal(hero);
    // The snapshot then has its level and attack type, while battle power and abilities keep their
    // initial values.
    if (!built) return snapshot;

    // Must come before the values are read, so that they are those of the hero as it is now.
    built->RebuildAbility();
    snapshot.BattlePoint = built->GetBattlePoint();
    // Each value is stored at the index of its ability, which RangeOf counts on. Entries before
    // MaxHp are not read from the hero and keep their initial value.
    for (size_t i = size_t(eAbilityType::MaxHp); i < snapshot.Abilities.size(); i++) {
        snapshot.Abilities[i] = built->GetAbilityValue(eAbilityType(i));
        snapshot.Base[i] = built->GetBaseAbilityValue(eAbilityType(i));
    }
    return snapshot;
}

std::vector<AbilityRow> DetailRowsOf(const HeroSnapshot& hero) {
    return CompareAbilities(DetailOrder, hero, hero.Base, [](eAbilityType type, const AbilityRange& gap) {
        // Losses are shown too. An attack is left out only when both ends are unchanged: with 0
        // and 5 it still shows "0 ~ 5".
        return gap.Least == 0 && gap.Most.value_or(0) == 0 ? "" : AbilityText(type, gap);
    });
}

std::vector<AbilityRow> GainRowsOf(const HeroSnapshot& before, const HeroSnapshot& now) {
    return CompareAbilities(GainOrder, now, before.Abilities, [](eAbilityType type, const AbilityRange& gap) {
        // Only gains are shown here, so a loss or a tiny rounding difference such as 0.00005 gives
        // no text. For an attack the sum of both ends decides: +3 and -1 make 2 and are shown.
        if (gap.Least + gap.Most.value_or(0) <= Decimal(0.0001)) return std::string();
        if (gap.Most) return Format("{0:N0}~{1:N0}", gap.Least, *gap.Most);
        // A rate keeps its percent form. Other gains are written without decimals, even where
        // AbilityText would show some.
        return IsRateAbility(type) ? AbilityText(type, gap) : Format("{0:N0}", gap.Least);
    });
}

std::string GetSprite(eAbilityType type) {
    // The position in this table is the value of the ability, so entries can't be reordered or
    // left out; those without an icon hold an empty string.
    const char* const icons[] = {"",
                                 "MaxHp",
                                 "",
                                 "AttackPhysics",
                                 "AttackPhysics",
                                 "AttackMagical",
                                 "AttackMagical",
                                 "CriticalChance",
                                 "CriticalDamage",
                                 "Penetration",
                                 "DefensePhysicsRate",
                                 "DefenseMagicalRate",
                                 "ElementLevel"};
    // Tests for a missing icon before the prefix is added, since the joined text would never be
    // empty.
    const std::string_view icon = EntryOf(icons, type, "");
    return icon.empty() ? "ERROR" : "AbilityType_" + std::string(icon);
}

// Only the first character decides. Zero becomes "+0", and a range takes the sign of its lower
// end.
std::string WithSign(const std::string& number) { return number.starts_with('-') ? number : "+" + number; }
