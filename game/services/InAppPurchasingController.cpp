/*
 * Sells shop rows for money, for an ad or for nothing, and sees that paid purchases reach the
 * player's account. BuyItem sends each row down the path of its currency; money goes through the
 * store and then DeliverAsync, which hands the receipt to the account and confirms it to the store
 * only afterwards. CheckPendingShopData sends leftover payments through the same DeliverAsync.
 * Both entries share one busy flag. What was chosen along with a product is kept in memory and on
 * disk until its purchase is settled.
 */
#include "game/services/InAppPurchasingController.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/fields/Record.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "game/data/ShopTables.h"
#include "game/services/AdMediationController.h"
#include "game/services/InTime.h"
#include "game/services/ServiceCommon.h"

namespace {

// Answers of the game server to a purchase.
constexpr int32_t ReceiptWasUsed = 406, MonthIsOver = 410;

}  // namespace

InAppPurchasingController::InAppPurchasingController(ShopTable& shop, IStore& store, IPurchaseAccount& account,
                                                     AdMediationController& ads, ServiceCommon& common,
                                                     Device& device)
    : _shop(shop),
      _store(store),
      _account(account),
      _ads(ads),
      _common(common),
      _file(device.DataFolder / "purchases.json") {
    // Brings back the choices of earlier runs, which payments still unconfirmed in the store may
    // need.
    ReadOwnFile(_file, [this](const std::string& text) {
        _extras = ParseRecord<decltype(_extras)>(text, _file.string());
    });
}

Task<bool> InAppPurchasingController::InitializePurchasing() {
    std::vector<const ShopData*> products;
    for (const ShopData* row : _shop.GetValues())
        if (row->CurrencyType == eCurrencyType::RealCash) products.push_back(row);
    // An empty string means success, so silence has to be given a text of its own to count as a
    // fault.
    const std::string fault =
        co_await InTime(_store.StartAsync(std::move(products)), std::string("No answer"), _life);
    if (!fault.empty()) _common.LogIAPPurchaseError(fault);
    // A later start that fails clears the flag again, and CheckPendingShopData then does nothing.
    co_return _isInitialized = fault.empty();
}

Task<InAppPurchasingController::Result> InAppPurchasingController::BuyItem(const ShopData& row,
                                                                           IAPBuyItemExtraParam extra) {
    // Also refuses while CheckPendingShopData is at work; otherwise both could deliver the same
    // payment at once. The row is held by reference over all the awaits, so it must outlive the
    // purchase.
    if (_busy.Any()) co_return Result{Reason::AlreadyExistsBuyItem};
    const Guard buying = _busy.Hold("BuyItem");
    auto outcome = co_await Settle(BuyNowAsync(row, std::move(extra)));
    if (outcome.WasCancelled) throw Cancelled();
    if (outcome.Value) co_return std::move(*outcome.Value);
    ReportError(outcome.Error);
    co_return Fail(Reason::CustonUnknown);
}

Task<InAppPurchasingController::Result> InAppPurchasingController::BuyNowAsync(const ShopData& row,
                                                                               IAPBuyItemExtraParam extra) {
    switch (row.CurrencyType) {
    case eCurrencyType::RealCash: co_return co_await BuyWithMoneyAsync(row, std::move(extra));
    case eCurrencyType::Free: break;
    case eCurrencyType::Ad:
        // Owners of the package skip the ad and go straight to the account.
        if (_account.IsActiveStudentIDPackage()) break;
        if (co_await _ads.ShowRewardedAsync() != eAdShowResult::Success) co_return Result{Reason::FailAdRewarded};
        break;
    default:
        LogError(Format("Row {0} of the shop has no currency that can be paid with", row.Index));
        co_return Fail(Reason::CustonUnknown);
    }
    // The payment stays empty: there is no receipt for a free row or an ad.
    Result result = Judge(co_await _account.BuyAsync(row, std::move(extra), {}));
    if (!result.Failure)
        row.CurrencyType == eCurrencyType::Ad ? _common.LogAdIAP(row.Index) : _common.LogFreeIAP(row.Index);
    co_return result;
}

Task<InAppPurchasingController::Result> InAppPurchasingController::BuyWithMoneyAsync(const ShopData& row,
                                                                                     IAPBuyItemExtraParam extra) {
    if (!FindProduct(row.ProductId)) co_return Fail(Reason::ProductUnavailable);
    // Paid for earlier and never arrived: nobody pays twice, and what was chosen last counts.
    for (const StorePurchase& purchase : _store.Unconfirmed()) {
        if (purchase.ProductId != row.ProductId) continue;
        // A call without a choice leaves the remembered one alone, so a retry can't wipe what the
        // payment was made for.
        if (extra.IsGiven()) Remember(row.ProductId, extra);
        co_return co_await DeliverAsync(purchase);
    }

    const Guard away = _common.IsIgnoreApplicationPauseWork.Hold("BuyItem");
    _common.LogIAPClick(row.Index);
    const IAPBuyItemExtraParam earlier = ExtraOf(row.ProductId);  // of a payment that still takes its time
    // Must be on disk before the store takes money. If it can't be written, nothing is bought.
    if (!Remember(row.ProductId, extra)) co_return Fail(Reason::CustonUnknown);
    const IStore::Order order = co_await _store.BuyAsync(row.ProductId);
    if (order.Purchase) co_return co_await DeliverAsync(*order.Purchase);
    // The new choice stays remembered here, because the payment may still go through and arrive
    // later among the unconfirmed ones.
    if (order.Failure == Reason::Deferred)
        co_return Fail(Reason::Deferred, "Product receipt for deferred purchase");
    // Nothing was paid, so the older choice returns. If ActorGroup 3 was waiting and the player
    // picks 7 but cancels, 3 is put back; if there was none, the entry is erased.
    Remember(row.ProductId, earlier);
    co_return Fail(order.Failure);
}

