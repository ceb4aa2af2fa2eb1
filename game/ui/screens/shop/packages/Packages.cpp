/*
 * Makes cards out of shop rows and carries out what their buttons ask. Sell ties a list of cards
 * to a screen: a tap leads to BuyAsync, the named buttons to Preview or ClaimDailyRewardAsync.
 * After a purchase or a claim, the screen hears of it through WhenChanged if it is still open, and
 * then the rewards are shown. They run on the _life of Packages and not on that of the screen, so
 * they go on when the screen closes.
 */
#include "game/ui/screens/shop/packages/Packages.h"

#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

PackageCellInfo Packages::CardOf(const ShopData& row) const {
    PackageCellInfo card;
    card.Data = &row;
    card.PackageName = TextTable::Get(row.Name);
    card.Cost = _purchases.PriceLabel(row);
    card.TextEfficiency = _purchases.ValueText(&row);
    // The student card lists fixed benefits, not the row's items, and its end comes from the
    // player's data. It returns before the limit and the sold out check, so IsSoldOut stays false
    // and a tap leads to BuyAsync.
    if (row.PackageType == ePackageType::StudentID) {
        card.ItemCellInfos = StudentBenefits();
        card.End = _player.Shop->TryGetedStudentIDPackageExpireTime();
        card.IsActivePackage = _player.Shop->IsActiveStudentIDPackage();
        card.IsGetedDailyReward = _player.Shop->TryGetedStudentIDPackageDailyReward().value_or(false);
        return card;
    }
    for (const ItemInfo& item : row.ItemInfos) card.ItemCellInfos.push_back({item});
    // Without a limit the text stays empty, and the card hides it.
    if (row.LimitCount > 0)
        card.LimitBuyCount = Format(TextTable::Get("UI_Shop_Purchase_LimitCount"), row.LimitCount);
    card.End = _purchases.EndOf(row);
    card.IsSoldOut = _purchases.IsSoldOut(row);
    return card;
}

std::vector<PackageCellInfo> Packages::CardsOf(std::span<const ShopData* const> rows) const {
    std::vector<PackageCellInfo> cards;
    // Only a row with the EndTime reset is dropped when sold out; others stay and show as sold
    // out.
    for (const ShopData* row : rows)
        if (row->ResetTiming != eShopResetTiming::EndTime || !_purchases.IsSoldOut(*row))
            cards.push_back(CardOf(*row));
    return cards;
}

DateTime Packages::NextEndOf(Rows<PackageCellInfo>& cards) const {
    // The ends are in UTC, so the time they are compared with must be too.
    const DateTime now = _player.GetCurrentServerUTCTime();
    DateTime next = DateTime::Largest();
    // Ends that have passed are skipped, or the result would lie in the past. At 12:00, ends of
    // 11:00, 15:00 and 18:00 give 15:00.
    for (const PackageCellInfo& card : cards)
        if (card.End && *card.End > now) next = std::min(next, *card.End);
    return next;
}

std::vector<PackageItemCellInfo> Packages::StudentBenefits() const {
    // The result is used unchecked, so the item table must hold all four items below.
    const auto one = [this](int32_t item) { return *_items.CreateItemInfo(item, 1); };
    return {{one(ItemTable::REMOVEAD_INDEX), "UI_StudentID_NoAd", false},
            {one(ItemTable::STUDENTIDDAILYDIA_INDEX), "UI_StudentID_Daily", false},
            {one(ItemTable::STUDENTIDBUFF_INDEX), "UI_StudentID_Buff", false},
            {one(ItemTable::STUDENTIDBATTLEREBIRTH_INDEX), "UI_StudentID_Revival"}};
}

