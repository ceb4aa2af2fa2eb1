/*
 * Declares the views and cells of the card album. The main view shows the tabs, the section view a
 * scrolling list of rows, and each row's cell holds a nested list of card cells. Data flows one
 * way, from the model's showing into the cells.
 */
#pragma once

#include "engine/ui/ScrollView.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/collections/book/UICharacterBookModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

struct UICharacterBookCardSlotCell final : SlotCell<UICharacterBookModel::CardCellInfo> {
    Ref<UICardSlotCell> CardSlotCell;
    FIELDS(CardSlotCell)
    void Show(UICharacterBookModel::CardCellInfo& card) override;
};

class UICharacterBookSlotCell final : public SlotCell<UICharacterBookModel::CellInfo> {
public:
    Ref<UIText> TextName, TextExplain;
    Ref<UIRewardSlotCell> Reward;
    Ref<UIState> CellUIState;
    Ref<SceneObject> RectTCardContainer;
    FIELDS(TextName, TextExplain, Reward, CellUIState, RectTCardContainer)

private:
    void Show(UICharacterBookModel::CellInfo& row) override;

    /* The cell's own copy of the row's cards. It is a member because the list and its tap handler
       are still used after Show has returned. */
    Rows<UICharacterBookModel::CardCellInfo> _cards;
};

struct UICharacterBookView final : UIViewOf<UICharacterBookModel::Showing> {
    Ref<ScrollView> Scrolling;
    Ref<SceneObject> Content;
    FIELDS_OF(UIView, Scrolling, Content)
    void Initialize(UICharacterBookModel::Showing& it) override;
};

struct UICharacterBookMainView final : UIViewOf<UICharacterBookMainModel::Showing> {
    Ref<SceneObject> TabSlotCells;
    FIELDS_OF(UIView, TabSlotCells)
    void Initialize(UICharacterBookMainModel::Showing& it) override {
        /* The buttons belong to the showing, so the list is bound to its life. */
        ShowRows(it.Tabs.Buttons, *TabSlotCells, it.Life);
    }
};
