/*
 * Ties the farming screen, its stage cells and the skip dialog to their scene objects. The
 * screen's view passes its rows to ShowRows, and each stage cell draws one of them while keeping a
 * second list of its own for the rewards. The skip view follows the cost and the slider in its
 * Showing.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/modes/farming/UIFarmingStageModel.h"
#include "game/ui/screens/modes/farming/UIFarmingStageSkipModel.h"

struct UIFarmingStageRewardSlotCell final : SlotCell<Thing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(Thing& thing) override { ItemSlotCell->Setup(thing); }
};

struct UIFarmingStageSlotCell final : SlotCell<UIFarmingStageModel::CellInfo> {
    Ref<SceneObject> Trip, Levels, Event;
    Ref<UIText> TextName, TextRewardTitle, TextMaterialCount, TextSkipCount, TextEventRemainTime,
        TextEventBonusValue, TextEventRemainCount;
    Ref<UIImage> ImageTeacher, ImageMaterial, ImageSkip;
    Ref<ScrollList> Rewards;
    FIELDS(Trip, Levels, Event, TextName, TextRewardTitle, TextMaterialCount, TextSkipCount, TextEventRemainTime,
           TextEventBonusValue, TextEventRemainCount, ImageTeacher, ImageMaterial, ImageSkip, Rewards)
    void Show(UIFarmingStageModel::CellInfo& row) override;

private:
    /* Takes a reference, so Show calls it just after its null check on the stage data. */
    void ShowRewards(const StageFarmingData& stage);
    /* Sets the bonus texts once, while the remaining time is refreshed by a countdown. */
    void ShowEvent(const UIFarmingStageModel::Bonus& bonus);

    /* A member because the reward cells go on using the list after Show has returned. ShowRewards
       fills it anew for each row with data. */
    Rows<Thing> _rewards;
};

struct UIFarmingStageView final : UIViewOf<UIFarmingStageModel::Showing> {
    Ref<SceneObject> SlotCells;
    FIELDS_OF(UIView, SlotCells)

private:
    void Initialize(UIFarmingStageModel::Showing& it) override {
        ShowRows(it.CellInfos, *SlotCells, it.Life, Appearing(), eCells::Fixed);
    }
};

struct UIFarmingStageSkipView final : UIViewOf<UIFarmingStageSkipModel::Showing> {
    Ref<UIText> TextMain, TextCount;
    Ref<UIImage> ImageTeacher;
    /* The first shows the entry cost and the second the tickets. */
    Ref<UIReqItemSlotCell> ReqMaterial, ReqMaterial2;
    Ref<UISlider> CountSlider;
    Ref<Button> ButtonConfirm;
    FIELDS_OF(UIView, TextMain, TextCount, ImageTeacher, ReqMaterial, ReqMaterial2, CountSlider, ButtonConfirm)

private:
    void Initialize(UIFarmingStageSkipModel::Showing& it) override;
};
