/*
 * Puts the present costume beside the next one, with the cost below. A single subscription redraws
 * it all, so the parts come from the same offer.
 */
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
        it.Offer.Subscribe([this](const UICostumeGradeUpModel::CellInfo& offer) { Show(offer); }, it.Life);
    }
    void Show(const UICostumeGradeUpModel::CellInfo& offer) {
        Current->Setup(offer.Current);
        Next->Setup(offer.Next);
        ShowCost(offer.Cost, *ReqItemSlotCell, *ButtonGradeUp);
        /* Must follow ShowCost, which is handed the same button: enough thread alone must not
           enable it when the line has ended. */
        if (!offer.Next) ButtonGradeUp->Off = true;
    }
};
