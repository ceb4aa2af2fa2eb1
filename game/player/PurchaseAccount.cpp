/*
 * Sends a store purchase to the server as one of three requests and returns the outcome in a
 * common form. BuyAsync picks the request by what the extra parameter holds, and ToAnswer wraps
 * the typed reply with its error code.
 */
#include "game/player/PurchaseAccount.h"

#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"

namespace {

template <class SC>
IPurchaseAccount::Answer ToAnswer(SC reply) {
    // Read before the reply is moved into the shared pointer, after which it must not be relied
    // on.
    const int32_t error = reply.Error;
    return {error, std::make_shared<SC>(std::move(reply))};
}

}  // namespace

Task<IPurchaseAccount::Answer> PurchaseAccount::BuyAsync(const ShopData& row, IAPBuyItemExtraParam extra,
                                                         Payment payment) {
    // A rolling offer goes before a gacha if both are set; with neither, the plain purchase by
    // row.Index is sent.
    if (const auto& offer = extra.RollingOffer)
        co_return ToAnswer(co_await _server.Send_CS_RollingOfferBuy(offer->RollingOfferDataIndex,
                                                                    offer->RewardIndex, offer->ShopDataIndex,
                                                                    payment.Receipt, payment.Price));
    if (const auto& gacha = extra.SpecialActorGacha)
        co_return ToAnswer(co_await _server.Send_CS_SpecialActorGacha(
            gacha->GachaMainDataIndex, gacha->ActorGroup, gacha->ShopDataIndex, payment.Receipt, payment.Price));
    co_return ToAnswer(co_await _server.Send_CS_IAPPurchase(row.Index, payment.Receipt, payment.Price));
}

bool PurchaseAccount::IsActiveStudentIDPackage() const { return _player.IsActiveStudentIDPackage(); }
