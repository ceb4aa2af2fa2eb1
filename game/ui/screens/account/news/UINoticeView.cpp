/*
 * Draws the board and the opened notice. Both use UINoticeBanner for the picture, and a
 * subscription to SelectInfo switches between them.
 */
#include "game/ui/screens/account/news/UINoticeView.h"

#include "game/data/NoticeTable.h"

void UINoticeBanner::Setup(const NoticeData& notice) {
    ImageBanner->ShowIcon("NoticeAtlas", notice.SpriteName);
    // A notice without a caption key hides the text object, so a reused banner doesn't show the
    // caption of the one before.
    TextExplainBanner->Object().SetActive(!notice.ExplainBanner.empty());
    TextExplainBanner->SetKey(notice.ExplainBanner);
}

void UINoticeSlotCell::Show(UINoticeModel::NoticeRow& row) {
    Banner->Setup(*row.Data);
    RedDot->SetActive(row.IsRedDot);
}

void UINoticeView::Initialize(UINoticeModel::Showing& it) {
    ButtonDiscord->SetActive(it.IsVisibleButtonDiscord);
    ButtonNaverLounge->SetActive(it.IsVisibleButtonNaverLounge);
    ShowRows(it.CellInfos, *Container, *EmptyObject, it.Life, Appearing());
    it.SelectInfo.Subscribe([this](const NoticeData* notice) { ShowNotice(notice); }, it.Life);
}

void UINoticeView::ShowNotice(const NoticeData* notice) {
    // Exactly one of the two is active. With null the old texts stay in the hidden sub view until
    // the next notice overwrites them.
    Panel->SetActive(notice == nullptr);
    SubViewRoot->SetActive(notice != nullptr);
    if (!notice) return;
    SubViewBanner->Setup(*notice);
    TextSubViewTitle->SetKey(notice->Title);
    TextExplain->SetKey(notice->Explain);
    // The page serves every notice in turn, so it is set back each time; otherwise it would stay
    // where the last one was scrolled to.
    Page->SetPosition({0, 1});
}
