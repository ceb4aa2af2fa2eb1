#pragma once

#include <filesystem>
#include <map>

#include "engine/base/Reasons.h"
#include "game/services/Providers.h"

class AdMediationController;
class Device;
class ServiceCommon;
class ShopTable;
struct ISC_Common;

// A step of a rolling offer, bought through a product.
struct IAPBuyItemRollingOffer {
    int32_t RollingOfferDataIndex = 0, RewardIndex = 0, ShopDataIndex = 0;
    FIELDS(RollingOfferDataIndex, RewardIndex, ShopDataIndex)
};
// The hero that the player has chosen with a product.
struct IAPBuySpecialActorGacha {
    int32_t GachaMainDataIndex = 0, ShopDataIndex = 0, ActorGroup = 0;
    FIELDS(GachaMainDataIndex, ShopDataIndex, ActorGroup)
};
// What is bought beside the product itself: at most one of them.
struct IAPBuyItemExtraParam {
    std::optional<IAPBuyItemRollingOffer> RollingOffer;
    std::optional<IAPBuySpecialActorGacha> SpecialActorGacha;
    FIELDS(RollingOffer, SpecialActorGacha)
    bool IsGiven() const { return RollingOffer || SpecialActorGacha; }
};

// Has the game server put what was bought into the account.
class IPurchaseAccount {
public:
    struct Payment {
        std::string Receipt;  // none for what is free
        Decimal Price;
    };
    struct Answer {
        int32_t Error = 0;
        std::shared_ptr<const ISC_Common> Reply;  // applied already
    };
    virtual ~IPurchaseAccount() = default;
    virtual Task<Answer> BuyAsync(const ShopData& row, IAPBuyItemExtraParam extra, Payment payment) = 0;
    virtual bool IsActiveStudentIDPackage() const = 0;  // spares its owner the ads
};

// Sells the rows of the shop: for money, for an ad, for nothing. What was paid for is kept by the store until the
// account has it, whatever happens in between.
class InAppPurchasingController {
public:
    InAppPurchasingController(ShopTable& shop, IStore& store, IPurchaseAccount& account,
                              AdMediationController& ads, ServiceCommon& common, Device& device);

    // With the shop's present rows: again when the tables have been loaded. False when there is no store, or when
    // it says nothing.
    Task<bool> InitializePurchasing();
    bool IsInitialized() const { return _isInitialized; }

    struct Result {
        std::optional<eCustomPurchaseFailureReason> Failure;  // nothing: bought
        int32_t Error = 0;                                    // of the game server, with ServerError
        std::shared_ptr<const ISC_Common> Reply;              // what the account got
    };
    // One at a time: who comes meanwhile is told so.
    Task<Result> BuyItem(const ShopData& row, IAPBuyItemExtraParam extra = {});

    // For the lobby: hands out what was paid for earlier and never arrived. The rows that the account now has.
    Task<std::vector<const ShopData*>> CheckPendingShopData();

    // The store holds a payment for it that the account has not got yet: buying it costs nothing more.
    bool HoldsPaymentFor(const ShopData& row) const;
    // And it can't come by itself: only the device that has paid knows for which hero, and this is another one.
    bool AwaitsChoice(const ShopData& row) const;

    // "4.99 USD", "FREE", or "ERROR" for what the store does not sell.
    std::string GetPriceFullText(const ShopData& row) const;
    std::string GetCurrencyCode() const;  // in capitals; empty without a store
    bool IsCountryKOR() const { return GetCurrencyCode() == "KRW"; }
    bool IsCountryJP() const { return GetCurrencyCode() == "JPY"; }

private:
    using Reason = eCustomPurchaseFailureReason;
    Task<Result> BuyNowAsync(const ShopData& row, IAPBuyItemExtraParam extra);
    Task<Result> BuyWithMoneyAsync(const ShopData& row, IAPBuyItemExtraParam extra);
    Task<Result> DeliverAsync(StorePurchase purchase);
    Result Judge(IPurchaseAccount::Answer answer);
    Result Fail(Reason reason, std::string why = "");
    IAPBuyItemExtraParam ExtraOf(const std::string& productId) const;
    bool Remember(const std::string& productId, const IAPBuyItemExtraParam& extra);
    const StoreProduct* FindProduct(const std::string& id) const;

    ShopTable& _shop;
    IStore& _store;
    IPurchaseAccount& _account;
    AdMediationController& _ads;
    ServiceCommon& _common;
    const std::filesystem::path _file;
    std::map<std::string, IAPBuyItemExtraParam> _extras;  // by product, until the account has it
    bool _isInitialized = false;
    Reasons _busy;
    Scope _life;
};
