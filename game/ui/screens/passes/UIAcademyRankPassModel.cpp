/*
 * Shows the academy's passes as a row of banners, with the reward tracks of the chosen one below.
 * Opening picks a banner and then takes the same path as a tap: select, refresh, offer the paid
 * track once. Refresh works each pass out anew from the player's data through PassOf, so red dots
 * and tracks follow any change of the account.
 */
#include "game/ui/screens/passes/UIAcademyRankPassModel.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/Claiming.h"

// It opens on the last pass that the player's rank has reached.
void UIAcademyRankPassModel::WhenOpenView(Showing& it) {
    constexpr size_t fewestBanners = 3;
    std::vector<BannerCellInfo> banners;
    size_t first = 0;
    for (const AcademyPassData& row : Service<AcademyPassTable>()) {
        // The size before the push is this row's own index. A later pass with a reached step
        // overrides an earlier one; if none is reached, the first banner opens.
        if (std::ranges::any_of(PassOf(row).Rows, &PassRow::IsReached)) first = banners.size();
        banners.push_back({&row});
    }
    // Fills the row up with empty banners: two passes give one filler, three or more give none.
    banners.resize(std::max(banners.size(), fewestBanners));
    it.BannerCellInfos.Set(std::move(banners), first);
    it.BannerCellInfos.WhenTapped = [this, &it](const BannerCellInfo& banner) {
        OnClickBannerSlotCell(it, banner);
    };

    // The selection is read when the claim is made, so the request names the pass on show at that
    // moment. This must be set up before the call below shows the first pass.
    it.Tracks.Setup(it, [this, &it] {
        return ClaimAsync(it, _server,
                          CS_AcademyPassGetAllReward{.Index = it.BannerCellInfos.Selected()->Data->Index});
    });
    OnClickBannerSlotCell(it, it.BannerCellInfos[first]);
}

// The rows point into the tables instead of copying rewards. A reward without item data becomes
// null, and with no rank known no row counts as reached.
Pass UIAcademyRankPassModel::PassOf(const AcademyPassData& row) const {
    Pass pass{.Claims = _player.Missions->GetAcademyPassInfo(row.Index),
              .Product = Service<ShopTable>().FindByShopIndex(row.ShopIndex),
              .OfferTitle = TextTable::Get("UI_AcademyPass_Purchase_Title"),
              .SuccessText = "UI_AcademyPass_Reward_Purchase_Complete",
              .FigureAddress = "UIHero_Darer"};
    const AcademyExpData* reached = _player.Progress->GetCurrentAcadamyRankData();
    for (const AcademyPassData::RewardData& step : row.Rewards) {
        const AcademyExpData* rank = Service<AcademyExpTable>().Find(step.AcademyIndex);
        pass.Rows.push_back({.Label = rank ? rank->GradeText : "",
                             .Reward1 = step.ItemInfo1.Data ? &step.ItemInfo1 : nullptr,
                             .Reward2 = step.ItemInfo2.Data ? &step.ItemInfo2 : nullptr,
                             .IsReached = reached && reached->Index >= step.AcademyIndex});
    }
    return pass;
}

void UIAcademyRankPassModel::OnClickBannerSlotCell(Showing& it, const BannerCellInfo& banner) {
    if (!banner.Data) return;
    it.BannerCellInfos.Select(banner);
    Refresh(it, eRows::New);
    // The key includes the pass, so each pass makes its offer once.
    it.Tracks.OfferOnce({eLocalSettingType::AcademyRankPassVisit, banner.Data->Index});
}

// All banners are recomputed, but the tracks show the selected one alone, so the selection has to
// be made before this runs.
void UIAcademyRankPassModel::Refresh(Showing& it, eRows what) {
    for (BannerCellInfo& banner : it.BannerCellInfos) {
        if (!banner.Data) continue;
        const Pass pass = PassOf(*banner.Data);
        banner.IsRedDot = pass.HasReward();
        banner.IsComplete = pass.IsComplete();
        if (banner.IsSelect) it.Tracks.Show(pass, what);
    }
    it.BannerCellInfos.Refresh();
}
