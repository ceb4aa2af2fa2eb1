#include "game/ui/screens/stages/pass/UIStoryStagePassModel.h"

#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"

namespace {

constexpr size_t FewestBanners = 3;

const ShopData* ProductOf(const StoryStagePassData& pass) {
    return Service<ShopTable>().FindByShopIndex(pass.ShopIndex);
}

bool HasReward(const PassRow& row) { return row.Claim1 == eClaim::Getable || row.Claim2 == eClaim::Getable; }

}  // namespace

// It opens on the first pass that has a lesson left, or else on the last.
void UIStoryStagePassModel::WhenOpenView(Showing& it) {
    std::vector<BannerCellInfo> banners;
    std::optional<size_t> first;
    for (const StoryStagePassData& pass : Service<StoryStagePassTable>()) {
        if (!first && !std::ranges::all_of(RewardsOf(pass), &PassRow::IsReached)) first = banners.size();
        banners.push_back({&pass});
    }
    if (!first && !banners.empty()) first = banners.size() - 1;
    banners.resize(std::max(banners.size(), FewestBanners));
    it.BannerCellInfos.Set(std::move(banners), first);

    it.BannerCellInfos.WhenTapped = [this, &it](const BannerCellInfo& banner) { Select(it, banner); };
    it.RewardCellInfos.WhenPressed = [this, &it](const PassRow& row, std::string_view button) {
        if (row.PressClaims(button)) it.Life.Start(ClaimAllAsync(it));
    };
    if (first) Select(it, it.BannerCellInfos[*first]);
}

std::vector<PassRow> UIStoryStagePassModel::RewardsOf(const StoryStagePassData& pass) const {
    const auto ifAny = [](const ItemInfo& item) { return item.Data ? &item : nullptr; };
    std::vector<PassRow> rows;
    for (const auto& step : pass.Rewards)
        rows.push_back({Format("{0}", step.StageIndex), ifAny(step.ItemInfo1), ifAny(step.ItemInfo2),
                        _player.IsClearStage(step.StageIndex), step.ActorPortrait});
    SetClaims(rows, _player.GetStoryStagePassInfo(pass.Index));
    return rows;
}

// A pass offers itself when it is looked at for the first time.
void UIStoryStagePassModel::Select(Showing& it, const BannerCellInfo& banner) {
    if (!banner.Data || !it.BannerCellInfos.Select(banner)) return;
    const StoryStagePassData& pass = *banner.Data;
    Refresh(it);
    it.RewardCellInfos.Set(RewardsOf(pass), PassTrack::Free(_player.GetStoryStagePassInfo(pass.Index)).Focus());

    const LocalSetting visited{eLocalSettingType::StoryStagePassVisit, pass.Index};
    if (!it.RewardMainInfos->IsPass2Lock || _settings.GetValue(visited, false)) return;
    _settings.Save(visited, true);
    OfferPass(it);
}

void UIStoryStagePassModel::Refresh(Showing& it) {
    for (BannerCellInfo& banner : it.BannerCellInfos)
        banner.IsRedDot = banner.Data && std::ranges::any_of(RewardsOf(*banner.Data), HasReward);
    it.BannerCellInfos.Refresh();

    const StoryStagePassData& pass = *it.BannerCellInfos.Selected()->Data;
    it.RewardMainInfos =
        RewardMainInfo{&pass, _purchases.ValueText(ProductOf(pass)), _purchases.PriceText(ProductOf(pass)),
                       !_player.GetStoryStagePassInfo(pass.Index).IsOpen2()};
    it.RewardCellInfos.Replace(RewardsOf(pass));
}

Task<> UIStoryStagePassModel::ClaimAllAsync(Showing& it) {
    co_await ClaimAsync(
        it, [&] { Refresh(it); }, _server.Send_CS_StoryStagePassGetAllReward, it.RewardMainInfos->Data->Index);
}

void UIStoryStagePassModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_BuyPass) OfferPass(it);
}

void UIStoryStagePassModel::OfferPass(Showing& it) {
    const RewardMainInfo& shown = it.RewardMainInfos;
    if (!shown.Pass2Cost) return;
    std::vector<ItemInfo> paid;
    for (const auto& step : shown.Data->Rewards) paid.push_back(step.ItemInfo2);
    _ui.OpenChild<UIPassItemListModel>(it,
                                       PassOffer{.Title = TextTable::Get("UI_LessonPass_Purchase_Title"),
                                                 .Cost = *shown.Pass2Cost,
                                                 .ItemInfos = Merge(paid),
                                                 .OnBuyPass = [this, &it] { it.Life.Start(BuyPassAsync(it)); }});
}

Task<> UIStoryStagePassModel::BuyPassAsync(Showing& it) {
    const Buying how{.SuccessText = "UI_Lesson_Reward_Purchase_Complete"};
    if (co_await _purchases.BuyAsync(it, ProductOf(*it.RewardMainInfos->Data), how) == eBought::NotTried)
        co_return;
    Refresh(it);
    _ui.Close(ScreenId::UIPassItemList);
}