// Each of them once, whether the server names it or not.
RewardInfos Packages::WithStudentBenefits(const RewardInfos& rewards) const {
    const auto benefits = StudentBenefits();
    // The benefits go in first, then the rewards that are not among them. If the server sends one
    // benefit and one other item, the list has five entries: four benefits and the other.
    RewardInfos all;
    for (const auto& benefit : benefits) all.push_back(std::make_shared<ItemInfo>(benefit.Info));
    for (const auto& reward : rewards) {
        const auto* item = dynamic_cast<const ItemInfo*>(reward.get());
        // Reads item unchecked, so the test for null must stay first in the condition below. A
        // reward that is no ItemInfo is kept as it is.
        const auto isSame = [item](const auto& benefit) { return benefit.Info.DataIndex == item->DataIndex; };
        if (!item || std::ranges::none_of(benefits, isSame)) all.push_back(reward);
    }
    return all;
}

void Packages::Sell(CallUIEvent& it, Rows<PackageCellInfo>& cards, Selling how) {
    // Keeps a reference to the screen's event, so the cards must not be tapped after it is gone.
    // The task gets the row, not the card, because WhenChanged may lead to the cards being
    // replaced while it runs.
    cards.WhenTapped = [this, &it, how](const PackageCellInfo& card) {
        if (card.IsSoldOut)
            _boxes.Tell("UI_Shop_DailyPackage_Sold_Title", "UI_Shop_DailyPackage_Sold_Content");
        else
            it.Life.Start(BuyAsync(it, *card.Data, how));
    };
    cards.WhenPressed = [this, &it, how](const PackageCellInfo& card, std::string_view button) {
        if (button == "SkinPreview") Preview(*card.Data);
        if (button == "DailyReward") it.Life.Start(ClaimDailyRewardAsync(it, *card.Data, how));
    };
}

Task<> Packages::BuyAsync(CallUIEvent& it, const ShopData& row, Selling how) {
    const auto granted = [&](RewardInfos rewards) {
        // The callback may reach into the screen's event, as the package pop-up does, so it must
        // not run once that is closed.
        if (how.WhenChanged && !it.Closed()) how.WhenChanged(row);
        const bool isStudentID = row.PackageType == ePackageType::StudentID;
        // On _life, since the pop-up may close as soon as its last package is bought.
        _life.Start(CelebrateAsync(isStudentID ? WithStudentBenefits(rewards) : std::move(rewards)));
    };
    co_await _purchases.BuyAsync(it, &row, {.WhenGranted = granted, .AsksAlways = how.AsksAlways});
}

// One package may lead to the offer of another.
Task<> Packages::CelebrateAsync(RewardInfos rewards) {
    // Waits for the rewards, so that the next offer comes after them and not on top.
    co_await ShowRewardsAsync(_boxes.UI(), std::move(rewards), _life);
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::PackageBuy);
}

Task<> Packages::ClaimDailyRewardAsync(CallUIEvent& it, const ShopData& row, Selling how) {
    // When the player's data has no answer, the reward counts as not taken and the server is
    // asked.
    if (_player.Shop->TryGetedStudentIDPackageDailyReward().value_or(false)) {
        _boxes.Tell("UI_StudentID_Reward_Receive_Title", "UI_StudentID_Reward_Receive");
        co_return;
    }
    // The request goes on if the player leaves the screen, which is why Closed is checked after
    // it.
    const auto reply =
        co_await RequestAsync(it, _server, CS_IAPStudentPackage{.Index = row.ShopIndex}, {.OutlivesScreen = true});
    // Without a reply nothing has changed here: the card stays and no reward is shown.
    if (!reply) co_return;
    if (how.WhenChanged && !it.Closed()) how.WhenChanged(row);
    _life.Start(ShowRewardsAsync(_boxes.UI(), _player.Items->ToRewardInfos(reply->RewardInfos), _life));
}

void Packages::Preview(const ShopData& row) {
    // Extra gives a pointer, and the first item where it is not null is previewed. A package
    // without a skin opens nothing.
    const auto item = std::ranges::find_if(row.ItemInfos, &ItemInfo::Extra<ActorSkinData>);
    if (item != row.ItemInfos.end()) _boxes.UI().Open<UISkinPreviewModel>(item->Extra<ActorSkinData>());
}
