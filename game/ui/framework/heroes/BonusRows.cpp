/*
 * Turns stat bonuses into rows of a name and a formatted amount.
 */
#include "game/ui/framework/heroes/BonusRows.h"

#include "engine/base/Text.h"
#include "game/data/StatBonuses.h"
#include "game/data/TextTable.h"

namespace {

// MovePower is shown as a share of 700: 35 gives 35 / 700 * 100, "+ 5%". A rate of 0.125 gives "+
// 12.5%"; other values are written as they are.
std::string BonusText(eAbilityType type, float value) {
    constexpr float fullMovePower = 700;
    if (type == eAbilityType::MovePower) return Format("+ {0:0.##}%", value / fullMovePower * 100);
    return IsRateAbility(type) ? Format("+ {0:0.##}%", value * 100) : Format("+ {0}", value);
}

}  // namespace

std::vector<ValueRow> BonusRowsOf(const StatBonuses& bonuses) {
    std::vector<ValueRow> rows;
    for (const auto& [type, value] : bonuses.GetAbilities())
        if (value != 0)
            rows.push_back({.Name = TextTable::Get(GetTextKey(type)), .Value = BonusText(type, value)});
    return rows;
}
