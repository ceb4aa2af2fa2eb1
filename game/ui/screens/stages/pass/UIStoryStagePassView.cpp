#include "game/ui/screens/stages/pass/UIStoryStagePassView.h"

#include "game/data/StageTables.h"

void UIStoryStagePassBannerSlotCell::Show(UIStoryStagePassModel::BannerCellInfo& row) {
    ImageBanner->ShowIcon("ShopPackageAtlas", row.Data ? row.Data->BannerImage : "");
    TextName->Object().SetActive(row.Data);
    if (row.Data) TextName->SetKey(row.Data->Name);
    Empty->SetActive(!row.Data);
    Select->SetActive(row.IsSelect);
    RedDot->SetActive(row.IsRedDot);
}

void UIStoryStagePassView::Initialize(UIStoryStagePassModel::Showing& it) {
    ShowRows(it.BannerCellInfos, *ScrollViewBanner, it.Life);
    ShowRows(it.RewardCellInfos, *ScrollView2, it.Life);
    ScrollViewBannerPage->Follow(*ScrollViewBanner, it.Life);
    it.RewardMainInfos.Subscribe(
        [this, &it](const UIStoryStagePassModel::RewardMainInfo& pass) {
            constexpr float seconds = 0.3f;
            const auto banner = int(it.BannerCellInfos.Selected() - &it.BannerCellInfos[0]);
            ScrollViewBanner->ScrollTo(banner, seconds, eEase::OutCubic, eEdge::Middle);
            ShowPass(pass);
        },
        it.Life);
}

void UIStoryStagePassView::ShowPass(const UIStoryStagePassModel::RewardMainInfo& pass) {
    TextPassName->SetKey(pass.Data->Name);
    TextExplain->SetKey(pass.Data->Explain);
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", pass.Data->TeacherPortrait);
    DiscountObject->SetActive(!pass.TextEfficiency.empty());
    TextDiscount->Set(pass.TextEfficiency);
    Item2Lock->SetActive(pass.IsPass2Lock);
    Item2Buy->Object().SetActive(pass.IsPass2Lock);
    Item2Buy->Off = !pass.Pass2Cost;
    Item2BuyCost->Set(pass.Pass2Cost.value_or("-"));
}
