/*
 * Declares the pass screen's view and its banner cell. The view scrolls the selected banner to the
 * middle and describes its pass, and leaves the rewards to the pass panel.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/stages/pass/UIStoryStagePassModel.h"

struct UIStoryStagePassBannerSlotCell final : SlotCell<UIStoryStagePassModel::BannerCellInfo> {
    Ref<UIImage> ImageBanner;
    Ref<UIText> TextName;
    /* Empty is on exactly when the row has no Data; the other two follow the row's flags. */
    Ref<SceneObject> Select, Empty, RedDot;
    FIELDS(ImageBanner, TextName, Select, Empty, RedDot)
    void Show(UIStoryStagePassModel::BannerCellInfo& row) override;
};

struct UIStoryStagePassView final : UIViewOf<UIStoryStagePassModel::Showing> {
    Ref<ScrollList> ScrollViewBanner;
    /* Follows the banner list for as long as the Showing lives. */
    Ref<UIPageBar> ScrollViewBannerPage;
    Ref<UIText> TextPassName, TextExplain;
    Ref<UIImage> ImageTeacherPortrait;
    /* Bound to the Showing's own Tracks, so ShowPass does not touch it. */
    Ref<UIPassPanel> Tracks;
    FIELDS_OF(UIView, ScrollViewBanner, ScrollViewBannerPage, TextPassName, TextExplain, ImageTeacherPortrait,
              Tracks)

private:
    void Initialize(UIStoryStagePassModel::Showing& it) override;
    void ShowPass(const StoryStagePassData& pass);
};
