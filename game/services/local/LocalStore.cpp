/*
 * Plays the part of a shop on the device itself: it prices products, asks the player in a window
 * and hands out a receipt for each sale. StartAsync has to come first, as BuyAsync finds only the
 * products that it has listed. A sale is open from BuyAsync until Confirm, and meanwhile the same
 * product can't be bought again. Open sales are written to a file at each change and read back by
 * the constructor, so Unconfirmed still tells of them after a restart.
 */
#include "game/services/local/LocalStore.h"

#include "engine/base/Text.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Device.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/services/local/LocalReceipt.h"
#include "game/services/local/LocalText.h"

namespace {

// A real store is told its prices. Here more costs more: the lowest price that covers what is in it.
Decimal DollarsFor(const ShopData& row) {
    // Where a row says how many of its diamonds are paid for, the others are a gift.
    const auto paid = std::ranges::find(row.ItemInfos, ItemTable::DIAEX_DEFINE_INDEX, &ItemInfo::DataIndex);
    // Whole cents, with fractions dropped: 100 paid diamonds add 150, 1000 gold adds 4, and an
    // item of another kind adds 200 whatever its count. The two EX rows add nothing by themselves.
    int32_t cents = 0;
    for (const ItemInfo& item : row.ItemInfos) {
        if (item.DataIndex == ItemTable::DIA_INDEX)
            cents += (paid == row.ItemInfos.end() ? item : *paid).Count * 3 / 2;
        else if (item.DataIndex == ItemTable::GOLD_INDEX)
            cents += item.Count / 250;
        else if (item.DataIndex != ItemTable::DIAEX_DEFINE_INDEX &&
                 item.DataIndex != ItemTable::GOLDEX_DEFINE_INDEX)
            cents += 200;
    }
    // The first step that covers the sum is taken: 150 cents pass 1 and stop at 2, which gives
    // 1.99. An empty row costs 0.99, and more than 2000 cents cost 49.99.
    for (const int32_t dollars : {1, 2, 5, 10, 20})
        if (cents <= dollars * 100) return *Decimal::Parse(Format("{0}.99", dollars - 1));
    return *Decimal::Parse("49.99");
}

}  // namespace

LocalStore::LocalStore(Device& device, IServiceWindow& window)
    : _file(device.DataFolder / "store" / "sales.json"),
      _device(device),
      _window(window) {
    _file.Read(_sales);
}

Task<std::string> LocalStore::StartAsync(std::vector<const ShopData*> products) {
    // The store's country is the device's.
    const auto [currency, toADollar] = _device.Language.ends_with("_JP")   ? std::pair("JPY", 100)
                                       : _device.Language.ends_with("_KR") ? std::pair("KRW", 1000)
                                                                           : std::pair("USD", 1);
    _products.clear();
    for (const ShopData* row : products) {
        _names[row->ProductId] = row->Name;
        // A price of 1.99 becomes 199 yen or 1990 won, and these are passed on as whole numbers.
        const Decimal price = DollarsFor(*row) * toADollar;
        _products.push_back({row->ProductId, toADollar == 1 ? price : price.To<int32_t>(), currency});
    }
    co_return "";
}

Task<IStore::Order> LocalStore::BuyAsync(std::string productId) {
    const auto product = std::ranges::find(_products, productId, &StoreProduct::Id);
    if (product == _products.end()) co_return Order{.Failure = eCustomPurchaseFailureReason::ProductUnavailable};
    if (_sales.Open.contains(productId))
        co_return Order{.Failure = eCustomPurchaseFailureReason::ExistingPurchasePending};

    static constexpr LocalText title{"Store", "ストア", "스토어", "商店"};
    static constexpr LocalText note{"Nobody takes real money here.", "実際の請求は発生しません。",
                                    "실제 금액은 청구되지 않습니다.", "不會實際收費。"};
    static constexpr LocalText pay{"Pay", "支払う", "결제", "付款"};
    const std::string name = TextTable::Get(_names[productId]);
    const std::string text = Format("{0}\n<size=44>{1} {2}</size>\n<size=22>{3}</size>", name, product->Price,
                                    product->CurrencyCode, note.Get());
    if (!co_await _window.AskAsync({title.Get(), text, pay.Get(), CancelText.Get()}))
        co_return Order{.Failure = eCustomPurchaseFailureReason::UserCancelled};

    const std::string receipt = ReceiptOf(product->CurrencyCode, Sha256::Of(SecureRandomBytes(32)));
    // The sale is on disk before the caller hears of it. If the game ends before it confirms, the
    // receipt is still there at the next start.
    _sales.Open[productId] = receipt;
    _file.Write(_sales);
    co_return Order{.Purchase = StorePurchase{productId, receipt}};
}

std::vector<StorePurchase> LocalStore::Unconfirmed() {
    std::vector<StorePurchase> purchases;
    for (const auto& [product, receipt] : _sales.Open) purchases.push_back({product, receipt});
    return purchases;
}

void LocalStore::Confirm(const StorePurchase& purchase) {
    _sales.Open.erase(purchase.ProductId);
    _file.Write(_sales);
}
