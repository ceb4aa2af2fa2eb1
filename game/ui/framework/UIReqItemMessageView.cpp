/*
 * Fills a box that sets the count at hand against the count required; without Data the item cell
 * is switched off.
 */
#include "game/ui/framework/UIReqItemMessageView.h"

void UIReqItemMessageView::Initialize(UIReqItemMessageModel::Showing& it) {
    const CostBox& box = it.Box;
    TextTitle->Set(box.Title);
    TextMain->Set(box.Text);
    Button1Name->SetKey(box.Button1);
    Button2Name->SetKey(box.Button2);
    if (box.Data)
        ReqItemSlotCell->Setup(box.Data, box.CurrentCount, box.ReqCount);
    else
        ReqItemSlotCell->Object().SetActive(false);
}
