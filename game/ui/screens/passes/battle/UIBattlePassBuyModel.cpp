/*
 * Offers the two paid tracks of the battle pass and handles both purchases. ShowAccount gathers
 * what is bought, the diamonds and the prices into one Offer, and the view redraws from it. Track
 * two goes to the game server as a request for diamonds, while track three goes through Purchases.
 * Both paths end by closing the popup.
 */
#include "game/ui/screens/passes/battle/UIBattlePassBuyModel.h"

#include "engine/base/Services.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/ui/framework/popups/DiamondShortage.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"

namespace {

// Shared by both purchases.
constexpr const char* BoughtText = "UI_Purchase_Balttlepass_Purchase_Success";

const ShopData* ThirdTrack() { return Service<ShopTable>().FindSelling(ItemTable::BUYBATTLEPASS2_INDEX); }

}  // namespace

void UIBattlePassBuyModel::WhenOpenView(Showing& it) {
    // The parts are numbered one below the tracks, since the first track is not sold: part 1 lists
    // Reward2Infos and part 2 Reward3Infos.
    ListContents(it.Part1CellInfos, it.Info.Data->Reward2Infos);
    ListContents(it.Part2CellInfos, it.Info.Data->Reward3Infos);
}

void UIBattlePassBuyModel::ShowAccount(Showing& it) {
    const auto& pass = _player.Data.BattlePass;
    // Only the same season may replace Info; the rewards listed at opening belong to that season.
    if (pass && pass->Season == it.Info.Season) it.Info = *pass;
    it.Offer = CellInfo{it.Info.IsOpen2,
                        it.Info.IsOpen3,
                        _player.Items->GetItemCount(ItemTable::DIA_INDEX),
                        CommonTable::Data().BattlePass1Dia,
                        _purchases.PriceText(ThirdTrack()),
                        _purchases.ValueText(ThirdTrack())};
}

Task<> UIBattlePassBuyModel::Buy1Async(Showing& it) {
    if (it.Info.IsOpen2) co_return;
    // Too few diamonds lead to the offer of more, and no request is sent.
    if (it.Offer->Diamonds < it.Offer->Part1Cost) co_return co_await OfferDiamondsAsync(it);
    if (!co_await RequestAsync(it, _server, CS_BattlePassBuy1{.Season = it.Info.Season})) co_return;
    co_await _boxes.AskAsync({.Title = TextTable::Get("UI_Purchase_Title"), .Text = TextTable::Get(BoughtText)},
                             it.Life);
    it.Close();
}

Task<> UIBattlePassBuyModel::Buy2Async(Showing& it) {
    if (it.Info.IsOpen3) co_return;
    // The pass is captured by value, so the check keeps asking about the season being sold even if
    // it.Info is renewed meanwhile.
    const Buying how{.SuccessText = BoughtText,
                     .Stands = [this, pass = it.Info] { return _player.Missions->IsBattlePassRunning(pass); }};
    // After NotTried the popup stays open, so the player can choose again; any other result closes
    // it.
    if (co_await _purchases.BuyAsync(it, ThirdTrack(), how) != eBought::NotTried) it.Close();
}

void UIBattlePassBuyView::Initialize(UIBattlePassBuyModel::Showing& it) {
    ShowRows(it.Part1CellInfos, *ScrollViewPart1, it.Life);
    ShowRows(it.Part2CellInfos, *ScrollViewPart2, it.Life);
    it.Offer.Subscribe([this](const UIBattlePassBuyModel::CellInfo& offer) { Show(offer); }, it.Life);
}

void UIBattlePassBuyView::Show(const UIBattlePassBuyModel::CellInfo& offer) {
    ButtonPart1Buy->Object().SetActive(!offer.IsOpen1);
    ReqItemSlotCell1->SetupPrice(Service<ItemTable>().Find(ItemTable::DIA_INDEX), offer.Diamonds, offer.Part1Cost);
    ButtonPart2Buy->Object().SetActive(!offer.IsOpen2);
    // Without a price the button is turned off and the cost reads "-".
    ButtonPart2Buy->Off = !offer.Part2Cost;
    TextPart2Cost->Set(offer.Part2Cost.value_or("-"));
    DiscountObject->SetActive(!offer.Part2Efficiency.empty());
    TextDiscount->Set(offer.Part2Efficiency);
}
