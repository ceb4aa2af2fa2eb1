/*
 * Draws the payment rows and, whenever they change, the explanation and the button's state for the
 * selected one.
 */
#include "game/ui/screens/stages/hub/UILackStaminaView.h"

void UILackStaminaSlotCell::Show(UILackStaminaModel::CellInfo& row) {
    ItemSlotCell->Setup(*row.Info);
    NormalText->SetActive(!row.IsLack());
    LackText->SetActive(row.IsLack());
    Select->SetActive(row.IsSelect);
}

void UILackStaminaView::Initialize(UILackStaminaModel::Showing& it) {
    ShowRows(it.CellInfos, *RectTSlotCellContainer, it.Life);
    it.CellInfos.Subscribe(
        [this, &it](eRows) {
            // Read without a check, so the rows must hold a selection whenever they announce a
            // change.
            const auto& chosen = *it.CellInfos.Selected();
            TextExplain->SetKey(chosen.Explain);
            UIState_Button->Setup(chosen.IsLack() ? eUIStateType::Disable : eUIStateType::Normal);
        },
        it.Life);
}
