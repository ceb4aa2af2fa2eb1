/*
 * Builds one row for each known item and keeps the amounts current. A change of items, of stamina
 * or of its recovery time runs the same recount over all rows, followed by a single Refresh.
 */
#include "game/ui/screens/lobby/CurrencyBar.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"

namespace {

void Count(Rows<ItemCellInfo>& rows, const PlayerDataManager& player) {
    const int64_t wait = player.StaminaRecoveryRemainTime;
    for (ItemCellInfo& row : rows) {
        const bool isStamina = row.Data->Index == ItemTable::STAMINA_INDEX;
        // Stamina has a property of its own, while other amounts come from the item store.
        row.Value = isStamina ? player.Stamina.Value() : player.Items->GetItemCount(row.Data->Index);
        // With 125 seconds left this gives 02:05. Minutes aren't wrapped into hours, so 3725
        // seconds give 62:05.
        row.RemainTimeText =
            isStamina && wait > 0 ? Format("{0:00}:{1:00}", wait / OneMinute, wait / OneSecond % 60) : "";
    }
    rows.Refresh();
}

}  // namespace

void FollowCurrencies(Rows<ItemCellInfo>& rows, std::span<const int32_t> items, PlayerDataManager& player,
                      Scope& scope, bool withPlus) {
    std::vector<ItemCellInfo> known;
    // Unknown items are dropped here, which lets the recount and the cell use Data without a null
    // check.
    for (const int32_t item : items)
        if (const ItemData* row = Service<ItemTable>().Find(item)) known.push_back({row, withPlus});
    rows = std::move(known);

    // Both are captured by reference, so the rows and the player must outlive the scope.
    const auto count = [&rows, &player](const auto&) { Count(rows, player); };
    player.WhenChangeItemInfo.Subscribe(count, scope);
    player.Stamina.Subscribe(count, scope);
    player.StaminaRecoveryRemainTime.Subscribe(count, scope);
}

void UILobbyHUDItemSlotCell::Show(ItemCellInfo& row) {
    Icon->ShowIcon("ItemIconAtlas", row.Data->IconSprite);
    TextValue->Set(TransformNumber(row.Value));
    TextTime->Set(row.RemainTimeText);
    TextTime->Object().SetActive(!row.RemainTimeText.empty());
    ButtonPlus->SetActive(row.IsVisiblePlusButton);
}
