/*
 * Shows the packages as a scrolling list with an object for the empty case, and finds the cell of
 * a free package for tutorials.
 */
#pragma once

#include "game/data/ShopTables.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/tabs/UIShopPackageModel.h"

struct UIShopPackageView final : UIViewOf<UIShopPackageModel::Showing> {
    Ref<ScrollList> Scroll;
    Ref<SceneObject> EmptyObject;
    FIELDS_OF(UIView, Scroll, EmptyObject)

    void Initialize(UIShopPackageModel::Showing& it) override {
        ShowRows(it.PackageCellInfos, *Scroll, *EmptyObject, it.Life);
    }
    // The first free package; nothing when there is none.
    SceneObject* GetTutorialSlotCell() const {
        // The cast relies on this view being bound to UIShopPackageModel's Showing, as its base
        // class declares.
        auto& cards = static_cast<UIShopPackageModel::Showing*>(Showing())->PackageCellInfos;
        return Cell("Scroll", cards,
                    [](const auto& card) { return card.Data->CurrencyType == eCurrencyType::Free; });
    }
};
