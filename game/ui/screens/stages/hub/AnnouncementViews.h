/*
 * Declares the views of the three announcement popups and the cell for one reward. Each view is
 * bound to the Showing type of its model and overrides Initialize to copy that opening into its
 * texts, images and rows. Every Ref is named again in the FIELDS list of its struct, so a new one
 * has to be added in both places.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/stages/hub/Announcements.h"

/* Wraps a plain item cell. The pointer is dereferenced without a check, so each row must hold a
   reward. */
struct UIAnnouncedRewardSlotCell final : SlotCell<std::shared_ptr<IRewardInfo>> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(std::shared_ptr<IRewardInfo>& reward) override { ItemSlotCell->Setup(*reward); }
};

struct UIStoryStageOpenView final : UIViewOf<UIStoryStageOpenModel::Showing> {
    Ref<UIText> TextName, TextLevel, TextStageName;
    Ref<SceneObject> Rewards;
    FIELDS_OF(UIView, TextName, TextLevel, TextStageName, Rewards)

private:
    void Initialize(UIStoryStageOpenModel::Showing& it) override;
};

struct UIOlympiadOpenView final : UIViewOf<UIOlympiadOpenModel::Showing> {
    Ref<UIText> TextBossName;
    Ref<UIImage> ImageBossPortrait;
    Ref<SceneObject> Rewards;
    FIELDS_OF(UIView, TextBossName, ImageBossPortrait, Rewards)

private:
    void Initialize(UIOlympiadOpenModel::Showing& it) override;
};

struct UIAbilityTestOpenView final : UIViewOf<UIAbilityTestOpenModel::Showing> {
    Ref<UIText> TextName, TextExplain, TextNextName, TextNextExplain;
    Ref<UIImage> ImageGrade, ImageNextIcon;
    Ref<SceneObject> Rewards, NotPlaying, Cheering;
    FIELDS_OF(UIView, TextName, TextExplain, TextNextName, TextNextExplain, ImageGrade, ImageNextIcon, Rewards,
              NotPlaying, Cheering)

private:
    void Initialize(UIAbilityTestOpenModel::Showing& it) override;
};
