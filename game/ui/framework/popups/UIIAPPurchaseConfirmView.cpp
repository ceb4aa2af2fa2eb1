/*
 * Puts the product's name into the question and shows one of two groups by IsJP; the product row
 * must exist.
 */
#include "game/ui/framework/popups/UIIAPPurchaseConfirmView.h"

#include "engine/base/Text.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"

void UIIAPPurchaseConfirmView::Initialize(UIIAPPurchaseConfirmModel::Showing& it) {
    TextMain->Set(Format(TextTable::Get("UI_Shop_Purchase_Check_Content"), TextTable::Get(it.Data->Name)));
    GroupKr->SetActive(!it.IsJP);
    GroupJp->SetActive(it.IsJP);
}
