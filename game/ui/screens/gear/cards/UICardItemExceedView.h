/*
 * Lays out the exceed popup with the same graded card component as the grade-up popup, once for
 * the present grade and once for the Legendary one.
 */
#pragma once

#include "game/ui/screens/gear/cards/UICardItemExceedModel.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpView.h"

struct UICardItemExceedView final : UIViewOf<UICardItemExceedModel::Showing> {
    Ref<UIGradedCard> CurrentGrade, NextGrade;
    Ref<UIText> TextInfo;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonExceed;
    FIELDS_OF(UIView, CurrentGrade, NextGrade, TextInfo, ReqItemSlotCell, ButtonExceed)

private:
    void Initialize(UICardItemExceedModel::Showing& it) override;
};
