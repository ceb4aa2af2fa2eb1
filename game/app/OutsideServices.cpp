/*
 * Ties the outside services to the game. ServiceLinks answers what they ask from the account and
 * the main server, and AddOutsideServices registers it next to the local providers, under the
 * interfaces by which it is asked for. A purchase enters through BuyAsync, which chooses the
 * request, and goes on to AnswerAsync, which sends it and decides whether the reply speaks of this
 * payment.
 */
#include "game/app/OutsideServices.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "game/core/GameContent.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LogCatcher.h"
#include "game/core/TimeController.h"
#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/GachaRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/services/AdMediationController.h"
#include "game/services/AuthService.h"
#include "game/services/ServiceCommon.h"
#include "game/services/local/LocalAuthentication.h"
#include "game/services/local/LocalServices.h"
#include "game/services/local/LocalStore.h"
#include "game/services/local/ServiceWindow.h"

void ServiceLinks::SetupDevAccount(bool isDeveloper) {
    _player.IsDevAccount = isDeveloper;
    UseNextUpdate(Service<Assets>(), isDeveloper);
}

Task<std::optional<ConfigValues>> ServiceLinks::GetRemoteConfigAsync() {
    const auto reply = co_await _server.Send(CS_GetRemoteConfig());
    // An error gives no values at all, so the caller can tell a failed request from a
    // configuration.
    if (reply.Error) co_return std::nullopt;
    co_return ConfigValues{{"AOS_Version", reply.AOSVersion},
                           {"IOS_Version", reply.IOSVersion},
                           {"Discord", std::to_string(reply.Discord)},
                           {"Live", reply.Live ? "true" : "false"}};
}

namespace {

// An answer to an earlier purchase, which somebody on the way has kept, says nothing of this payment. So it is
// handed in once more, with the account as it is by then: the server takes a receipt once, and says so.
template <class CS>
Task<IPurchaseAccount::Answer> AnswerAsync(MainServerHandler& server, const PlayerDataManager& player,
                                           CS request) {
    // The request is a copy held by the coroutine, so it can be sent a second time after the
    // caller's own objects are gone.
    for (int tries = 0; tries < 2; tries++) {
        // Read before the send, because the account may change while the coroutine waits for the
        // reply.
        const int32_t known = player.PID();
        const auto reply = std::make_shared<typename CS::Reply>(co_await server.Send(request));
        // With a known PID of 7, an outdated reply that carries 7 or less is a kept one; with 8 it
        // brings news and counts.
        const bool isKept = reply->IsOutdated && reply->PID <= known;
        // The receipt is what lets the server recognise a repeat. A request without one is
        // therefore sent once, and its reply is returned whatever it says.
        if (!isKept || request.Receipts.empty()) co_return IPurchaseAccount::Answer{reply->Error, reply};
        co_await server.SettleDoubtAsync();
    }
    // Both replies were kept ones, so nothing is known of this payment. The caller gets a network
    // failure without a reply.
    co_return IPurchaseAccount::Answer{int32_t(eSendError::NetworkFailure)};
}

}  // namespace

// The rolling offer is looked at first, then the gacha, and only without either does the index of
// the row itself go to the server. This isn't a coroutine: it hands on the task of AnswerAsync.
Task<IPurchaseAccount::Answer> ServiceLinks::BuyAsync(const ShopData& row, IAPBuyItemExtraParam extra,
                                                      Payment payment) {
    if (const auto& offer = extra.RollingOffer)
        return AnswerAsync(_server, _player,
                           CS_RollingOfferBuy{.DataIndex = offer->RollingOfferDataIndex,
                                              .RewardIndex = offer->RewardIndex,
                                              .ShopIndex = offer->ShopDataIndex,
                                              .Receipts = payment.Receipt,
                                              .Price = payment.Price});
    if (const auto& gacha = extra.SpecialActorGacha)
        return AnswerAsync(_server, _player,
                           CS_SpecialActorGacha{.Index = gacha->GachaMainDataIndex,
                                                .ChoiceGroup = gacha->ActorGroup,
                                                .ShopIndex = gacha->ShopDataIndex,
                                                .Receipts = payment.Receipt,
                                                .Price = payment.Price});
    return AnswerAsync(_server, _player,
                       CS_IAPPurchase{.Index = row.Index, .Receipts = payment.Receipt, .Price = payment.Price});
}

bool ServiceLinks::IsActiveStudentIDPackage() const { return _player.Shop->IsActiveStudentIDPackage(); }

DateTime ServiceLinks::GetCurrentServerUTCTime() const { return _player.GetCurrentServerUTCTime(); }

std::optional<DateTime> ServiceLinks::IntensiveMajorEnd() const { return _player.Progress->IntensiveMajorEnd(); }

bool ServiceLinks::IsOnBoardingRunning() const {
    const auto event = _player.GetEventOnBoardingInfo();
    // Without an event nothing runs, and an active day equal to TOTAL_DAY is already past the end.
    return event && event->GetActiveDay() < EventOnBoardingData::TOTAL_DAY;
}

// The caller also has to register MainServerHandler and PlayerDataManager, which the constructor
// of ServiceLinks takes. They may come before or after this call, as long as they are there when
// MakeAll runs.
void AddOutsideServices(Services& services, const std::string& server,
                        const RemoteConfigController::Settings& settings) {
    services.Add<ServiceWindow, IServiceWindow>();
    services.Add<LocalSdks, ISdks>();
    services.Add<LocalEvents, IEvents>();
    services.Add<LocalAuthentication, IAuthentication>();
    services.Add<LocalAccountPicker, IAccountPicker>();
    // The address is captured by value, since the factory may run when the caller's string no
    // longer exists.
    services.Add<LocalRemoteConfig, IRemoteConfig>(
        [server] { return std::make_unique<LocalRemoteConfig>(server); });
    services.Add<LocalStore, IStore>();
    services.Add<LocalAds, IAds>();
    services.Add<LocalReminders, IReminders>();

    services.Add<LogCatcher>();
    services.Add<ServiceCommon>();
    services.Add<AuthService, ITokenSource>();
    services.Add<ServiceLinks, IConfigServer, IPurchaseAccount, IReminderAccount>();
    services.Add<RemoteConfigController::Settings>(
        [settings] { return std::make_unique<RemoteConfigController::Settings>(settings); });
    services.Add<RemoteConfigController>();
    services.Add<AdMediationController>();
    services.Add<InAppPurchasingController>();
    services.Add<PushMessageService>();
}
