/*
 * Declares the cell for one title and the view around the list. Both work on the model's Showing:
 * the view subscribes to its Titles, and each cell gets a TitleRow through Show.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/popups/UIChangeTitleModel.h"

struct UIChangeTitleSlotCell final : SlotCell<UIChangeTitleModel::TitleRow> {
    Ref<UIText> TextName, TextExplain, TextEffectName, TextEffectValue;
    // Equiped follows the row's selection, so it moves with a tap before the server knows of the
    // choice.
    Ref<SceneObject> Equiped, Lock;
    Ref<Group> State;  // pale while the player lacks it
    FIELDS(TextName, TextExplain, TextEffectName, TextEffectValue, Equiped, Lock, State)
    void Show(UIChangeTitleModel::TitleRow& row) override;
};

struct UIChangeTitleView final : UIViewOf<UIChangeTitleModel::Showing> {
    Ref<SceneObject> Container;
    Ref<UIImage> ImageHero;
    Ref<UIText> TextChosen;
    Ref<Button> ButtonConfirm;
    FIELDS_OF(UIView, Container, ImageHero, TextChosen, ButtonConfirm)

private:
    void Initialize(UIChangeTitleModel::Showing& it) override;
    // Reads the selection afresh on each call, so it needs no state of its own.
    void ShowOnPlate(UIChangeTitleModel::Showing& it);
};
