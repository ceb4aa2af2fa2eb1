/*
 * Runs the draw menu: it builds the banner tabs, loads what the chosen banner shows, fills in
 * prices, counts and rewards, and passes taps on to draws, purchases and other screens. Opening,
 * forwarding, tapping a tab and a changed offer all lead through ChangeBanner to
 * SetupCurrentCellInfo, which loads first and publishes the banner afterwards. ShowAccount brings
 * the tabs and the shown banner up to date with the player's account. The state of the open menu
 * is kept in its Showing, which the methods pass along.
 */
#include "game/ui/screens/gacha/UIGachaModel.h"

#include "engine/assets/Assets.h"
#include "engine/base/StableSort.h"
#include "engine/scene/Template.h"
#include "game/data/ActorTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/GachaRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/ShopRecords.h"
#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/gacha/UIGachaChanceModel.h"
#include "game/ui/screens/gacha/UIGachaTicketManageModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

using Gacha = UIGachaModel;

constexpr double SettlesAfter = 0.3;  // seconds in which a new banner takes no taps

std::vector<Gacha::ActorSpecialSubCellInfo> ChoicesOf(const GachaMainData& banner) {
    std::vector<Gacha::ActorSpecialSubCellInfo> heroes;
    // Other kinds of banner offer no choice of hero and get an empty list.
    if (banner.GachaType != eGachaType::ActorSpecial) return heroes;
    for (const ItemInfo& item : Service<GachaBlockTable>().Find(banner.BonusBlock)->ItemInfos)
        if (const ActorData* hero = Service<ActorTable>().FirstOfGroup(item.Value1.To())) heroes.push_back({hero});
    return heroes;
}

// A banner without a record gets a default one, so the callers need no case for it.
GachaInfo RecordOf(const PlayerDataManager& player, const GachaMainData& banner) {
    const GachaInfo* drawn = player.Shop->GetGachaInfo(banner.Index);
    return drawn ? *drawn : GachaInfo();
}

}  // namespace

UIGachaModel::UIGachaModel(ScreenServices& services, Assets& assets, GachaHelper& gacha, GachaDraws& draws,
                           Purchases& purchases, LobbyNavigation& navigation, ITutorial& tutorial)
    : GameScreen(services),
      _assets(assets),
      _gacha(gacha),
      _draws(draws),
      _purchases(purchases),
      _tutorial(tutorial) {
    // The place in the link becomes the banner to start with, and the link has succeeded if the
    // menu opens.
    navigation.OpenWith(Screen.Id, [&ui = _ui](ContentLink link) -> Task<bool> {
        co_return ui.Open<UIGachaModel>(link.Place) != nullptr;
    });
}

void UIGachaModel::WhenOpenView(Showing& it) {
    FollowCurrencies(it.CurrencyCellInfos, GachaHelper::AllTickets(), _player, it.Life, false);
    // Select tells whether the choice has moved, so a tap on the current tab loads nothing again.
    it.TabCellInfos.WhenTapped = [this, &it](TabCellInfo& tab) {
        if (it.TabCellInfos.Select(tab)) ChangeBanner(it, tab.Data);
    };
    it.BonusRewardCellInfos.WhenTapped = [this, &it](auto& cell) {
        it.Life.Start(OnClickBonusRewardSlotCell(it, cell));
    };
    it.SubCellInfos.WhenTapped = [&it](auto& hero) { it.SubCellInfos.Select(hero); };
    it.SubCellInfos.WhenPressed = [this](auto& hero, std::string_view) { OpenPreview(hero.Data->Group); };

    // Must be reset before the tabs are set up, since the change of banner that follows reads it.
    it.IsCompleteLoading = false;
    SetupTabCellInfos(it, it.StartingBanner);
    it.Life.Start(_tutorial.StartAsync(eTutorialType::Gacha));
}

void UIGachaModel::WhenForwarded(Showing& it, Showing& request) {
    it.StartingBanner = request.StartingBanner;
    // Without a view, storing the banner is enough: WhenOpenView reads it when it sets up the
    // tabs.
    if (it.View) SetupTabCellInfos(it, it.StartingBanner);
}

