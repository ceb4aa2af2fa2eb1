/*
 * Declares the sort popup's view and its row cell. The view hands the options to ShowRows, and a
 * cell draws its option by IsSelect and IsUp.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/stack/UIView.h"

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
    // Taps are handled by the WhenTapped that the Showing has set on Options, so the view adds no
    // handler.
    void Initialize(UISortOptionModel::Showing& it) override { ShowRows(it.Options, *RectTContainer, it.Life); }
};