Task<InAppPurchasingController::Result> InAppPurchasingController::DeliverAsync(StorePurchase purchase) {
    const ShopData* row = _shop.FindByProductId(purchase.ProductId);
    if (!row) co_return Fail(Reason::SignatureInvalid, "Product data is null");

    const IAPBuyItemExtraParam extra = ExtraOf(purchase.ProductId);
    // Only the device that paid knows for which hero. Elsewhere the player has to choose again.
    if (row->IsSpecialActorGacha && !extra.SpecialActorGacha) co_return Result{Reason::ExistingPurchasePending};

    const StoreProduct* product = FindProduct(purchase.ProductId);
    Result result =
        Judge(co_await _account.BuyAsync(*row, extra, {purchase.Receipt, product ? product->Price : 0}));
    // Whatever else went wrong, the store brings the purchase again.
    if (result.Failure && result.Failure != Reason::AlreadyExistsReceipts) co_return result;
    // Not before the account has answered, or a crash in between would lose the payment. The
    // choice is forgotten after this, since the other order could leave a payment without its
    // choice.
    _store.Confirm(purchase);
    Remember(purchase.ProductId, {});
    // Skipped for a used receipt, so that one purchase isn't reported as revenue twice.
    if (!result.Failure) {
        _common.SendPurchaseEvent(purchase, product);
        _common.LogIAP(row->Index);
    }
    co_return result;
}

// Logs every error code of the server and maps it to a reason. Only codes without a reason of
// their own keep their number in the result.
InAppPurchasingController::Result InAppPurchasingController::Judge(IPurchaseAccount::Answer answer) {
    if (answer.Error == 0) return {.Reply = std::move(answer.Reply)};
    _common.LogIAPPurchaseError(std::to_string(answer.Error));
    if (answer.Error == ReceiptWasUsed) return {Reason::AlreadyExistsReceipts};
    if (answer.Error == MonthIsOver) return {Reason::OverPurchaseMonth};
    return {Reason::ServerError, answer.Error};
}

InAppPurchasingController::Result InAppPurchasingController::Fail(Reason reason, std::string why) {
    // Without a text of its own, the name of the reason is logged. Results built directly, such as
    // AlreadyExistsBuyItem, bypass this log.
    _common.LogIAPPurchaseError(why.empty() ? std::string(EnumName(reason)) : why);
    return {reason};
}

Task<std::vector<const ShopData*>> InAppPurchasingController::CheckPendingShopData() {
    std::vector<const ShopData*> granted;
    if (!_isInitialized || _busy.Any()) co_return granted;
    const Guard delivering = _busy.Hold("Pending");
    // Unconfirmed returns a list by value, so confirming purchases inside the loop doesn't disturb
    // it. One that fails is left out and the next still gets its turn.
    for (const StorePurchase& purchase : _store.Unconfirmed())
        if (const Result result = co_await DeliverAsync(purchase); !result.Failure)
            granted.push_back(_shop.FindByProductId(purchase.ProductId));
    co_return granted;
}

IAPBuyItemExtraParam InAppPurchasingController::ExtraOf(const std::string& productId) const {
    const auto found = _extras.find(productId);
    return found == _extras.end() ? IAPBuyItemExtraParam() : found->second;
}

// On disk as well: a purchase that comes after a crash must still know what it was for.
bool InAppPurchasingController::Remember(const std::string& productId, const IAPBuyItemExtraParam& extra) {
    // An empty choice means forgetting. If there was nothing to forget, the file is already right
    // and isn't written again.
    if (extra.IsGiven())
        _extras[productId] = extra;
    else if (!_extras.erase(productId))
        return true;
    try {
        ReplaceFile(_file, ToJson(_extras).Write());
        return true;
    } catch (const std::runtime_error& error) {
        LogError(error.what());
        return false;
    }
}

bool InAppPurchasingController::HoldsPaymentFor(const ShopData& row) const {
    return std::ranges::count(_store.Unconfirmed(), row.ProductId, &StorePurchase::ProductId) > 0;
}

bool InAppPurchasingController::AwaitsChoice(const ShopData& row) const {
    // Mirrors the check in DeliverAsync that answers ExistingPurchasePending; the two have to
    // change together.
    return row.IsSpecialActorGacha && HoldsPaymentFor(row) && !ExtraOf(row.ProductId).SpecialActorGacha;
}

const StoreProduct* InAppPurchasingController::FindProduct(const std::string& id) const {
    for (const StoreProduct& product : _store.Products())
        if (product.Id == id) return &product;
    return nullptr;
}

std::string InAppPurchasingController::GetPriceFullText(const ShopData& row) const {
    // Answered before the lookup, since only RealCash rows are registered with the store and a
    // free one would end as "ERROR".
    if (row.CurrencyType == eCurrencyType::Free) return "FREE";
    const StoreProduct* product = FindProduct(row.ProductId);
    return product ? product->Price.Text() + " " + product->CurrencyCode : "ERROR";
}

std::string InAppPurchasingController::GetCurrencyCode() const {
    // The first product speaks for the whole store.
    std::string code = _store.Products().empty() ? "" : _store.Products().front().CurrencyCode;
    // Capitals let the country checks compare directly: "krw" becomes "KRW". The cast is needed
    // because toupper is undefined for negative values.
    for (char& letter : code) letter = char(std::toupper(uint8_t(letter)));
    return code;
}
