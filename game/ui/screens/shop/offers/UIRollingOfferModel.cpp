/*
 * Runs the screen of rolling offers, each a row of steps to be taken in order, some free, some for
 * an ad, some for money. BannersOf builds the strip of running offers, and StepsOf the steps of
 * the selected one. ShowAccount rebuilds both from the player's records while keeping the
 * selection where it can. A tap on a step goes to TakeAsync, which claims it from the server or
 * hands a paid one to BuyAsync.
 */
#include "game/ui/screens/shop/offers/UIRollingOfferModel.h"

#include <algorithm>

#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/ShopRecords.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {
// Shorter strips are filled up with banners without Data, so a strip is never empty, but its
// readers must check Data.
constexpr size_t LeastBanners = 5;
}  // namespace

UIRollingOfferModel::UIRollingOfferModel(ScreenServices& services, RollingOfferHelper& offers, ShopTable& shop,
                                         Purchases& purchases, Marks& marks, LobbyNavigation& navigation)
    : GameScreen(services),
      _shop(shop),
      _purchases(purchases),
      _marks(marks),
      _navigation(navigation) {
    // Each grant opens the screen with the granted offers, for as long as this model lives.
    offers.WhenGranted.Subscribe([this](const auto& granted) { _ui.Open<UIRollingOfferModel>(granted); }, _life);
}

void UIRollingOfferModel::WhenOpenView(Showing& it) {
    it.BannerCellInfos.WhenTapped = [this, &it](Banner& banner) { Select(it, banner); };
    it.RollingCellInfos.WhenTapped = [this, &it](const Step& step) { it.Life.Start(TakeAsync(it, step)); };
    if (!it.Granted || it.Granted->NewIndexes.empty()) return;
    // The first newly granted offer is to be selected. ShowInfo only counts while no banner is
    // selected, as ShowAccount prefers the current selection.
    for (const Banner& banner : BannersOf(it))
        if (banner.Data && banner.Data->Index == it.Granted->NewIndexes.front()) it.ShowInfo = banner.Data;
}

// An offer that has ended leaves the strip, and the first one takes its place.
void UIRollingOfferModel::ShowAccount(Showing& it) {
    const Banner* selected = it.BannerCellInfos.Selected();
    // Only the table row is kept for later, because the banner itself belongs to the rows that are
    // replaced below.
    const RollingOfferData* shown = selected ? selected->Data : nullptr;
    std::vector<Banner> banners = BannersOf(it);
    auto next = std::ranges::find(banners, shown ? shown : it.ShowInfo, &Banner::Data);
    // With nothing to look for, the search can hit a filler banner, whose Data is null too; the
    // first banner is taken then. It always exists, and is itself a filler when no offer runs.
    if (next == banners.end() || !next->Data) next = banners.begin();
    const RollingOfferData* offer = next->Data;
    next->IsSelect = offer;
    const DateTime now = _player.GetCurrentServerUTCTime();
    // The end is given on the game clock, so the time left is measured there and added to UTC. If
    // now is 10:00 UTC and 19:00 on the game clock, an end at 21:00 becomes 12:00 UTC. The
    // earliest end wins.
    for (const RollingOfferInfo& running : _player.Shop->GetValidRollingOfferInfos())
        it.ShowsUntil = std::min(it.ShowsUntil, now + (GetTime(running.EndTime) - now.ToGameClock()));

    it.BannerCellInfos.Replace(std::move(banners));
    it.RollingCellInfos.Set(offer ? StepsOf(*offer) : std::vector<Step>(),
                            offer == shown ? eRows::Refreshed : eRows::New);
}

bool UIRollingOfferModel::OnEscape(Showing&) { return _navigation.BlockReasons.Any(); }

std::vector<UIRollingOfferModel::Banner> UIRollingOfferModel::BannersOf(const Showing& it) const {
    std::vector<Banner> banners;
    for (const RollingOfferInfo& offer : _player.Shop->GetValidRollingOfferInfos()) {
        // A screen opened by a grant lists only the offers of that grant.
        if (it.Granted && std::ranges::count(it.Granted->Indexes, offer.Index) == 0) continue;
        Banner& banner = banners.emplace_back(offer.Data);
        banner.IsRedDot = _marks.IsRedDotRollingOffer(offer);
        if (offer.Data->Duration >= 0) banner.End = GetTime(offer.EndTime);
    }
    // Offers without an end come first, then those that end soonest, with the index settling ties.
    // The sort must precede the filling up, since it reads Data of each banner.
    std::ranges::sort(banners, {}, [](const Banner& banner) {
        return std::pair(banner.End.value_or(DateTime::Smallest()), banner.Data->Index);
    });
    // Three offers give five banners, while seven stay seven.
    banners.resize(std::max(banners.size(), LeastBanners));
    return banners;
}

