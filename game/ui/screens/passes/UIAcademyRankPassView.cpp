/*
 * Draws the banners and describes the chosen pass. The tracks draw themselves from it.Tracks,
 * while the texts and the header item follow the banner rows through one subscription.
 */
#include "game/ui/screens/passes/UIAcademyRankPassView.h"

#include "game/data/PassTables.h"
#include "game/data/TextTable.h"

void UIAcademyRankPassBannerSlotCell::Show(UIAcademyRankPassModel::BannerCellInfo& banner) {
    // An empty banner is tested first, as it has no pass to be active or normal for.
    State->Setup(!banner.Data      ? eUIStateType::Disable
                 : banner.IsSelect ? eUIStateType::Active
                                   : eUIStateType::Normal);
    for (const Ref<UIText>& name : TextNames) name->Set(banner.Data ? TextTable::Get(banner.Data->Name) : "");
    Complete->SetActive(banner.IsComplete);
    RedDot->SetActive(banner.IsRedDot);
}

void UIAcademyRankPassView::Initialize(UIAcademyRankPassModel::Showing& it) {
    ShowRows(it.BannerCellInfos, *ScrollViewBanner, it.Life);
    ScrollViewBannerPage->Follow(*ScrollViewBanner, it.Life);
    Tracks->Setup(it.Tracks, it.Life);
    const auto describe = [this, &it](eRows) {
        // Data is read unchecked below, so a filler must not become the selection;
        // OnClickBannerSlotCell turns taps on fillers away.
        const auto* chosen = it.BannerCellInfos.Selected();
        if (!chosen) return;
        ScrollViewBanner->Selected = int(it.BannerCellInfos.IndexOf(*chosen));
        TextName->SetKey(chosen->Data->Name);
        TextExplain->SetKey(chosen->Data->Explain);
        HeaderItemSlotCell->Setup(chosen->Data->ExplainInfo);
    };
    it.BannerCellInfos.Subscribe(describe, it.Life);
}
