/*
 * Declares the ticket row and the screen around it. The row remembers its last selection so that
 * it can animate a change, while the view keeps no state of its own and takes everything from the
 * Showing it is initialized with.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gacha/UIGachaTicketManageModel.h"

class UIGachaTicketManageSlotCell final : public SlotCell<UIGachaTicketManageModel::TicketItemInfo> {
public:
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> SelectObject;
    FIELDS(ItemSlotCell, SelectObject)

private:
    void Show(UIGachaTicketManageModel::TicketItemInfo& row) override;

    /* Empty until the first Show, which lets that first drawing be told apart from a row that was
       unselected. */
    std::optional<bool> _isSelect;
    TweenSlot _shake;
};

struct UIGachaTicketManageView final : UIViewOf<UIGachaTicketManageModel::Showing> {
    Ref<SceneObject> Container;
    Ref<UIText> TextName, TextExplain, TextSliderCount;
    Ref<UISlider> Slider;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonBuy;
    FIELDS_OF(UIView, Container, TextName, TextExplain, TextSliderCount, Slider, ReqItemSlotCell, ButtonBuy)
    void Initialize(UIGachaTicketManageModel::Showing& it) override;
};
