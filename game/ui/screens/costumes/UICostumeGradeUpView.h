#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/CostumeWidgets.h"
#include "game/ui/screens/costumes/UICostumeGradeUpModel.h"

struct UICostumeGradeUpView final : UIViewOf<UICostumeGradeUpModel::Showing> {
    Ref<UIMarkedCostume> Current, Next;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonGradeUp;
    FIELDS_OF(UIView, Current, Next, ReqItemSlotCell, ButtonGradeUp)

private:
    void Initialize(UICostumeGradeUpModel::Showing& it) override {
        Current->Setup(it.Info->Data);
        Next->Setup(it.NextData);
        ShowCost(it.Cost, *ReqItemSlotCell, *ButtonGradeUp);
        if (!it.NextData) ButtonGradeUp->Off = true;
    }
};
