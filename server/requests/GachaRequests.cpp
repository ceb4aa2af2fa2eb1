/*
 * Answers the requests to draw from banners and to buy the tickets for it. Tickets, ads and a
 * bought product are three ways to pay, and they meet in Draw, which picks a block by weight and
 * then an item from it. The account keeps a record for each banner with the misses since the
 * featured block, the total of draws, the ads used and the rewards collected. CountDraws raises
 * the total that BonusReward later pays for.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/GachaTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/net/requests/GachaRequests.h"
#include "game/player/PlayerItems.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/Sales.h"

namespace {

constexpr int32_t ManyDraws = 10;

// The index may come straight from a request; one without a row ends the request here.
const GachaMainData& BannerOf(int32_t index) { return Change::Need(Service<GachaMainTable>().Find(index)); }
const GachaBlockData& Block(int32_t index) { return Change::Need(Service<GachaBlockTable>().Find(index)); }

// One that is drawn from for tickets and ads: while it runs, and while there is room for a weapon.
const GachaMainData& OpenBanner(Change& change, int32_t index) {
    const GachaMainData& banner = BannerOf(index);
    Change::Require(change.IsRunning(banner.StartTime, banner.EndTime), eErrorCode::FailGachaEndTime);
    // These banners are paid for with a product and have their own handler, so tickets and ads
    // must not open them.
    Change::Require(banner.GachaType != eGachaType::ActorSpecial);
    const int32_t room = PlayerView(change.Account, change.Now).Items->GetMaxEquipInventoryCount();
    // One free place is enough, also for ten draws.
    Change::Require(std::ssize(change.Account.EquipInfos) < room);
    return banner;
}

// Returns the number of the block, not its position. The weights are in the order of
// banner.Blocks, so the position drawn fits both lists.
int32_t DrawBlock(const GachaMainData& banner) {
    std::vector<int32_t> weights;
    // Chances become whole weights of a millionth: 0.015 turns into 15000. Rounding matters
    // because a product such as 14999.9999 would otherwise be cut to 14999.
    for (const int32_t block : banner.Blocks) weights.push_back(int32_t(std::lround(Block(block).Chance * 1e6)));
    Change::Require(!weights.empty());
    return banner.Blocks[size_t(CRandom.Range(weights))];
}

// The total is kept for each banner, while the missions count draws twice: once for any banner and
// once for its kind.
void CountDraws(Change& change, const GachaMainData& banner, int32_t count) {
    change.Account.GachaInfos[banner.Index].TotalCounter += count;
    change.Count(eAchievementMissionType::GachaCount, count);
    change.Count(Change::Need(GachaKind::Of(banner.GachaType)).Mission, count);
}

// Whoever has missed the featured block often enough gets it for certain.
void Draw(Change& change, const GachaMainData& banner, int32_t count) {
    // A reference into the record, so misses carry over from one request to the next.
    int32_t& misses = change.Account.GachaInfos[banner.Index].BonusCounter;
    for (int32_t i = 0; i < count; i++) {
        // With a BonusCount of 3, two misses leave 2; the third draw raises it to 3 and is due. A
        // BonusCount of 0 skips the increment as well, so nothing is ever due.
        const bool isDue = banner.BonusCount > 0 && ++misses >= banner.BonusCount;
        const int32_t block = isDue ? banner.BonusBlock : DrawBlock(banner);
        // A featured block that comes by luck starts the count over too, not just one that was
        // due.
        if (block == banner.BonusBlock) misses = 0;
        change.Grant(CRandom.GetRandom(Block(block).ItemInfos));
    }
    CountDraws(change, banner, count);
}

void Gacha(Change& change, const CS_Gacha& request, SC_Gacha&) {
    const GachaMainData& banner = OpenBanner(change, request.Index);
    const int32_t count = request.Count;
    Change::Require(count == 1 || count == ManyDraws);
    // Paid before drawing, and one ticket for each draw: ten at once are no cheaper.
    change.Spend(Change::Need(GachaKind::Of(banner.GachaType)).Ticket, count);
    Draw(change, banner, count);
}

void AdGacha(Change& change, const CS_AdGacha& request, SC_AdGacha&) {
    const GachaMainData& banner = OpenBanner(change, request.Index);
    // Compares the old value and then counts the ad. With a limit of 2, the values 0 and 1 pass
    // and 2 is refused.
    Change::Require(change.Account.GachaInfos[banner.Index].DailyAdGacha++ < banner.DailyAdGacha);
    Draw(change, banner, 1);
    change.Count(eAchievementMissionType::AdViewCount);
}

// Bought with a product: ten draws, the first of which is the featured hero that the player has chosen.
void SpecialActorGacha(Change& change, const CS_SpecialActorGacha& request, SC_SpecialActorGacha&) {
    const GachaMainData& banner = BannerOf(request.Index);
    const ShopData& product = Change::Need(Service<ShopTable>().Find(request.ShopIndex));
    // Ties the product to the banner, so that buying one product cannot open another banner.
    Change::Require(banner.GachaType == eGachaType::ActorSpecial && banner.GachaTypeValue1 == product.ShopIndex);
    Sell(change, product, request.Receipts, request.Price);

    const auto& heroes = Block(banner.BonusBlock).ItemInfos;
    // The choice has to be among the items of the featured block, where Value1 names the hero's
    // group.
    const auto chosen = std::ranges::find(heroes, Decimal(request.ChoiceGroup), &ItemInfo::Value1);
    Change::Require(chosen != heroes.end());
    change.Grant(*chosen);
    // The chosen hero did not come through Draw, so it is counted here: 1 + 9 make the ten. It
    // leaves the count of misses as it is.
    CountDraws(change, banner, 1);
    Draw(change, banner, ManyDraws - 1);
}

// The next of the rewards for having drawn so many times.
void BonusReward(Change& change, const CS_GachaBonusReward& request, SC_GachaBonusReward&) {
    const GachaMainData& banner = BannerOf(request.Index);
    // BonusGeted is the index of the next reward, so rewards come in order and one for each
    // request. With rewards at 10 and 30 draws and a total of 35, two requests are needed.
    GachaServerInfo& drawn = change.Account.GachaInfos[banner.Index];
    Change::Require(size_t(drawn.BonusGeted) < banner.BonusItemInfos.size());
    // The index moves on before the total is checked, which relies on a failed Require dropping
    // the changes made so far.
    const GachaBonusItemInfo& reward = banner.BonusItemInfos[size_t(drawn.BonusGeted++)];
    Change::Require(drawn.TotalCounter >= reward.GachaCount);
    change.Grant(reward);
}

void BuyTicket(Change& change, const CS_GachaBuyTicket& request, SC_GachaBuyTicket&) {
    const int32_t ticket = request.Index, count = request.Count;
    const int32_t price = Service<GachaMainTable>().PriceOf(ticket);
    // A price of 0 means that the item is not for sale as a ticket.
    Change::Require(count > 0 && price > 0);
    // Widened before multiplying: 100000 tickets at 30000 would be 3000000000, more than 32 bits
    // hold.
    change.Spend(ItemTable::DIA_INDEX, int64_t(count) * price);
    change.Grant(ticket, count);
}

}  // namespace

// The table is made once, and a handler has to be listed in it to be reached.
const RequestTable& GachaRequests() {
    static const RequestTable table = {
        On<Gacha>(), On<AdGacha>(), On<SpecialActorGacha>(), On<BonusReward>(), On<BuyTicket>(),
    };
    return table;
}
