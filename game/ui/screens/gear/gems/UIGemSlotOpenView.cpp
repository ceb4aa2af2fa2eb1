#include "game/ui/screens/gear/gems/UIGemSlotOpenView.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"

void UIGemSlotOpenView::Initialize(UIGemSlotOpenModel::Showing& it) {
    ItemSlotCell->Setup(it.Info->Data);
    const auto show = [this, &it](int32_t held) {
        ReqItem->Setup(Service<ItemTable>().Find(ItemTable::EQUIPGEMSLOTOPEN_INDEX), held,
                       UIGemSlotOpenModel::ReqItemCount);
        ButtonConfirmActive->Off = !it.IsCanOpen();
    };
    it.HaveCurrentCount.Subscribe(show, it.Life);
}
