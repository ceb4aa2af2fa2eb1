/*
 * Carries out the draws of a banner, by ticket, by ad or by purchase, and brings the rewards of
 * each to RevealAsync. Each path takes an Ownership of the account first, so that Mark can later
 * tell new rewards from those held before. The ticket and ad paths wait for their reply inside the
 * coroutine, whereas a purchase hands Purchases a callback that starts the reveal. The reveal runs
 * in the life of this object instead of the screen's, and the rolling offers are checked only when
 * the shop package check returns false.
 */
#include "game/ui/screens/gacha/GachaDraws.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/GachaRequests.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/ItemRecords.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/AskWhile.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/DiamondShortage.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/gacha/result/UIGachaResult2Model.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

GachaDraws::GachaDraws(ScreenServices& services, GachaHelper& gacha, Purchases& purchases, ShopHelper& shop,
                       RollingOfferHelper& offers, EventOnBoardingObserver& onBoarding, ServiceCommon& events)
    : _ui(services.UI),
      _player(services.Player),
      _server(services.Server),
      _boxes(services.Boxes),
      _gacha(gacha),
      _purchases(purchases),
      _shop(shop),
      _offers(offers),
      _onBoarding(onBoarding),
      _events(events) {}

// A finished step of the orientation would give away the draw before its reveal.
Guard GachaDraws::HoldOnBoarding() { return _onBoarding.AddEventOnBoardingObserverBlocker(); }

// Asked of all banners: the server draws on none while the bag is full.
bool GachaDraws::HasRoom() {
    // A bag that is exactly full has no room: 99 of 100 passes the comparison, 100 of 100 does
    // not.
    const bool hasRoom =
        std::ssize(_player.Items->GetAllEquipInfos()) < _player.Items->GetMaxEquipInventoryCount();
    if (!hasRoom) _boxes.Tell("UI_Inventory_Limitover_Title", "UI_Inventory_Limitover_Content");
    return hasRoom;
}

Sending GachaDraws::AsDraw() {
    // The keys of two texts: this banner has ended, and nothing was spent.
    const auto tellEnded = [this] { _boxes.Tell("가챠 에러", "유효기간이 아닙니다."); };
    return {.OutlivesScreen = true, .OnError = {{int32_t(eErrorCode::FailGachaEndTime), tellEnded}}};
}

// Room is checked before tickets, so that a player with a full bag is not led to buy tickets for a
// draw that cannot take place.
Task<> GachaDraws::ProcessGachaAsync(Order order, int32_t count) {
    if (!HasRoom()) co_return;
    const int32_t held = _player.Items->GetItemCount(GachaHelper::TicketOf(order.Banner));
    // With 7 tickets for a draw of 10, the offer is for 3. The coroutine ends with that offer, so
    // no draw is sent even when the tickets are bought.
    if (held < count) co_return co_await OfferTicketsAsync(order, count - held);

    const int32_t banner = order.Banner.Index;
    // Has to be taken before the request: once the reply is applied to the account, a hero it
    // brings would look as if owned all along.
    const Ownership before(_player);
    // Held from before the request, so that a step finished by the reply itself is covered too.
    // Without a reply the guard ends with this coroutine, otherwise it moves on into the reveal.
    Guard noOnBoarding = HoldOnBoarding();
    if (count == 1)
        _events.LogGacha(banner);
    else
        _events.LogGacha10(banner);
    if (const auto reply =
            co_await RequestAsync(*order.Screen, _server, CS_Gacha{.Index = banner, .Count = count}, AsDraw()))
        co_await RevealAsync(before.Mark(_player.Items->ToRewardInfos(reply->RewardInfos)),
                             std::move(noOnBoarding));
}

Task<> GachaDraws::OfferTicketsAsync(Order order, int32_t missing) {
    const int32_t ticket = GachaHelper::TicketOf(order.Banner);
    const int32_t price = missing * Service<GachaMainTable>().PriceOf(ticket);
    const MessageBox offer{.Title = TextTable::Get("UI_Gacha_Ticket_Shortage_Title"),
                           .Text = Format(TextTable::Get("UI_Gacha_Ticket_Shortage_Content"), missing, price),
                           .Button1 = "UI_Gacha_Buy",
                           .Button2 = "UI_Cancle"};
    CallUIEvent& it = *order.Screen;
    // Holds for as long as the question is open: when the banner stops being offered, the box
    // closes and nothing is bought.
    const auto stands = [this, banner = &order.Banner] { return _gacha.IsOffered(*banner); };
    if (!co_await AskWhileAsync<UIMessageBoxModel>(_ui, it.Life, stands, offer)) co_return;

    // Counted after the answer, since the diamonds may have changed while the box was open. A
    // balance equal to the price is enough.
    if (_player.Items->GetItemCount(ItemTable::DIA_INDEX) >= price)
        co_await ClaimAsync(it, _server, CS_GachaBuyTicket{.Index = ticket, .Count = missing});
    else
        co_await OfferDiamondsAsync(it);
}

Task<> GachaDraws::ProcessAdGachaAsync(Order order) {
    if (!_player.Shop->HasAdDrawLeft(order.Banner) || !HasRoom())
        co_return;  // before an ad is watched for nothing
    const Ownership before(_player);
    const auto reply =
        co_await _purchases.RequestForAdAsync(*order.Screen, CS_AdGacha{.Index = order.Banner.Index}, AsDraw());
    if (!reply) co_return;
    _events.LogGachaAd(1);
    co_await RevealAsync(before.Mark(_player.Items->ToRewardInfos(reply->RewardInfos)), {});
}

Task<> GachaDraws::ProcessSpecialActorGachaAsync(Order order, int32_t heroGroup) {
    // Null for a banner that is not special or has no shop row. It is dereferenced below, so only
    // special banners with a product may come here.
    const ShopData* product = GachaHelper::ProductOf(order.Banner);
    // The order, the product and the Ownership are captured by value, because the callback may
    // outlast this coroutine. The Ownership is taken as the lambda is made, before anything is
    // paid.
    const auto reveal = [this, order, product, before = Ownership(_player)](const RewardInfos& rewards) {
        if (rewards.empty())  // granted earlier: the account is fetched
            return _life.Start(_boxes.AskAsync(ArrivedLate(*product), _life));
        _events.LogGacha10(order.Banner.Index);
        _life.Start(RevealAsync(before.Mark(rewards), HoldOnBoarding()));
    };
    const IAPBuySpecialActorGacha choice{order.Banner.Index, product->Index, heroGroup};
    co_await _purchases.BuyAsync(*order.Screen, product,
                                 {.Extra = {.SpecialActorGacha = choice}, .WhenGranted = reveal});
}

Task<> GachaDraws::RevealAsync(DrawnRewards rewards, Guard noOnBoarding) {
    co_await _ui.OpenAsync<UIGachaResult2Model>(_life, rewards);
    // Dropped by hand, since the guard would otherwise last to the end of the coroutine and hold
    // the onboarding back during the offers as well.
    noOnBoarding.Drop();

    // One offer for a draw: what else is due comes with the next one.
    if (co_await _shop.CheckShopPackageTrigger(
            _shop.GetValidDataCharacterOrEquip(NewGroupsOf<ActorData>(rewards), NewGroupsOf<EquipData>(rewards))))
        co_return;
    co_await _offers.CheckTrigger({eRollingOfferTrigger::Gacha, eRollingOfferTrigger::GachaCount});
}
