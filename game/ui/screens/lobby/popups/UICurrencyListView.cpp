/*
 * Binds the tabs and the item rows to their lists; each cell passes its item on to the common item
 * slot.
 */
#include "game/ui/screens/lobby/popups/UICurrencyListView.h"


void UICurrencyListSlotCell::Show(UICurrencyListModel::CurrencyRow& row) {
    ItemSlotCell->Setup(*row.Info);
    RedDot->SetActive(row.IsRedDot);
}

void UICurrencyListView::Initialize(UICurrencyListModel::Showing& it) {
    ShowRows(it.Tabs, *Tabs, it.Life);
    ShowRows(it.Currencies, *ScrollView, *EmptySlotCell, it.Life, {.Step = 0.1f, .Together = 6});
}
