/*
 * Declares the portrait cell and the view around it. The cell draws one PortraitRow; the view
 * keeps the list and a separate display of the selected row.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/profile/UIChangeProfileModel.h"

struct UIChangeProfileSlotCell final : SlotCell<UIChangeProfileModel::PortraitRow> {
    Ref<UIImage> ImageBackground, ImagePortrait;
    /* The lock follows IsEnable and the frame follows IsSelect, so a cell can have both. */
    Ref<SceneObject> RectTLock, RectTSelect;
    Color ColorBackgroundNormal, ColorBackgroundDisable;
    FIELDS(ImageBackground, ImagePortrait, RectTLock, RectTSelect, ColorBackgroundNormal, ColorBackgroundDisable)
    void Show(UIChangeProfileModel::PortraitRow& row) override;
};

struct UIChangeProfileView final : UIViewOf<UIChangeProfileModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<UIImage> ImageChosen;
    Ref<UIText> TextChosen;
    FIELDS_OF(UIView, ScrollView, ImageChosen, TextChosen)

private:
    void Initialize(UIChangeProfileModel::Showing& it) override;
    /* Takes a pointer because there may be no selection; null is accepted. */
    void ShowChosen(const UIChangeProfileModel::PortraitRow* row);
};
