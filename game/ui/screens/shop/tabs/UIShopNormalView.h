/*
 * Lays out the normal and ad tabs in three levels: the view gives each shelf of the model to a
 * shelf cell, and that cell has its rows shown by item cells.
 */
#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/tabs/UIShopNormalModel.h"

struct UIShopNormalItemSlotCell final : SlotCell<UIShopNormalModel::Goods> {
    Ref<UIImage> ImageItem;
    Ref<UIText> TextName, TextCount, TextButton, TextButtonAd;
    // One of the two is active at a time, chosen by the row's currency, and each has a text of its
    // own.
    Ref<Button> ButtonNormal, ButtonAd;
    Ref<SceneObject> ImageMultiple, RectTBest, RectTSoldOut;
    FIELDS(ImageItem, TextName, TextCount, TextButton, TextButtonAd, ButtonNormal, ButtonAd, ImageMultiple,
           RectTBest, RectTSoldOut)
    void Show(UIShopNormalModel::Goods& goods) override;
};

// A shelf. It is hidden while it is empty.
struct UIShopItemRowListSlotCell final : Component, Beside<Group> {
    // Set only while the shelf has rows; a hidden shelf keeps its last text.
    Ref<UIText> TextRowListName;
    Ref<SceneObject> ItemSlotCellContainer;
    FIELDS(TextRowListName, ItemSlotCellContainer)
    void Setup(UIShopNormalModel::Shelf& shelf, float showDelay, Scope& scope);
};

struct UIShopNormalView final : UIViewOf<UIShopNormalModel::Showing> {
    Ref<ScrollView> Scroll;
    // StudentRoot takes the card's rows, Container the cells of the three shelves.
    Ref<SceneObject> StudentRoot, Container;
    FIELDS_OF(UIView, Scroll, StudentRoot, Container)

private:
    void Initialize(UIShopNormalModel::Showing& it) override;
};
