/*
 * Shows the weapon once, and the price and the confirm button again with each new cost.
 */
#include "game/ui/screens/gear/gems/UIGemSlotOpenView.h"

void UIGemSlotOpenView::Initialize(UIGemSlotOpenModel::Showing& it) {
    ItemSlotCell->Setup(it.Info->Data);
    it.Cost.Subscribe([this](const MaterialCost& cost) { ShowCost(cost, *ReqItem, *ButtonConfirmActive); },
                      it.Life);
}
