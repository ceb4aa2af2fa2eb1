/*
 * Ties the two popups and the cell of the card list to the showings of their models. Each view
 * sets up its parts in Initialize; after that the rows and the count drive them.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/items/UIRandomCardSelectModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"
#include "game/ui/screens/gear/shared/UICountPicker.h"

struct UIRandomCardSelectSlotCell final : SlotCell<UIRandomCardSelectModel::CellInfo> {
    Ref<UICardSlotCell> CardSlotCell;
    /* Both are set on each Show, so nothing is left over from a row shown before. */
    Ref<SceneObject> Select, NotHave;
    FIELDS(CardSlotCell, Select, NotHave)
    void Show(UIRandomCardSelectModel::CellInfo& row) override;
};

struct UIRandomCardSelectView final : UIViewOf<UIRandomCardSelectModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<SceneObject> EmptySlotCell;
    Ref<UIText> TextName;
    Ref<UICountPicker> CountPicker;
    Ref<Button> ButtonConfirm, ButtonPreview;
    FIELDS_OF(UIView, ScrollView, EmptySlotCell, TextName, CountPicker, ButtonConfirm, ButtonPreview)

private:
    void Initialize(UIRandomCardSelectModel::Showing& it) override;
    /* Null means that no card is chosen: the name reads "-" and both buttons are off. */
    void ShowChoice(const UIRandomCardSelectModel::CellInfo* chosen);
};

struct UIRandomCardSelectFilterView final : UIViewOf<UIRandomCardSelectFilterModel::Showing> {
    /* One for each group of choices in the showing: CardType, Get and FullGrade. */
    Ref<SceneObject> CardTypes, Gets, FullGrades;
    FIELDS_OF(UIView, CardTypes, Gets, FullGrades)

private:
    void Initialize(UIRandomCardSelectFilterModel::Showing& it) override;
};
