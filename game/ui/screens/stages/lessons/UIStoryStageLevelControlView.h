/*
 * Declares the cells and the view of the level control screen. The view turns the Showing's rows
 * into slot cells, and an option row then sets up the sub-cells found below it.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlModel.h"

// A plain Component rather than a SlotCell: it has no row of its own, and its parent calls Setup
// with the shared row and one option.
struct UIStoryStageLevelControlSubSlotCell final : Component {
    Ref<SceneObject> RectTNormal, RectTActive, RectTDisable;
    FIELDS(RectTNormal, RectTActive, RectTDisable)
    void Setup(const UIStoryStageLevelControlModel::CellInfo& row, std::optional<int32_t> option);
};

// Its sub-cells are not fields; Show finds them in the hierarchy, so their order there decides
// which option they get.
struct UIStoryStageLevelControlSlotCell final : SlotCell<UIStoryStageLevelControlModel::CellInfo> {
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextTitle;
    FIELDS(ImageIcon, TextTitle)
    void Show(UIStoryStageLevelControlModel::CellInfo& row) override;
};

// A chest on the bar of scores.
struct UIScoreChestSlotCell final : SlotCell<ScoreRewardRow> {
    Ref<SceneObject> RectTNormal, RectTGetable, RectTGeted;
    Ref<UIText> TextScore;
    FIELDS(RectTNormal, RectTGetable, RectTGeted, TextScore)
    void Show(ScoreRewardRow& row) override;
};

struct UIStoryStageLevelControlView final : UIViewOf<UIStoryStageLevelControlModel::Showing> {
    Ref<SceneObject> RectTSlotCellContainer, RewardSlotCells, PopupItemSlotCells, RectTTutorlaiFocusArea, Empty;
    Ref<UIText> TextCorrectValue, TextCorrectRate;
    // Filled by a share of the score, set straight from ScorePercent.
    Ref<UIImage> RectTProgressFront;
    Ref<UIRect> PopupItemContainer;
    FIELDS_OF(UIView, RectTSlotCellContainer, RewardSlotCells, PopupItemSlotCells, RectTTutorlaiFocusArea, Empty,
              TextCorrectValue, TextCorrectRate, RectTProgressFront, PopupItemContainer)

private:
    void Initialize(UIStoryStageLevelControlModel::Showing& it) override;
    // An empty reward, or one without items, hides the bubble; otherwise reward must be a valid
    // index into the lesson's StageFixRewards.
    void ShowBubble(const StageData& lesson, std::optional<size_t> reward);
};
