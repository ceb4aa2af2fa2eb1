/*
 * Declares the view of the missions screen and the cells for its two kinds of rows, missions and
 * track nodes. The view holds references to widgets and reads what to show from the model's
 * Showing, so the only state of its own is the scope of the bar's animation.
 */
#pragma once

#include "engine/scene/Beside.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/academy/achievements/UIAchievementMainModel.h"

// A mission of the day or the week.
struct UIAchievementSlotCell final : SlotCell<MissionRow> {
    Ref<UIState> State;
    Ref<UIText> TextDesc, TextPoint, TextProgress;
    Ref<SceneObject> ButtonGoto;
    FIELDS(State, TextDesc, TextPoint, TextProgress, ButtonGoto)
    void Show(MissionRow& row) override;
};

// A node of the track.
struct UIAchievementRewardSlotCell final : SlotCell<UIAchievementMainModel::RewardCellInfo>, Beside<UIRect> {
    // Show turns on the one that matches the node's claim and turns the other two off.
    Ref<SceneObject> RectTNormal, RectTGetable, RectTGeted;
    Ref<UIText> TextScore;
    FIELDS(RectTNormal, RectTGetable, RectTGeted, TextScore)
    void Show(UIAchievementMainModel::RewardCellInfo& row) override;
};

struct UIAchievementMainView final : UIViewOf<UIAchievementMainModel::Showing> {
    Ref<SceneObject> TabSlotCells, NormalRoot, AccumulateRoot, RewardSlotCells, PopupItemSlotCells;
    Ref<UIImage> ImagePoint, ImageProgressFront;
    Ref<UIRect> RectTPopupItemContainer;  // beside the nodes
    // The first lists the missions of the day or week, the second the accumulated ones.
    Ref<ScrollList> AchievementContainer, ScrollView;
    Ref<Button> ButtonGetAll;
    FIELDS_OF(UIView, TabSlotCells, NormalRoot, AccumulateRoot, RewardSlotCells, PopupItemSlotCells, ImagePoint,
              ImageProgressFront, RectTPopupItemContainer, AchievementContainer, ScrollView, ButtonGetAll)

private:
    void Initialize(UIAchievementMainModel::Showing& it) override;
    void ShowTrack(UIAchievementMainModel::Showing& it);
    void ShowPreview(const UIAchievementMainModel::RewardCellInfo& node);

    // Kept as a member so that each new share renews the same slot for its tween.
    ScopeSlot _fills;
};
