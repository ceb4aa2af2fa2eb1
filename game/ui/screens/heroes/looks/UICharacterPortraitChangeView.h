/*
 * Declares the portrait view and the cell for one portrait. The cell draws its own row, while the
 * view shows the selected one and keeps the button in step with it.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeModel.h"

struct UICharacterPortraitChangeSlotCell final : SlotCell<UICharacterPortraitChangeModel::CellInfo> {
    Ref<UIImage> ImagePortraitBack, ImagePortrait;
    /* Show picks one of the two by IsActive, for the back alone; the portrait itself turns grey
       instead. */
    Color ColorPortraitBackNormal, ColorPortraitBackDisable;
    Ref<SceneObject> LockObject, SelectObject;
    FIELDS(ImagePortraitBack, ImagePortrait, ColorPortraitBackNormal, ColorPortraitBackDisable, LockObject,
           SelectObject)

    void Show(UICharacterPortraitChangeModel::CellInfo& row) override;
};

struct UICharacterPortraitChangeView final : UIViewOf<UICharacterPortraitChangeModel::Showing> {
    Ref<SceneObject> SlotCells;
    Ref<UIImage> ImageChosen;
    Ref<UIText> TextChosen;
    Ref<Button> ButtonChange;
    FIELDS_OF(UIView, SlotCells, ImageChosen, TextChosen, ButtonChange)

private:
    void Initialize(UICharacterPortraitChangeModel::Showing& it) override;
    /* Null stands for no selection: the button goes off, and the last picture and name stay. */
    void ShowChosen(const UICharacterPortraitChangeModel::CellInfo* row);
};
