/*
 * Shows the card beside its Legendary form, and the cost as it changes.
 */
#include "game/ui/screens/gear/cards/UICardItemExceedView.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"

void UICardItemExceedView::Initialize(UICardItemExceedModel::Showing& it) {
    CurrentGrade->Setup(*it.Info->Data);
    NextGrade->Setup(*it.Legendary);
    TextInfo->Set(Format(TextTable::Get("UI_EquipView_Card_Exeed_Content"), TextTable::Get(it.Legendary->Name)));
    // Bound to the Life of the Showing, so the handler is tied to this popup's time on screen.
    it.Cost.Subscribe([this](const MaterialCost& cost) { ShowCost(cost, *ReqItemSlotCell, *ButtonExceed); },
                      it.Life);
}
