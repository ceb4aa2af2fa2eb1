/*
 * Lists the items in the player's bag under two tabs, all of them or only the usable ones, and
 * opens a tooltip for a tapped item. List builds the rows anew from the player's items each time.
 */
#include "game/ui/screens/lobby/popups/UICurrencyListModel.h"

#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UITooltipModel.h"

void UICurrencyListModel::WhenOpenView(Showing& it) {
    it.Tabs = {{.Name = "UI_CurrencyList_Tab_1", .IsSelect = true}, {.Name = "UI_CurrencyList_Tab_2"}};
    it.Tabs.WhenTapped = [this, &it](const TabRow& tab) {
        it.Tabs.Select(tab);
        // Select comes first, because List is told by the second tab's new state.
        it.Currencies = List(it.Tabs[1].IsSelect);
    };
    it.Currencies.WhenTapped = [this](const CurrencyRow& row) {
        _ui.Open<UITooltipModel>(Thing(*row.Info), true, true);
    };
}

std::vector<UICurrencyListModel::CurrencyRow> UICurrencyListModel::List(bool onlyUsable) const {
    std::vector<CurrencyRow> rows;
    for (const auto& [index, item] : _player.Items->GetItemInfos()) {
        if (!item->Data->VisibleInventory || item->Count <= 0) continue;
        // The first tab takes usable and other items alike, the second only usable ones; the red
        // dot marks the usable ones in both.
        if (item->Data->IsUsable() || !onlyUsable) rows.push_back({item, item->Data->IsUsable()});
    }
    return rows;
}
