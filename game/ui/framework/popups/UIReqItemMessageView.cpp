/*
 * Shows the question and, if the box names an item, its held and needed counts; otherwise it hides
 * the cell.
 */
#include "game/ui/framework/popups/UIReqItemMessageView.h"

void UIReqItemMessageView::Initialize(UIReqItemMessageModel::Showing& it) {
    const CostBox& box = it.Box;
    Panel->Show(box);
    if (box.Data)
        ReqItemSlotCell->Setup(box.Data, box.CurrentCount, box.ReqCount);
    else
        ReqItemSlotCell->Object().SetActive(false);
}