std::vector<UIRollingOfferModel::Step> UIRollingOfferModel::StepsOf(const RollingOfferData& offer) const {
    const RollingOfferInfo* record = _player.Shop->GetRollingOfferInfo(offer.Index);
    // Geted counts the steps already taken. With 2 taken, steps 1 and 2 are Taken, 3 is Available,
    // and later ones keep the state a Step starts with. Without a record, step 1 is next.
    const int32_t next = (record ? record->Geted : 0) + 1;
    std::vector<Step> steps;
    for (const auto& entries : offer.RewardInfos) {
        Step& step = steps.emplace_back(StepOf(entries));
        step.Offer = &offer;
        step.Number = int32_t(steps.size());
        if (step.Number <= next) step.State = step.Number == next ? eStepState::Available : eStepState::Taken;
    }
    return steps;
}

UIRollingOfferModel::Step UIRollingOfferModel::StepOf(std::span<const ItemInfoRollingOffer> entries) const {
    Step step;
    // A nonzero ShopIndex in any entry makes the whole step a paid one, even if another entry asks
    // for an ad.
    const auto sold = std::ranges::find_if(entries, &ItemInfoRollingOffer::ShopIndex);
    if (sold == entries.end()) {
        step.Kind = std::ranges::any_of(entries, &ItemInfoRollingOffer::IsReqAd) ? eStepKind::Ad : eStepKind::Free;
        step.Rewards.assign(entries.begin(), entries.end());
        step.ButtonBuyName = TextTable::Get("UI_Shop_Free");
        return step;
    }
    step.Kind = eStepKind::Paid;
    step.Product = _shop.FindByShopIndex(sold->ShopIndex);
    // A paid step shows what the product contains, not the entries of the offer. If the product is
    // missing, the step remains with a placeholder label and BuyAsync ignores it.
    if (step.Product) step.Rewards = step.Product->ItemInfos;
    step.ButtonBuyName = step.Product ? _purchases.PriceLabel(*step.Product) : "NO DATA";
    step.TextEfficiency = _purchases.ValueText(step.Product, "Rolling_Efficiency");
    return step;
}

void UIRollingOfferModel::Select(Showing& it, Banner& banner) {
    // Filler banners do nothing, and the steps are rebuilt only if the strip accepts the
    // selection.
    if (banner.Data && it.BannerCellInfos.Select(banner)) it.RollingCellInfos = StepsOf(*banner.Data);
}

// Takes the step by value, because the rows it came from can be replaced while the request is
// pending.
Task<> UIRollingOfferModel::TakeAsync(Showing& it, Step step) {
    if (step.State == eStepState::Locked) _boxes.Tell("Rolling_Lock_Title", "Rolling_Lock_Content");
    // A locked step ends here as well, after its message; a taken one ends without a word.
    if (step.State != eStepState::Available) co_return;
    if (step.Kind == eStepKind::Paid) co_return co_await BuyAsync(it, step);

    const CS_RollingOfferBuy request{.DataIndex = step.Offer->Index, .RewardIndex = step.Number};
    // The offer may end while its ad plays.
    const auto tellOver = [this] { _boxes.Tell("Rolling_Over_Title", "Rolling_Over_Content"); };
    const Sending how{.OutlivesScreen = true, .OnError = {{int32_t(eErrorCode::FailRollingOfferBuy), tellOver}}};
    const auto reply = co_await (step.Kind == eStepKind::Ad ? _purchases.RequestForAdAsync(it, request, how)
                                                            : RequestAsync(it, _server, request, how));
    if (!reply) co_return;
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
}

// The reference stays valid because the step lives in the frame of TakeAsync, which awaits this
// call.
Task<> UIRollingOfferModel::BuyAsync(Showing& it, const Step& step) {
    if (!step.Product) co_return;
    Buying how;
    // Ties the purchase to the offer and the step as well as to the product.
    how.Extra.RollingOffer = {step.Offer->Index, step.Number, step.Product->Index};
    co_await _purchases.BuyAsync(it, step.Product, how);
}
