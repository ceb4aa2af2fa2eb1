/*
 * Draws the convert popup from its Showing: the card, the item it yields and a picker for the
 * count.
 */
#pragma once

#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/cards/UICardItemConvertModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"
#include "game/ui/screens/gear/shared/UICountPicker.h"

struct UICardItemConvertView final : UIViewOf<UICardItemConvertModel::Showing> {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIItemSlotCell> CardConvertItemSlotCell;
    Ref<UICountPicker> CountPicker;
    Ref<Button> ButtonConvert;
    FIELDS_OF(UIView, CardSlotCell, CardConvertItemSlotCell, CountPicker, ButtonConvert)

private:
    void Initialize(UICardItemConvertModel::Showing& it) override {
        CardSlotCell->Setup(*it.Info->Data);
        CardConvertItemSlotCell->Setup(it.CardConvertItem);
        /* The picker gets the Showing's own Count rather than a copy of its value, along with the
           popup's Life and the convert button. */
        CountPicker->Setup(it.Count, it.Life, ButtonConvert.Get());
    }
};
