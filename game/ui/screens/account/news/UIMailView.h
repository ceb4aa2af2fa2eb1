/*
 * Declares the widgets for the list of mails and for the single mail. Each view takes the Showing
 * of its model, and each cell type takes one row of that model's list, so a change to a row type
 * there reaches the cells here.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/account/news/UIMailModel.h"

// One mail in the list. It has room for a single gift, so the rest appear only as a number.
struct UIMailSlotCell final : SlotCell<Letter> {
    Ref<UIText> TextMessage, TextMore;
    Ref<UICountdown> Expire;
    Ref<UIItemSlotCell> ItemSlotCell;  // the first gift
    Ref<SceneObject> More;             // counts the others
    FIELDS(TextMessage, TextMore, Expire, ItemSlotCell, More)
    void Show(Letter& mail) override;
};

// EmptyObject goes with the list through ShowRows, while Postman and ButtonGetAll follow the
// view's own subscription to the rows.
struct UIMailView final : UIViewOf<UIMailModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<SceneObject> EmptyObject, Postman;
    Ref<Button> ButtonGetAll;
    FIELDS_OF(UIView, ScrollView, EmptyObject, Postman, ButtonGetAll)

private:
    void Initialize(UIMailModel::Showing& it) override;
};

// The row is a shared pointer that is dereferenced unchecked, so a gift must not be null.
struct UIMailInnerSlotCell final : SlotCell<UIMailInnerModel::GiftRow> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(UIMailInnerModel::GiftRow& gift) override { ItemSlotCell->Setup(*gift); }
};

// LayoutGroup holds the gifts and is hidden for a mail that brings none.
struct UIMailInnerView final : UIViewOf<UIMailInnerModel::Showing> {
    Ref<UIText> TextMessage;
    Ref<UICountdown> Expire;
    Ref<SceneObject> LayoutGroup;
    FIELDS_OF(UIView, TextMessage, Expire, LayoutGroup)

private:
    void Initialize(UIMailInnerModel::Showing& it) override;
};
