/*
 * Shows the options for sorting as rows in a container, one cell for each, with separate parts for
 * the normal and the active look and an arrow in one of two colours. The rows are tied to the life
 * of the opening.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/SlotCell.h"
#include "game/ui/framework/UISortOptionModel.h"
#include "game/ui/framework/UIView.h"

struct UISortOptionSlotCell final : SlotCell<SortOption> {
    Ref<SceneObject> RectTNormal, RectTActive;
    Ref<UIText> TextNormal, TextActive;
    Ref<UIImage> ImageArrow;
    Color ColorArrowUp, ColorArrowDown;  // of the selected row; of the others
    FIELDS(RectTNormal, RectTActive, TextNormal, TextActive, ImageArrow, ColorArrowUp, ColorArrowDown)
    void Show(SortOption& row) override;
};

struct UISortOptionView final : UIViewOf<UISortOptionModel::Showing> {
    Ref<SceneObject> RectTContainer;
    FIELDS_OF(UIView, RectTContainer)

private:
    void Initialize(UISortOptionModel::Showing& it) override { ShowRows(it.Options, *RectTContainer, it.Life); }
};
