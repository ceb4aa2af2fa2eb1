/*
 * Shows the costume, its present option and the price of another. The option and the cost are
 * subscribed to separately, because the model renews the cost first and the text only midway
 * through the tween.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/UICostumeChangeOptionModel.h"

struct UICostumeChangeOptionView final : UIViewOf<UICostumeChangeOptionModel::Showing> {
    Ref<UIItemSlotCell> SlotCell;
    Ref<UIText> TextOption;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonChangeOption;
    FIELDS_OF(UIView, SlotCell, TextOption, ReqItemSlotCell, ButtonChangeOption)

private:
    void Initialize(UICostumeChangeOptionModel::Showing& it) override {
        /* Set once: the costume of a Showing is const. */
        SlotCell->Setup(it.Info->Data);
        it.BaseOption.Subscribe([this](const std::string& option) { TextOption->Set(option); }, it.Life);
        it.Cost.Subscribe([this](const auto& cost) { ShowCost(cost, *ReqItemSlotCell, *ButtonChangeOption); },
                          it.Life);
    }
};
