/*
 * Shows the offered packages as pages with a page bar, or the student card when there are no
 * pages.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/shop/packages/UIShopPackagePopUpModel.h"

struct UIShopPackagePopUpView final : UIViewOf<UIShopPackagePopUpModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<UIPageBar> PageBar;
    Ref<SceneObject> StudentRoot;
    FIELDS_OF(UIView, ScrollView, PageBar, StudentRoot)

    void Initialize(UIShopPackagePopUpModel::Showing& it) override {
        ShowRows(it.MainCellInfos, *ScrollView, it.Life, {.Step = 0});
        ShowRows(it.StudentCard, *StudentRoot, it.Life);
        PageBar->Follow(*ScrollView, it.Life);
        /* Watching the pages alone is enough, because the model fills StudentCard only when they
           are empty. */
        it.MainCellInfos.Subscribe([this, &it](eRows) { ShowPages(!it.MainCellInfos.empty()); }, it.Life);
    }

private:
    /* Exactly one of the two layouts is on: the list with its bar, or the student card. */
    void ShowPages(bool hasPages) {
        ScrollView->Object().SetActive(hasPages);
        PageBar->Object().SetActive(hasPages);
        StudentRoot->SetActive(!hasPages);
    }
};
