/*
 * Describes the cell of a single offer and the view around it, with a row of currencies above two
 * groups: gold for limits that don't reset, silver for those that do.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/shop/tabs/UIShopTreasureModel.h"

struct UIShopTreasureSlotCell final : SlotCell<UIShopTreasureModel::Offer> {
    Ref<UIImage> ImageItem;
    Ref<UIText> TextName, TextCount, TextRemainCount;
    /* RemainCountRoot shows whether the offer has a Remain at all, SoldOut whether it has come
       down to 0. */
    Ref<SceneObject> PortraitRim, RemainCountRoot, SoldOut;
    Ref<Button> ButtonBuy;
    /* Gets both the price and the amount the player holds. */
    Ref<UIReqItemSlotCell> ReqItemSlotCellBuy;
    FIELDS(ImageItem, PortraitRim, TextName, TextCount, TextRemainCount, RemainCountRoot, SoldOut, ButtonBuy,
           ReqItemSlotCellBuy)
    void Show(UIShopTreasureModel::Offer& offer) override;
};

struct UIShopTreasureView final : UIViewOf<UIShopTreasureModel::Showing> {
    Ref<SceneObject> ItemContainer, GoldRoot, SilverRoot;
    Ref<UICountdown> GoldExireTimeRoot, SilverExireTimeRoot;
    FIELDS_OF(UIView, ItemContainer, GoldRoot, SilverRoot, GoldExireTimeRoot, SilverExireTimeRoot)

private:
    void Initialize(UIShopTreasureModel::Showing& it) override;
};