// Banners begin and end while it is open, and a special one may be used up.
void UIGachaModel::ShowAccount(Showing& it) {
    const auto dataOf = [](const TabCellInfo& tab) { return tab.Data; };
    // The banners are compared one by one and in order, so the tabs are rebuilt only if the offer
    // itself has changed. The index of the shown banner goes along to keep it chosen if it is
    // still offered.
    if (!std::ranges::equal(it.TabCellInfos, _gacha.Offered(), {}, dataOf))
        SetupTabCellInfos(it, it.Banner.Value() ? std::optional(it.Banner.Value()->Index) : std::nullopt);
    // The limit only moves closer here: of two ends, 2 and 5 hours away, the one in 2 hours
    // counts, unless ShowsUntil was earlier already.
    for (const TabCellInfo& tab : it.TabCellInfos)
        if (tab.Expires && *tab.Expires > _player.GetCurrentServerUTCTime())  // one that is paid for stays
            it.ShowsUntil = std::min(it.ShowsUntil, *tab.Expires);
    ShowBanner(it);
}

void UIGachaModel::SetupTabCellInfos(Showing& it, std::optional<int32_t> chosen) {
    std::vector<TabCellInfo> tabs;
    // Stays at the first tab if no banner was asked for or the one asked for is no longer offered.
    size_t selected = 0;
    for (const GachaMainData* banner : _gacha.Offered()) {
        if (banner->Index == chosen) selected = tabs.size();
        const ShopData* product = GachaHelper::ProductOf(*banner);
        tabs.push_back({banner, product ? _player.Shop->TryGetSpecialPackageExpireTime(*product) : std::nullopt});
    }
    if (!tabs.empty()) tabs[selected].IsSelect = true;
    it.TabCellInfos.Set(std::move(tabs), selected);
    // With nothing on offer the change still runs, with a null banner.
    ChangeBanner(it, it.TabCellInfos.empty() ? nullptr : it.TabCellInfos[selected].Data);
}

// Each change gets a renewed scope under the life of the showing, so that a quick second choice
// takes the place of the first.
void UIGachaModel::ChangeBanner(Showing& it, const GachaMainData* banner) {
    Scope& changes = it.Changes.Renew(it.Life);
    changes.Start(SetupCurrentCellInfo(it, banner));
}

// The last banner stays until the next one is there: no price may stand under another one's picture, and no tap on
// a price that is seen may spend another one's ticket.
Task<> UIGachaModel::SetupCurrentCellInfo(Showing& it, const GachaMainData* banner) {
    // The first load runs without the busy mark. In later ones the guard lives until the coroutine
    // ends, so it also covers the delay at the end, while the view's own guard is dropped as soon
    // as the banner is shown.
    const Guard busy = it.IsCompleteLoading ? it.Busy("SetupCurrentCellInfo") : Guard();
    Guard coming = it.View->Await();
    Scope &changes = it.Changes.Current(), ahead(changes);
    if (banner) {
        // The template and the illustration load side by side, so the wait below lasts as long as
        // the slower of the two.
        ahead.Start(HoldAsync(_assets.LoadAsync<const Template>(banner->Address, ahead), ahead));
        if (const ActorData* hero = _gacha.GetPickupActorData(*banner))
            ahead.Start(HoldAsync(LoadIllustAsync(hero->GetIllustDataAddress(), ahead), ahead));
        co_await Until([&ahead] { return ahead.Idle(); }, changes);
        // Only another banner replaces the choices; rebuilt tabs with the same banner keep the
        // hero already selected. The comparison needs the old banner and the new picture needs its
        // choices, so this comes before the assignment below.
        if (banner != it.Banner) it.SubCellInfos = ChoicesOf(*banner);
    }
    it.Banner = banner;
    ShowBanner(it);
    it.IsCompleteLoading = true;
    coming.Drop();
    co_await Delay(SettlesAfter, Clock::Real, changes);
}

void UIGachaModel::ShowBanner(Showing& it) {
    // A special banner has its dot for as long as it is offered, the others only while a draw for
    // an ad is left.
    for (TabCellInfo& tab : it.TabCellInfos)
        tab.IsRedDot = tab.Data->GachaType == eGachaType::ActorSpecial || _player.Shop->HasAdDrawLeft(*tab.Data);
    it.TabCellInfos.Refresh();
    if (const GachaMainData* banner = it.Banner) {
        it.BonusRewardCellInfos.Replace(BonusRewardsOf(*banner));
        it.CurrentInfo = CellInfoOf(*banner);
    }
}

