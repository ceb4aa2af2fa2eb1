/*
 * Gives the convert screen its widgets: two item cells that show the rate, a slider with its
 * count, and the button. Initialize receives the Showing they are to be bound to.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/grades/UIActorItemConvertModel.h"

struct UIActorItemConvertView final : UIViewOf<UIActorItemConvertModel::Showing> {
    Ref<UIItemSlotCell> ActorItemSlotCell, ActorConvertItemSlotCell;  // the rate, whatever is chosen
    Ref<UISlider> ConvertSlider;
    Ref<UIText> TextSliderCount;
    Ref<Button> ButtonConvert;
    FIELDS_OF(UIView, ActorItemSlotCell, ActorConvertItemSlotCell, ConvertSlider, TextSliderCount, ButtonConvert)

private:
    void Initialize(UIActorItemConvertModel::Showing& it) override;
};
