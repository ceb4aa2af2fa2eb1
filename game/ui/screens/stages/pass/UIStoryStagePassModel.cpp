/*
 * Lists the story passes as banners and shows the tracks of the selected one. A Pass is not
 * stored: PassOf builds it from the table and the player's progress whenever it is needed. Select
 * shows a pass with new rows, and ShowAccount goes through the same Refresh to update the rows
 * already shown.
 */
#include "game/ui/screens/stages/pass/UIStoryStagePassModel.h"

#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/Claiming.h"

// It opens on the first pass that has a lesson left, or else on the last.
void UIStoryStagePassModel::WhenOpenView(Showing& it) {
    constexpr size_t fewestBanners = 3;
    std::vector<BannerCellInfo> banners;
    std::optional<size_t> first;
    for (const StoryStagePassData& row : Service<StoryStagePassTable>()) {
        // Taken before the push, so the size is this banner's position. A pass without rows counts
        // as finished, since all_of holds for an empty list.
        if (!first && !std::ranges::all_of(PassOf(row).Rows, &PassRow::IsReached)) first = banners.size();
        banners.push_back({&row});
    }
    // The test for empty keeps the size from wrapping below zero.
    if (!first && !banners.empty()) first = banners.size() - 1;
    // Adds banners without Data up to three: one pass gets two of them. Done after first is
    // chosen, so it never points at such a place.
    banners.resize(std::max(banners.size(), fewestBanners));
    it.BannerCellInfos.Set(std::move(banners), first);
    it.BannerCellInfos.WhenTapped = [this, &it](const BannerCellInfo& banner) { Select(it, banner); };

    it.Tracks.Setup(it, [this, &it] {
        // The selected banner is read when the claim is made, not when the tracks are set up.
        return ClaimAsync(it, _server,
                          CS_StageStoryPassGetAllReward{.Index = it.BannerCellInfos.Selected()->Data->Index});
    });
    if (first) Select(it, it.BannerCellInfos[*first]);
}

Pass UIStoryStagePassModel::PassOf(const StoryStagePassData& row) const {
    // An item without Data becomes a null pointer. Others point into the table's row, so that row
    // must outlive the Pass.
    const auto ifAny = [](const ItemInfo& item) { return item.Data ? &item : nullptr; };
    Pass pass{.Claims = _player.Missions->GetStoryStagePassInfo(row.Index),
              .Product = Service<ShopTable>().FindByShopIndex(row.ShopIndex),
              .OfferTitle = TextTable::Get("UI_LessonPass_Purchase_Title"),
              .SuccessText = "UI_Lesson_Reward_Purchase_Complete"};
    for (const auto& step : row.Rewards)
        pass.Rows.push_back({Format("{0}", step.StageIndex), ifAny(step.ItemInfo1), ifAny(step.ItemInfo2),
                             _player.Progress->IsClearStage(step.StageIndex), step.ActorPortrait});
    return pass;
}

void UIStoryStagePassModel::Select(Showing& it, const BannerCellInfo& banner) {
    // The test of Data comes first, so an empty place can't become the selected banner.
    if (!banner.Data || !it.BannerCellInfos.Select(banner)) return;
    Refresh(it, eRows::New);
    // The key holds the pass's index, so an offer for one pass is kept apart from those for
    // others.
    it.Tracks.OfferOnce({eLocalSettingType::StoryStagePassVisit, banner.Data->Index});
}

void UIStoryStagePassModel::Refresh(Showing& it, eRows what) {
    for (BannerCellInfo& banner : it.BannerCellInfos) {
        if (!banner.Data) continue;
        // Built for unselected banners too, because their red dots depend on it; only the selected
        // one goes on to the tracks.
        const Pass pass = PassOf(*banner.Data);
        banner.IsRedDot = pass.HasReward();
        if (banner.IsSelect) it.Tracks.Show(pass, what);
    }
    // After the loop, so that the red dots are up to date when the banners are drawn.
    it.BannerCellInfos.Refresh();
}
