/*
 * Works out what each item costs by itself and compares the contents of every shop row that claims
 * a value with the row's price. SinglePrices starts from real prices for diamonds and gold and
 * goes on through tickets, trades, dishes and books. The order matters, since each step pays with
 * prices found before it. ContentsOf replaces a pass by the rewards it stands for.
 */
#include "engine/base/TestFolder.h"
#include "engine/platform/Device.h"
#include "game/data/GachaTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "game/data/TestSeason.h"
#include "game/services/local/LocalStore.h"

// Holds what the season's offers say of themselves against its own prices.

namespace {

struct SeasonPrices : SeasonTest, IServiceWindow {
    // Declared before the store, which is built from it.
    std::unique_ptr<Device> Phone = Device::Make(TestFolder());
    LocalStore Store{*Phone, *this};

    // No frames run in this fixture, so the store has to be ready at once.
    SeasonPrices() { EXPECT_TRUE(Store.StartAsync(Service<ShopTable>().GetValues()).Done()); }
    Task<bool> AskAsync(Question) override { co_return false; }

    float PriceOf(const ShopData& row) const {
        // The row must be sold for a product that the store lists.
        return std::ranges::find(Store.Products(), row.ProductId, &StoreProduct::Id)->Price.ToFloat();
    }

    // What one of each thing costs by itself. Of several places to buy it the first counts: the cafeteria sells
    // only what it happens to have.
    std::map<int32_t, float> SinglePrices() const {
        const auto& shop = Service<ShopTable>();
        std::map<int32_t, float> prices;
        // The smallest sizes, without the gift of a first purchase.
        const int32_t diamonds = shop.FindSelling(ItemTable::DIA_INDEX)->MultipleIndex;
        for (const ShopData* row : {shop.FindByShopIndex(diamonds), shop.FindSelling(ItemTable::GOLD_INDEX)})
            prices[row->ItemInfos[0].DataIndex] = PriceOf(*row) / float(row->ItemInfos[0].Count);

        // The price of one is the cost of the trade divided by the number received: with diamonds
        // at 0.01, two boxes for 300 diamonds cost 1.50 each. A trade paid with something that has
        // no price yet is skipped, and an item that already has a price keeps it.
        const auto sells = [&prices](const ItemInfo& item, const ItemInfo& cost) {
            const auto paid = prices.find(cost.DataIndex);
            const bool isOneOfMany = item.ExtraData.index() != 0;  // a card, say
            if (paid != prices.end() && !isOneOfMany)
                prices.emplace(item.DataIndex, paid->second * float(cost.Count) / float(item.Count));
        };
        // Tickets are priced in diamonds. They come before the trades, so that a trade can be paid
        // with them.
        for (const GachaKind& kind : GachaKind::WithTickets())
            prices[kind.Ticket] =
                prices[ItemTable::DIA_INDEX] * float(Service<GachaMainTable>().PriceOf(kind.Ticket));
        for (const ShopTreasureData& trade : Service<ShopTreasureTable>())
            sells(trade.ItemInfo, trade.ReqItemInfo);
        // After the treasure trades, whose prices therefore win.
        for (const RandomBoxData& dish : Service<RandomBoxTable>()) sells(dish.BoxItemInfo, dish.ReqItemInfo);

        float ofExp = 0;  // a larger book is a pile of the smallest
        for (const ItemData& book : Service<ItemTable>()) {
            if (book.ItemType != eItemType::ActorExpUp) continue;
            const float exp = book.Value1;
            // The first book needs a price from the steps above, as the rate starts at 0. If 100
            // experience cost 0.10, the rate is 0.001, and a book of 1000 gets 1.00. A book that
            // already has a price keeps it and sets the rate for the next.
            ofExp = prices.emplace(book.Index, ofExp * exp).first->second / exp;
        }
        return prices;
    }

    // Of a pass, all that it brings until its last level.
    static std::vector<ItemInfo> ContentsOf(const ShopData& row) {
        const auto ofPass = [](const auto& pass) {
            std::vector<ItemInfo> items;
            for (const auto& reward : pass.Rewards) items.push_back(reward.ItemInfo2);
            return items;
        };
        // The first pass found stands for the whole row; its other items are not added.
        for (const ItemInfo& item : row.ItemInfos) {
            const int32_t pass = item.Value1.To();
            switch (item.Data->ItemType) {
            case eItemType::BuyActorPassDefine: return Service<ActorPassTable>().Find(pass)->Reward2Infos;
            case eItemType::BuyBattlePass2: return Service<BattlePassTable>().begin()->Reward3Infos;
            case eItemType::BuyStoryStagePassDefine: return ofPass(*Service<StoryStagePassTable>().Find(pass));
            case eItemType::BuyAcademyPassDefine: return ofPass(*Service<AcademyPassTable>().Find(pass));
            default: break;
            }
        }
        return row.ItemInfos;
    }
};

}  // namespace

TEST_F(SeasonPrices, NoOfferClaimsMoreValueThanItHas) {
    const std::map<int32_t, float> prices = SinglePrices();
    for (const ShopData* row : Service<ShopTable>().GetValues()) {
        // Such a row claims nothing.
        if (row->EfficiencyRate == 0) continue;
        float worth = 0;
        // Items without a single price add nothing, so the worth is rather too low than too high.
        for (const ItemInfo& item : ContentsOf(*row))
            if (const auto price = prices.find(item.DataIndex); price != prices.end())
                worth += price->second * float(item.Count);
        // Cut to a whole percent: contents worth 12.50 at a price of 5.00 make 250, and 249.9
        // would become 249.
        const auto value = int32_t(100 * worth / PriceOf(*row));
        // The loop goes on after a fault, so one run collects them all.
        if (row->EfficiencyRate > value)
            Faults.push_back(Format("Shop.tsv, row {0} claims {1}% value, and has {2}%", row->Index,
                                    row->EfficiencyRate, value));
    }
}
