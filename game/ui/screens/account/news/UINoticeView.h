/*
 * Declares the widgets of the notice screen. The board and the single notice live side by side in
 * one view, and ShowNotice turns one on and the other off, so no second screen is opened.
 */
#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/news/UINoticeModel.h"

// A notice's picture with its caption, on the board and above the text.
struct UINoticeBanner final : Component {
    Ref<UIImage> ImageBanner;
    Ref<UIText> TextExplainBanner;
    FIELDS(ImageBanner, TextExplainBanner)
    void Setup(const NoticeData& notice);
};

// Shows the banner with a dot for unread; the dot is taken from the row and not asked for again.
struct UINoticeSlotCell final : SlotCell<UINoticeModel::NoticeRow> {
    Ref<UINoticeBanner> Banner;
    Ref<SceneObject> RedDot;
    FIELDS(Banner, RedDot)
    void Show(UINoticeModel::NoticeRow& row) override;
};

struct UINoticeView final : UIViewOf<UINoticeModel::Showing> {
    // Panel is the board and SubViewRoot the opened notice. Container and EmptyObject are handed
    // to ShowRows for the list.
    Ref<SceneObject> Panel, Container, EmptyObject, SubViewRoot, ButtonDiscord, ButtonNaverLounge;
    Ref<UINoticeBanner> SubViewBanner;
    Ref<UIText> TextSubViewTitle, TextExplain;
    Ref<ScrollView> Page;
    FIELDS_OF(UIView, Panel, Container, EmptyObject, SubViewRoot, ButtonDiscord, ButtonNaverLounge, SubViewBanner,
              TextSubViewTitle, TextExplain, Page)

private:
    void Initialize(UINoticeModel::Showing& it) override;
    // Called for each change of SelectInfo; null brings back the board.
    void ShowNotice(const NoticeData* notice);
};
