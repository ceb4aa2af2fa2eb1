/*
 * Keeps one table that gives each hero order its label, the value it compares and its direction.
 * The text key, the direction flag, the sort key and the popup's options are all read from it.
 * Callers sort by the keys in ascending order, and an order with the highest first is had by
 * negating the value.
 */
#include "game/ui/screens/heroes/roster/HeroOrder.h"

#include <limits>

#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

enum class eSortedBy { Level, Grade, BattlePoint };

struct OrderRow {
    eHeroOrder Order;
    const char* Label;
    eSortedBy By;
    bool IsUp;
};
// The first row also serves as the fallback for unknown numbers, so moving it changes the default.
// The popup lists its options in this sequence.
constexpr OrderRow HeroOrders[] = {
    {eHeroOrder::Sort_LevelUp, "UI_Formation_Sorting_Level_High", eSortedBy::Level, true},
    {eHeroOrder::Sort_LevelDown, "UI_Formation_Sorting_Level_Low", eSortedBy::Level, false},
    {eHeroOrder::Sort_GradeUp, "UI_Formation_Sorting_Potential_High", eSortedBy::Grade, true},
    {eHeroOrder::Sort_GradeDown, "UI_Formation_Sorting_Potential_Low", eSortedBy::Grade, false},
    {eHeroOrder::Sort_BattlePointUp, "UI_Formation_Sorting_Power_High", eSortedBy::BattlePoint, true},
    {eHeroOrder::Sort_BattlePointDown, "UI_Formation_Sorting_Power_Low", eSortedBy::BattlePoint, false},
};

// A saved number may be none of them.
const OrderRow& RowOfOrder(eHeroOrder order) {
    const auto row = std::ranges::find(HeroOrders, order, &OrderRow::Order);
    // The end of the table must not be dereferenced, so an unknown number such as 0 acts as
    // Sort_LevelUp.
    return row == std::end(HeroOrders) ? HeroOrders[0] : *row;
}

}  // namespace

std::string GetTextKey(eHeroOrder order) { return RowOfOrder(order).Label; }
bool IsUp(eHeroOrder order) { return RowOfOrder(order).IsUp; }

int64_t OrderKeyOf(eHeroOrder order, const CharacterInfo* hero, int32_t battlePoint) {
    // Tested before hero is read. No int32_t value, plain or negated, reaches this maximum, so a
    // missing hero comes last in both directions.
    if (!hero) return std::numeric_limits<int64_t>::max();
    const OrderRow& row = RowOfOrder(order);
    int64_t value = battlePoint;
    if (row.By == eSortedBy::Level) value = hero->GetLevel();
    if (row.By == eSortedBy::Grade) value = hero->Data->Level;
    // Under Sort_LevelUp, levels 50 and 30 give -50 and -30, so 50 comes first; under
    // Sort_LevelDown they stay 50 and 30, and 30 comes first. In 64 bits even the lowest int32_t
    // can be negated.
    return row.IsUp ? -value : value;
}

Task<std::optional<eHeroOrder>> ChooseHeroOrderAsync(UIController& ui, eHeroOrder present, Scope& scope,
                                                     std::span<const eHeroOrder> offered) {
    std::vector<SortOption> options;
    // An empty span sets no limit. The options keep the table's sequence, whatever the sequence of
    // offered.
    for (const OrderRow& row : HeroOrders)
        if (offered.empty() || std::ranges::count(offered, row.Order))
            options.push_back({int32_t(row.Order), TextTable::Get(row.Label), row.IsUp, row.Order == present});
    const int32_t chosen = co_await ui.OpenAsync<UISortOptionModel>(scope, options);
    // Picking the present order again counts as no choice, so the caller has nothing to save or
    // sort.
    if (chosen == -1 || chosen == int32_t(present)) co_return std::nullopt;
    co_return eHeroOrder(chosen);
}
