/*
 * Binds the menu's rows to its fixed slot cells and plays the entrance only when the rows are
 * reported as new.
 */
#include "game/ui/screens/academy/hub/UIRudevavevView.h"

void UIRudevavevSlotCell::Show(UIRudevavevModel::CellInfo& row) {
    RedDot->SetActive(row.IsRedDotOn);
    Lock->Setup(row.IsLock);
}

void UIRudevavevView::Initialize(UIRudevavevModel::Showing& it) {
    ShowRows(it.CellInfos, *SlotCells, it.Life, {.Step = 0}, eCells::Fixed);
    it.CellInfos.Subscribe(
        [this](eRows what) {
            if (what == eRows::New) StartTween->PlaySequence();
        },
        it.Life);
}
