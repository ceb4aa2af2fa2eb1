/*
 * Declares the cells and the view of the rolling offers screen, with the scene objects that they
 * fill. One kind of cell draws a place in the banner strip, the other a step of the selected
 * offer; each gets its whole look from its row in Show. The view holds both lists, and its private
 * methods all start from Initialize.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/shop/offers/UIRollingOfferModel.h"

struct UIRollingOfferBannerSlotCell final : SlotCell<UIRollingOfferModel::Banner> {
    Ref<UIImage> ImageBanner;
    Ref<SceneObject> Select, Empty, RedDot;
    // Names every Ref declared above; keep the two in step.
    FIELDS(ImageBanner, Select, Empty, RedDot)
    void Show(UIRollingOfferModel::Banner& banner) override;
};

struct UIRollingOfferItemSlotCell final : SlotCell<UIRollingOfferModel::Step> {
    Ref<SceneObject> Body, Bg1, Bg1_1, Bg2;  // the grounds of what is free, paid and taken
    // Current marks whichever step can be taken now, RedDot only when that step costs no money.
    Ref<SceneObject> Current, ButtonBuyRoot, ButtonAdBuyRoot, SoldOutRoot, EfficiencyRoot, LockRoot, RedDot;
    Ref<SceneObject> ContainerSub, ContainerArrow;
    Ref<UIText> TextBuyName, TextEfficiency;
    FIELDS(Body, Bg1, Bg1_1, Bg2, Current, ButtonBuyRoot, ButtonAdBuyRoot, SoldOutRoot, EfficiencyRoot, LockRoot,
           RedDot, ContainerSub, ContainerArrow, TextBuyName, TextEfficiency)
    void Show(UIRollingOfferModel::Step& step) override;
    // Grows from nothing, after those above it.
    void PlayShow();
};

struct UIRollingOfferView final : UIViewOf<UIRollingOfferModel::Showing> {
    Ref<ScrollList> ScrollViewBanner, ScrollViewItem;
    Ref<UIPageBar> ScrollViewBannerPage;
    Ref<SceneObject> Panel, Unlimited, EmptyObject, ShowRoot;
    Ref<UIImage> ImageCurrentBanner, ImageShowBanner;
    Ref<UIText> TextName, TextShowName;
    Ref<UICountdown> ExpireTimeRoot;
    FIELDS_OF(UIView, ScrollViewBanner, ScrollViewItem, ScrollViewBannerPage, Panel, Unlimited, EmptyObject,
              ShowRoot, ImageCurrentBanner, ImageShowBanner, TextName, TextShowName, ExpireTimeRoot)

private:
    void Initialize(UIRollingOfferModel::Showing& it) override;
    Task<> OpenAsync(UIRollingOfferModel::Showing& it);
    // Reads ShowInfo unchecked, so it may be called only when there is a new offer.
    Task<> PresentAsync(UIRollingOfferModel::Showing& it);
    // Hides Panel when no banner is selected.
    void ShowCurrent(Rows<UIRollingOfferModel::Banner>& banners);

    // The offer that ShowCurrent drew last, not owned and compared by address, to tell a new
    // selection from a refresh.
    const RollingOfferData* _current = nullptr;
};
