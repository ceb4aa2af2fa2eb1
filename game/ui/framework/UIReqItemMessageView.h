#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/UIReqItemMessageModel.h"
#include "game/ui/framework/UIReqItemSlotCell.h"
#include "game/ui/framework/UIView.h"

struct UIReqItemMessageView final : UIViewOf<UIReqItemMessageModel::Showing> {
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<UIText> TextTitle, TextMain, Button1Name, Button2Name;
    FIELDS_OF(UIView, ReqItemSlotCell, TextTitle, TextMain, Button1Name, Button2Name)

private:
    void Initialize(UIReqItemMessageModel::Showing& it) override;
};
