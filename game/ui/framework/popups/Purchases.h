#pragma once

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"
#include "game/services/InAppPurchasingController.h"
#include "game/ui/framework/stack/Request.h"

class AdMediationController;
class PlayerDataManager;
class UIMessageBoxModel;
struct MessageBox;

// What is special about one purchase. Left alone, the reward popup shows what it brought.
struct Buying {
    IAPBuyItemExtraParam Extra = {};
    std::string SuccessText = {};  // a key of the text table: a box says this instead
    // The screen's own way to show it, in place of both. It is also called when the screen has closed.
    std::function<void(RewardInfos)> WhenGranted = {};
    bool AsksAlways = false;  // where the law wants a question, also before what costs no money
    // For what ends although the product doesn't: the season of a pass.
    std::function<bool()> Stands = {};
};

enum class eBought {
    NotTried,  // busy, no longer on offer, or the player said no before the store was asked
    Granted,
    Pending,  // the store takes its time; the lobby tells when it has arrived
    Failed,
};

// Tells that something has arrived which the player had paid for before.
MessageBox ArrivedLate(const ShopData& row);

// Buying and ads, as screens do it: with every question before and every message after.
//
//     if (co_await _purchases.BuyAsync(it, row) != eBought::NotTried) Refresh(it);
class Purchases {
public:
    Purchases(InAppPurchasingController& store, AdMediationController& ads, PlayerDataManager& player,
              MainServerHandler& server, UIMessageBoxModel& boxes)
        : _store(store),
          _ads(ads),
          _player(player),
          _server(server),
          _boxes(boxes) {}

    // The screen is busy meanwhile. The message of the outcome is open when this ends, also when the screen has
    // closed: then the caller goes on as cancelled.
    Task<eBought> BuyAsync(CallUIEvent& it, const ShopData* row, Buying how = {});
    // For this player: the limit is reached, or it is a pass that is bought already.
    bool IsSoldOut(const ShopData& row) const;
    // By the player's own offer, else by the row's days. In UTC.
    std::optional<DateTime> EndOf(const ShopData& row) const;
    bool HasEnded(const ShopData& row) const;

    // Whether the player has earned what the ad stands for; if not, a box has said so. The student card spares it.
    Task<bool> WatchAdAsync();
    // RequestAsync for what an ad pays for: first the ad, which counts for the missions when the request succeeds.
    template <class CS>
    Task<std::optional<typename CS::Reply>> RequestForAdAsync(CallUIEvent& it, CS request, Sending how = {});

    // "FREE", also for what has been paid for already, or "4.99 USD". Nothing without an offer: then the button is
    // off.
    std::optional<std::string> PriceText(const ShopData* row) const;
    // The same for a button that stays: its tap then tells that the store has no such thing.
    std::string PriceLabel(const ShopData& row) const;
    // How much it is worth for its price; empty when there is nothing to boast of.
    std::string ValueText(const ShopData* row, std::string_view key = "UI_Shop_Package_EfficiencyRate") const;

private:
    bool IsOffered(const ShopData& row, const Buying& how) const;
    Task<bool> AgreesAsync(CallUIEvent& it, const ShopData& row, const Buying& how);
    Task<bool> TellsBirthdayAsync(CallUIEvent& it);
    eBought Grant(const ShopData& row, const ISC_Common* reply, const Buying& how);
    eBought Refuse(eCustomPurchaseFailureReason reason, int32_t error);
    void TellAdFailed();
    void CountAd();

    InAppPurchasingController& _store;
    AdMediationController& _ads;
    PlayerDataManager& _player;
    MainServerHandler& _server;
    UIMessageBoxModel& _boxes;
    Scope _life;
};

template <class CS>
Task<std::optional<typename CS::Reply>> Purchases::RequestForAdAsync(CallUIEvent& it, CS request, Sending how) {
    if (!MaySend(it, how)) co_return std::nullopt;
    const auto kept = it.shared_from_this();
    Guard busy = it.Busy("Ad");
    if (request.SpendsOrClaims() && !co_await KnowsAccountAsync(_server)) co_return std::nullopt;
    if (!co_await WatchAdAsync()) co_return std::nullopt;
    auto reply = co_await _server.Send(request);  // earned, whatever became of the screen
    if (!reply.Error && !reply.IsOutdated) CountAd();
    busy.Drop();
    if (!co_await TakeReplyAsync(it, how, _server, reply)) co_return std::nullopt;
    co_return reply;
}
