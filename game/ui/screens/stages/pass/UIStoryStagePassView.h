#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/stages/pass/UIStoryStagePassModel.h"

struct UIStoryStagePassBannerSlotCell final : SlotCell<UIStoryStagePassModel::BannerCellInfo> {
    Ref<UIImage> ImageBanner;
    Ref<UIText> TextName;
    Ref<SceneObject> Select, Empty, RedDot;
    FIELDS(ImageBanner, TextName, Select, Empty, RedDot)
    void Show(UIStoryStagePassModel::BannerCellInfo& row) override;
};

struct UIStoryStagePassView final : UIViewOf<UIStoryStagePassModel::Showing> {
    Ref<ScrollList> ScrollViewBanner, ScrollView2;
    Ref<UIPageBar> ScrollViewBannerPage;
    Ref<UIText> TextDiscount, TextPassName, TextExplain, Item2BuyCost;
    Ref<UIImage> ImageTeacherPortrait;
    Ref<SceneObject> DiscountObject, Item2Lock;
    Ref<Button> Item2Buy;
    FIELDS_OF(UIView, ScrollViewBanner, ScrollView2, ScrollViewBannerPage, TextDiscount, TextPassName, TextExplain,
              Item2BuyCost, ImageTeacherPortrait, DiscountObject, Item2Lock, Item2Buy)

private:
    void Initialize(UIStoryStagePassModel::Showing& it) override;
    void ShowPass(const UIStoryStagePassModel::RewardMainInfo& pass);
};
