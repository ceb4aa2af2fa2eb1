/*
 * Shows the gifts of the first purchase, read from the common table, and one of two buttons.
 * IsGetable switches them in opposite directions, so the claim button and the shop button are not
 * left active together.
 */
#pragma once

#include "game/data/CommonTable.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/offers/UIIAPFirstBonusModel.h"
#include "game/ui/screens/shop/packages/PackageCells.h"

struct UIIAPFirstBonusView final : UIViewOf<UIIAPFirstBonusModel::Showing> {
    Ref<SceneObject> Container, ButtonGet, ButtonGotoShop;
    FIELDS_OF(UIView, Container, ButtonGet, ButtonGotoShop)

    void Initialize(UIIAPFirstBonusModel::Showing& it) override {
        ShowPackageItems(CommonTable::Data().IAPFirstBonusItemInfos, *Container);
        it.IsGetable.Subscribe(
            [this](bool isGetable) {
                ButtonGet->SetActive(isGetable);
                ButtonGotoShop->SetActive(!isGetable);
            },
            it.Life);
    }
};
