#include "game/ui/screens/gear/gems/UIGemSlotOpenView.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"

void UIGemSlotOpenView::Initialize(UIGemSlotOpenModel::Showing& it) {
    ItemSlotCell->Setup(it.Info->Data);
    ReqItem->Setup(Service<ItemTable>().Find(ItemTable::EQUIPGEMSLOTOPEN_INDEX), it.HaveCurrentCount,
                   UIGemSlotOpenModel::ReqItemCount);
    ButtonConfirmActive->Off = !it.IsCanOpen();
}
