/*
 * Declares the screen of a battle pass and the cell that draws one row of its rewards. The view
 * receives the open pass as a UIBattlePassModel::Showing in Initialize, and the cell receives one
 * RewardCellInfo in Show. ShowHeader takes the showing as const, so the header reads the model and
 * can't change it.
 */
#pragma once

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/passes/battle/UIBattlePassModel.h"

// Its rewards are heard as "Item1" to "Item3".
struct UIBattlePassRewardSlotCell final : SlotCell<UIBattlePassModel::RewardCellInfo> {
    Ref<UIText> TextIndex;
    Ref<UIImage> ImageIndex;
    Color ColorIndexNormal, ColorIndexActive;
    Ref<UIRewardSlotCell> ItemSlotCell1, ItemSlotCell2, ItemSlotCell3;
    FIELDS(TextIndex, ImageIndex, ColorIndexNormal, ColorIndexActive, ItemSlotCell1, ItemSlotCell2, ItemSlotCell3)
    void Show(UIBattlePassModel::RewardCellInfo& row) override;
};

struct UIBattlePassView final : UIViewOf<UIBattlePassModel::Showing> {
    Ref<UIText> TextSeason, TextLevel, TextExp, STextPart2, STextPart3;
    Color ColorRewardPartNormal, ColorRewardPartDisable;
    Ref<UICountdown> RemainTime;
    Ref<UIImage> SliderExp, ImageTeacherPortrait;
    Ref<SceneObject> ButtonPlus, ButtonMinus, ButtonBuyPass, Part2LockIcon, Part3LockIcon, RedDotMission,
        LastRewardRoot;
    Ref<ScrollList> ScrollView;
    Ref<Button> ButtonGetAllReward;
    // This list repeats each field declared above by name, so a field that is renamed or removed
    // has to change in both places.
    FIELDS_OF(UIView, TextSeason, TextLevel, TextExp, RemainTime, SliderExp, ImageTeacherPortrait, STextPart2,
              STextPart3, ColorRewardPartNormal, ColorRewardPartDisable, ButtonPlus, ButtonMinus, ButtonBuyPass,
              Part2LockIcon, Part3LockIcon, RedDotMission, LastRewardRoot, ScrollView, ButtonGetAllReward)

private:
    void Initialize(UIBattlePassModel::Showing& it) override;
    void ShowHeader(const UIBattlePassModel::Showing& it);
};
