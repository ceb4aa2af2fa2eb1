/*
 * Declares the banner cell and the screen's view. The cell draws one BannerCellInfo, and the view
 * ties the list, the page bar and the reward panel to the model's Showing.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/passes/UIAcademyRankPassModel.h"

struct UIAcademyRankPassBannerSlotCell final : SlotCell<UIAcademyRankPassModel::BannerCellInfo> {
    Ref<UIState> State;
    /* Several labels that all carry the same pass name. */
    std::vector<Ref<UIText>> TextNames;
    Ref<SceneObject> Complete, RedDot;
    FIELDS(State, TextNames, Complete, RedDot)
    void Show(UIAcademyRankPassModel::BannerCellInfo& banner) override;
};

struct UIAcademyRankPassView final : UIViewOf<UIAcademyRankPassModel::Showing> {
    Ref<ScrollList> ScrollViewBanner;
    Ref<UIPageBar> ScrollViewBannerPage;
    Ref<UIText> TextName, TextExplain;
    Ref<UIItemSlotCell> HeaderItemSlotCell;
    /* Shows both tracks; the hero's pass screen uses the same panel type. */
    Ref<UIPassPanel> Tracks;
    FIELDS_OF(UIView, ScrollViewBanner, ScrollViewBannerPage, TextName, TextExplain, HeaderItemSlotCell, Tracks)
    void Initialize(UIAcademyRankPassModel::Showing& it) override;
};
