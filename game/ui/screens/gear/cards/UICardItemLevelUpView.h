/*
 * Lays out the level-up popup on top of a base shared with other level-ups, and its result as a
 * view of its own.
 */
#pragma once

#include "game/ui/screens/gear/cards/UICardItemLevelUpModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

struct UICardItemLevelUpView final : UILevelUpViewBase {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<SceneObject> ContainerOptions;
    FIELDS_OF(UILevelUpViewBase, CardSlotCell, ContainerOptions)

private:
    /* Called with an offer; draws the part that is particular to cards. */
    void ShowSubject(const LevelUpOffer& offer) override;
};

struct UICardItemLevelUpResultView final : UIViewOf<UICardItemLevelUpResultModel::Showing> {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIText> TextLevelUp;
    Ref<SceneObject> ContainerOptions;
    FIELDS_OF(UIView, CardSlotCell, TextLevelUp, ContainerOptions)

private:
    void Initialize(UICardItemLevelUpResultModel::Showing& it) override;
};
