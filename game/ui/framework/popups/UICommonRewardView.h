/*
 * Declares the reward popup's view and the cell for a single reward. The view fills its container
 * with cells, and each cell times its own appearance from its row.
 */
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/UIView.h"

struct UICommonRewardSlotCell final : SlotCell<UICommonRewardModel::RewardRow> {
    Ref<Group> Root;  // keeps its place while nothing has come yet
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIImage> ImageAdditive;
    Ref<ParticlePlayer> Fx;
    Ref<SceneObject> RectTEventRoot;  // marks the material of an event
    // How hard Burst shakes the cell's scale.
    float Strength = 1;
    FIELDS(Root, ItemSlotCell, ImageAdditive, Fx, Optional(RectTEventRoot), Strength)
    void Show(UICommonRewardModel::RewardRow& row) override;

private:
    // Takes the reward by value, so the wait doesn't depend on the row still being there.
    Task<> AppearAsync(std::shared_ptr<IRewardInfo> reward, double after, Scope& scope);
    void Burst(const IRewardInfo& reward, Scope& scope);
};

struct UICommonRewardView final : UIViewOf<UICommonRewardModel::Showing> {
    Ref<SceneObject> Normal, Quest, Container, Hint;
    FIELDS_OF(UIView, Normal, Quest, Container, Hint)

private:
    void Initialize(UICommonRewardModel::Showing& it) override;
};
