/*
 * Draws the pass screen: the banners, the tracks and a description of the selected pass. The
 * tracks have their own binding, while name, explanation and portrait are set again whenever the
 * banner rows report a change.
 */
#include "game/ui/screens/stages/pass/UIStoryStagePassView.h"

#include "game/data/PassTables.h"

void UIStoryStagePassBannerSlotCell::Show(UIStoryStagePassModel::BannerCellInfo& row) {
    // A banner without Data keeps its place with an empty icon, no name and the Empty object.
    ImageBanner->ShowIcon("ShopPackageAtlas", row.Data ? row.Data->BannerImage : "");
    TextName->Object().SetActive(row.Data);
    if (row.Data) TextName->SetKey(row.Data->Name);
    Empty->SetActive(!row.Data);
    Select->SetActive(row.IsSelect);
    RedDot->SetActive(row.IsRedDot);
}

void UIStoryStagePassView::Initialize(UIStoryStagePassModel::Showing& it) {
    ShowRows(it.BannerCellInfos, *ScrollViewBanner, it.Life);
    ScrollViewBannerPage->Follow(*ScrollViewBanner, it.Life);
    Tracks->Setup(it.Tracks, it.Life);
    const auto describe = [this, &it](eRows) {
        const auto* chosen = it.BannerCellInfos.Selected();
        // Without passes nothing is selected, and the description is left alone.
        if (!chosen) return;
        constexpr float seconds = 0.3f;
        ScrollViewBanner->ScrollTo(int(it.BannerCellInfos.IndexOf(*chosen)), seconds, eEase::OutCubic,
                                   eEdge::Middle);
        // Data needs no check here, because the model refuses to select a banner without it.
        ShowPass(*chosen->Data);
    };
    it.BannerCellInfos.Subscribe(describe, it.Life);
}

void UIStoryStagePassView::ShowPass(const StoryStagePassData& pass) {
    TextPassName->SetKey(pass.Name);
    TextExplain->SetKey(pass.Explain);
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", pass.TeacherPortrait);
}