Gacha::CellInfo UIGachaModel::CellInfoOf(const GachaMainData& banner) const {
    const GachaInfo drawn = RecordOf(_player, banner);
    CellInfo info{.TicketItemIndex = GachaHelper::TicketOf(banner)};
    // A banner with a product shows the store's price and leaves the ticket count at 0. The others
    // show the tickets owned and what is left of the bonus count: 100 with a counter of 37 gives
    // 63.
    if (const ShopData* product = GachaHelper::ProductOf(banner)) {
        info.BonusText = TextTable::Get("UI_GachaView_Special_Guide");
        info.Cost = _purchases.PriceText(product);
    } else {
        info.CurrentTicketCount = _player.Items->GetItemCount(info.TicketItemIndex);
        info.BonusText =
            Format(TextTable::Get("UI_GachaView_Character_MaxCount"), banner.BonusCount - drawn.BonusCounter);
    }
    if (_player.Shop->HasAdDrawLeft(banner))
        info.AdText = Format(TextTable::Get("UI_Shop_Free_Count"), banner.DailyAdGacha - drawn.DailyAdGacha);
    // The maximum needs at least one reward. It doesn't rely on their order: rewards at 50, 200
    // and 100 draws, with 70 drawn, give "70/200".
    if (!banner.BonusItemInfos.empty()) {
        const int32_t last =
            std::ranges::max(banner.BonusItemInfos, {}, &GachaBonusItemInfo::GachaCount).GachaCount;
        info.BonusRewardText = Format("{0}/{1}", drawn.TotalCounter, last);
    }
    return info;
}

std::vector<Gacha::BonusRewardCellInfo> UIGachaModel::BonusRewardsOf(const GachaMainData& banner) const {
    const GachaInfo drawn = RecordOf(_player, banner);
    std::vector<BonusRewardCellInfo> cells;
    // The number of cells so far is the reward's position in the table, and the first BonusGeted
    // positions count as taken. With one taken and 120 draws, rewards at 50, 100 and 200 are
    // taken, reached and not yet reached. The sort must therefore wait until all cells are built.
    for (const GachaBonusItemInfo& reward : banner.BonusItemInfos)
        cells.push_back(
            {&reward, ClaimFrom(std::ssize(cells) < drawn.BonusGeted, drawn.TotalCounter >= reward.GachaCount)});
    StableSort(cells, [](const BonusRewardCellInfo& it) { return -it.Info->GachaCount; });
    return cells;
}

// The server gives the next one, whichever was tapped.
Task<> UIGachaModel::OnClickBonusRewardSlotCell(Showing& it, BonusRewardCellInfo cell) {
    if (TapClaims(cell.Info, cell.Claim))
        co_await ClaimAsync(it, _server, CS_GachaBonusReward{.Index = it.Banner.Value()->Index});
}

void UIGachaModel::On(Showing& it, eEventType event) {
    // Managing tickets needs no banner and so comes before the check; the draws and the chances
    // below read it.
    if (event == eEventType::TicketManage) _ui.Open<UIGachaTicketManageModel>();
    if (!it.Banner.Value()) return;
    switch (event) {
    case eEventType::Gacha1: return _draws.Draw(OrderOf(it), 1);
    case eEventType::Gacha10: return _draws.Draw(OrderOf(it), 10);
    case eEventType::AdGacha: return _draws.DrawForAd(OrderOf(it));
    case eEventType::SpecialActorGacha: return BuySpecialDraw(it);
    case eEventType::Chance: _ui.Open<UIGachaChanceModel>(it.Banner.Value()); break;
    default: break;
    }
}

// The group of the chosen hero goes along with the purchase. Without a choice the player is told
// so and nothing is bought.
void UIGachaModel::BuySpecialDraw(Showing& it) {
    if (const ActorSpecialSubCellInfo* hero = it.SubCellInfos.Selected())
        _draws.Buy(OrderOf(it), hero->Data->Group);
    else
        _boxes.Tell("UI_Gacha_SpecialGacha_Unselect_Title", "UI_Gacha_SpecialGacha_Unselect_Content");
}

// Needs a banner, which On has checked before it gets here.
GachaDraws::Order UIGachaModel::OrderOf(Showing& it) { return {it.shared_from_this(), *it.Banner.Value()}; }

void UIGachaModel::OpenPreview(int32_t heroGroup) {
    // Nothing opens if no such hero can be made for the group.
    if (const auto hero = PlayerHeroes::CreateDummyCharacterInfo(heroGroup)) _ui.Open<UICharacterInfoModel>(hero);
}
