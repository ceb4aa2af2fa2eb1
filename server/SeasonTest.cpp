/*
 * Holds the season's tables against what the server does with them: whether replies can show the
 * rewards, whether shops, stages, banners and passes work to the end, and whether draws, seasons
 * and rankings keep to their rules. Most tests make an Account for a chosen moment, open a Change
 * on it, let Carry run a request, and then read the error, the granted rewards or the account's
 * own records. What a request costs or requires is usually written straight into the account
 * instead of being played for. The first test needs no account, as it compares the rewards in the
 * tables with the types of the replies.
 */
#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/ActorTables.h"
#include "game/data/BattleScores.h"
#include "game/data/CostumeTables.h"
#include "game/data/EventTables.h"
#include "game/data/GachaTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/data/TableExtension.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/net/requests/EventRequests.h"
#include "game/net/requests/GachaRequests.h"
#include "game/net/requests/GearRequests.h"
#include "game/net/requests/PassRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/ProgressRecords.h"
#include "server/Requests.h"
#include "server/TestServedSeason.h"

// The server with the season that people play.

namespace {

struct ServedSeason : TestServedSeason {
    template <class SC>
    void ExpectAllCarried(std::string_view table);
};

// Heroes, cards, gear and stamina reach the player as records, for which not every reply has a place. What it has
// none for would be in the account without being seen.
template <class SC>
void ExpectCarried(std::string_view where, const ItemInfo& reward) {
    // An item that isn't in the table is treated like one of type None, and passes as one that
    // needs no record.
    const ItemData* item = Service<ItemTable>().Find(reward.DataIndex);
    // Such a box is opened as it is granted, so its contents have to fit into the same reply and
    // are checked in its place. Value1 names the group of its prizes. A box inside a box is
    // followed too, so none may lead back to itself.
    if (item && item->ItemType == eItemType::RandomBoxOpen)
        for (const ItemInfo& prize : Service<RandomBoxTable>().GetBoxItemInfos(reward.Value1.To<int32_t>()))
            ExpectCarried<SC>(where, prize);
    // A reply can tell of heroes, cards or gear only if it is built on the part that carries their
    // records, and that shows in its base classes. Stamina has two such parts, and either will do.
    const bool isCarried = [&] {
        switch (item ? item->ItemType : eItemType::None) {
        case eItemType::Actor: return std::is_base_of_v<WithCharacters, SC>;
        case eItemType::Card: return std::is_base_of_v<WithCards, SC>;
        case eItemType::Equip: return std::is_base_of_v<WithEquips, SC>;
        case eItemType::Gem: return std::is_base_of_v<WithGems, SC>;
        case eItemType::CostumeDefine:
        case eItemType::CostumeLinker: return std::is_base_of_v<WithCostumes, SC>;
        case eItemType::Stamina:
            return std::is_base_of_v<WithStamina, SC> || std::is_base_of_v<WithMailedStamina, SC>;
        default: return true;
        }
    }();
    EXPECT_TRUE(isCarried) << where << " grants " << reward.DataIndex << ":" << reward.Count << ":"
                           << reward.Value1.Text() << ", which SC_" << EnumName(SC::Type) << " can't tell";
}
template <class SC>
void ExpectCarried(std::string_view where, const std::vector<ItemInfo>& rewards) {
    // Checks each reward by itself, so one that has no place doesn't hide the next.
    for (const ItemInfo& reward : rewards) ExpectCarried<SC>(where, reward);
}
template <class SC>
void ServedSeason::ExpectAllCarried(std::string_view table) {
    // The table is found by its name, which has to be one that AllTables knows. Its entry then
    // visits every item in it, so rewards in new columns are checked without a change here.
    const auto entry = std::ranges::find(AllTables(), table, &TableEntry::Name);
    entry->EachItem(entry->In(Tables), [&](const ItemInfo& reward) { ExpectCarried<SC>(table, reward); });
}

}  // namespace

TEST_F(ServedSeason, GrantsOnlyWhatTheRepliesCanTell) {
    // Each line pairs a table with the reply to the request that hands out its rewards. If a
    // request starts to grant from another table, it needs a line here as well.
    ExpectAllCarried<SC_IAPPurchase>("Shop");
    ExpectAllCarried<SC_BuyShopTreasure>("ShopTreasure");
    ExpectAllCarried<SC_RollingOfferBuy>("RollingOffer");
    ExpectAllCarried<SC_IAPFirstBonus>("Common");
    ExpectAllCarried<SC_Gacha>("GachaBlock");
    ExpectAllCarried<SC_GachaBonusReward>("GachaMain");
    ExpectAllCarried<SC_TutorialClear>("Tutorial");
    ExpectAllCarried<SC_CollectionGet>("CharacterBook");
    ExpectAllCarried<SC_ComicsBuy>("Comics");
    ExpectAllCarried<SC_CharacterStoryFinish>("CharacterStoryStage");
    ExpectAllCarried<SC_StageFarmingFinish>("StageFarming");
    ExpectAllCarried<SC_StageAbilityTestGetReward>("AbilityTestStage");
    ExpectAllCarried<SC_StageAbilityTestLastSeasonReward>("AbilityTest");
    ExpectAllCarried<SC_StageStoryPassGetAllReward>("StoryStagePass");
    ExpectAllCarried<SC_CharacterPassGetAllReward>("ActorPass");
    ExpectAllCarried<SC_BattlePassGetAllReward>("BattlePass");
    ExpectAllCarried<SC_EventZozovuAddMaterial>("EventZozovu");
    ExpectAllCarried<SC_EventGachaBoard>("EventGachaBoard");
    ExpectAllCarried<SC_EventMarbleRoll>("EventMarble");
    ExpectAllCarried<SC_EventDavuduGetReward>("EventDavudu");
    ExpectAllCarried<SC_EventVaviGetSlotReward>("EventVavi");
    ExpectAllCarried<SC_EventSevenMissionGetReward>("EventSevenMission");
    // The wheel's own table names just a group of prizes, so these are fetched from the box table.
    const int32_t wheel = Service<EventRoulletTable>().Find(1)->RandomBoxGroup;
    ExpectCarried<SC_EventRoulletSpin>("the wheel", Service<RandomBoxTable>().GetBoxItemInfos(wheel));

    for (const AttendanceData& row : Service<AttendanceTable>()) {
        // This is a copy, because the bonus is added to it and the table has to stay as it is.
        auto rewards = row.RewardInfos;
        rewards.push_back(row.BonusRewardInfo);
        // Relies on the order of the types: all boards from the first of five days onwards are
        // answered by the shorter reply.
        if (row.AttendanceType >= eAttendanceType::Day5_1)
            ExpectCarried<SC_Attendance5Get>("Attendance", rewards);
        else
            ExpectCarried<SC_Attendance7Get>("Attendance", rewards);  // the long board's reply has the same parts
    }
    for (const StageData& row : Service<StageTable>()) {
        ExpectCarried<SC_StageFinish>("Stage", row.Rewards);
        // The three mission rewards come with the result of the battle, while those for a score
        // are fetched by a request of their own and so need another reply.
        ExpectCarried<SC_StageFinish>("Stage",
                                      std::vector{row.Mission1Reward, row.Mission2Reward, row.Mission3Reward});
        for (const auto& fixed : row.StageFixRewards) ExpectCarried<SC_StageGetFix>("Stage", fixed.Rewards);
    }
    // Unlike the boxes opened on being granted, these lie in the bag until the player opens them,
    // so their contents arrive with the reply to that request.
    for (const ItemData& box : Service<ItemTable>())
        if (box.ItemType == eItemType::RandomBox)
            ExpectCarried<SC_ItemConsume>("RandomBox",
                                          Service<RandomBoxTable>().GetBoxItemInfos(int32_t(box.Value1)));
    const auto& firstSteps = Service<EventOnBoardingTable>().Find(1)->Achievements;
    // A mission is claimed through the orientation if that lists it, and otherwise through the
    // ordinary request, and the two have different replies.
    for (const AchievementData& row : Service<AchievementTable>())
        if (!std::ranges::count(firstSteps, row.Index))
            ExpectCarried<SC_AchievementGet>("Achievement", row.RewardInfos);
        else
            ExpectCarried<SC_EventOnBoardingGetReward>("Achievement", row.RewardInfos);
}

TEST_F(ServedSeason, AnswersWhatTheLobbyAsksOfANewPlayer) {
    const int64_t now = DateTime::Of(2030, 1, 1).Milliseconds;
    Account account = NewAccount(now);
    // The indexes are sent even when there are none, so the same body serves the requests that
    // take no list.
    const auto ask = [&](const char* path, const std::vector<int32_t>& indexes = {}) {
        Json body(Json::Kind::Object);
        body.Add("Indexes", ToJson(indexes));
        Change change(account, now);
        // The names are compared and not the numbers, so that a failure shows which error came
        // back.
        EXPECT_EQ(EnumName(Carry(path, body, change).Error), "None") << path;
    };
    ask("Account/Get");
    ask("Mail/GetList");
    for (const ShopData* row : Service<ShopTable>().GetValues())
        if (row->PackageTrigger != ePackageTrigger::None) ask("IAPPurchase/ShowPackage", {row->ShopIndex});
    for (const RollingOfferData& row : Service<RollingOfferTable>()) ask("RollingOffer/Show", {row.Index});
    ask("Attendance/Attendance28Get");
    // No battle is fought in this test, so the stage is marked as cleared by hand before the
    // seven-day board is asked for.
    account.StageInfos[4].ClearCount = 1;
    ask("Attendance/Attendance7Get");
    EXPECT_FALSE(account.RollingOfferInfos.empty());
    // The first deck of a new account has to hold all the heroes that it starts with.
    EXPECT_EQ(account.DeckInfos.at(0).size(), account.CharacterInfos.size());
    EXPECT_GT(account.EventDavudu.Season, 0);
}

TEST_F(ServedSeason, PlaysEveryStageBannerAndBox) {
    const int64_t now = DateTime::Of(2030, 1, 1).Milliseconds;
    Account account = NewAccount(now);
    const auto ask = [&](const char* path, const std::string& fields) {
        // Set anew for each request, so that neither spent stamina nor a growing pile of weapons
        // gets in the way of a later one.
        account.Stamina = 100;
        account.EquipInfos.clear();
        Change change(account, now);
        EXPECT_EQ(EnumName(Carry(path, *Json::Parse("{" + fields + "}"), change).Error), "None") << path << fields;
        // The number of rewards is handed back because some callers demand more than an accepted
        // request.
        return change.Rewards.size();
    };
    ask("Account/Get", "");
    // A thousand of everything pays for all the draws and also puts the boxes into the bag that
    // are opened further down.
    for (const ItemData& item : Service<ItemTable>()) account.ItemInfos[item.Index].Count = 1000;

    const std::string won = R"(,"DeckIndex":0,"Score":999999,"ClearWaveCount":1,"IsClear":true,"Mission":7)";
    for (const StageData& row : Service<StageTable>()) {
        const std::string stage = Format(R"("StageIndex":{0})", row.Index);
        if (row.IsTutorial || row.IsCharacterStory) {  // other requests pay for them, once
            Change change(account, now);
            // These stages must be refused here; otherwise their rewards could be had a second
            // time by the ordinary request.
            EXPECT_EQ(Carry("Stage/StageFinish", *Json::Parse("{" + stage + won + "}"), change).Error,
                      eErrorCode::FailStageFinish)
                << stage;
            continue;
        }
        const bool isCostume = row.StageType == eStageType::Costume;
        EXPECT_GT(ask(isCostume ? "Stage/StageCostumeFinish" : "Stage/StageFinish", stage + won), 0) << stage;
        // This follows directly on the victory, whose score is what entitles the player to the
        // fixed rewards.
        if (!isCostume && !row.StageFixRewards.empty()) ask("Stage/StageGetFix", stage);
    }
    for (const StageFarmingData& row : Service<StageFarmingTable>())
        ask("Stage/StageFarmingFinish", Format(R"("StageIndex":{0})", row.Index) + won);
    // Banners with an end are left out, since they may be closed on the day of this test. The
    // others must give exactly one reward for each of the ten draws.
    for (const GachaMainData& row : Service<GachaMainTable>())
        if (row.GachaType != eGachaType::ActorSpecial && row.EndTime.empty())
            EXPECT_EQ(ask("Gacha/Gacha", Format(R"("Index":{0},"Count":10)", row.Index)), 10) << row.Index;
    for (const ItemData& box : Service<ItemTable>())
        if (box.ItemType == eItemType::RandomBox)
            ask("Item/ItemConsume", Format(R"("DataIndex":{0},"Count":5)", box.Index));
    ask("PointShop/Refresh", R"("ByCurrency":false)");
    ask("BattlePass/GetAllMission", Format(R"("Season":{0})", account.BattlePassInfos.Season));
}

TEST_F(ServedSeason, DrawsByTheChancesThatArePublished) {
    constexpr int draws = 20000;
    CRandom.Seed(1);
    for (const GachaMainData& banner : Service<GachaMainTable>()) {
        if (banner.GachaType == eGachaType::ActorSpecial) continue;
        // A banner with a start is drawn on its first day, when it is sure to have begun. One
        // without a start can be drawn on any day.
        const int64_t now =
            GetDateFromyyyyMMdd(banner.StartTime.empty() ? "20300101" : banner.StartTime).Milliseconds;
        Account account = NewAccount(now);
        for (const ItemData& item : Service<ItemTable>()) account.ItemInfos[item.Index].Count = draws;
        const Json body = *Json::Parse(Format(R"({{"Index":{0},"Count":10}})", banner.Index));
        std::map<std::pair<int32_t, int32_t>, int> drawn;  // by item and group
        for (int i = 0; i < draws; i += 10) {
            account.GachaInfos.clear();  // no guarantee comes due
            // Emptied before each ten draws, so that only the weapons of this request are there to
            // be looked up by their unique index.
            account.EquipInfos.clear();
            Change change(account, now);
            Carry("Gacha/Gacha", body, change);
            // A drawn weapon is reported as a link to its record, with the unique index in Value1,
            // whereas the prize list names its kind. If link 7 leads to a weapon 28106, it is
            // counted under EQUIP_INDEX and 28106. Everything else already has the form of the
            // list.
            for (const ItemServerFullInfo& it : change.Rewards)
                if (it.DataIndex == ItemTable::EQUIPLINKER_INDEX)
                    drawn[{ItemTable::EQUIP_INDEX, account.EquipInfos.at(it.Value1.To<uint32_t>()).DataIndex}]++;
                else
                    drawn[{it.DataIndex, it.Value1.To()}]++;
        }
        for (const GachaPrize& prize : PrizesOf(banner, Service<GachaBlockTable>())) {
            // The allowance of four times the square root is about four standard deviations. A
            // chance of 0.01 gives 200 expected draws, and any count from 144 to 256 passes. A
            // prize with no chance must never be drawn.
            const double expected = prize.Chance * draws;
            // The extra brackets keep the macro from splitting its argument at the comma inside
            // the braces.
            EXPECT_NEAR((drawn[{prize.Item->DataIndex, prize.Item->Value1.To()}]), expected,
                        4 * std::sqrt(expected))
                << banner.Index << ": " << prize.Item->DataIndex << " " << prize.Item->Value1.To();
        }
    }
}

TEST_F(ServedSeason, TheOrientationPaysForTenDrawsWhoseBonusIsAFourthHero) {
    const auto& steps = Service<EventOnBoardingTable>().Find(1)->Achievements;
    const auto rowOf = [](int32_t step) { return Service<AchievementTable>().Find(step); };
    const auto draws = std::ranges::find_if(
        steps, [&](int32_t step) { return rowOf(step)->MissionType == eAchievementMissionType::GachaCount; });
    // The step before the draws is read below, so the draws may be neither the first step nor
    // missing.
    ASSERT_TRUE(draws != steps.begin() && draws != steps.end());

    const int64_t now = DateTime::Of(2030, 1, 1).Milliseconds;
    Account account = NewAccount(now);
    Change change(account, now);
    // Only the rewards of the step just before are granted, which shows that they are enough for
    // ten draws on a new account.
    for (const ItemInfo& reward : rowOf(draws[-1])->RewardInfos) change.Grant(reward);
    // Copied before the draws, so the bonus is measured against the heroes held until then and not
    // against those that the draws bring.
    const auto first = account.CharacterInfos;
    EXPECT_EQ(EnumName(Carry("Gacha/Gacha", *Json::Parse(R"({"Index":10001,"Count":10})"), change).Error), "None");
    // A Change of its own keeps the ten drawn rewards out of the list, and the single one left is
    // the bonus.
    Change bonus(account, now);
    Carry("Gacha/BonusReward", *Json::Parse(R"({"Index":10001})"), bonus);
    ASSERT_EQ(bonus.Rewards.size(), 1u);
    EXPECT_EQ(bonus.Rewards[0].DataIndex, ItemTable::ACTOR_INDEX);
    EXPECT_FALSE(first.contains(bonus.Rewards[0].Value1.To()));
}

TEST_F(ServedSeason, AFirstPurchaseOfDiamondsGivesTwiceAsMany) {
    const auto diamondsOf = [](int32_t product) {
        const int64_t now = DateTime::Of(2030, 1, 1).Milliseconds;
        // Every product is bought on a new account, so each purchase is a first one and none
        // affects the other.
        Account account = NewAccount(now);
        Change change(account, now);
        Carry("IAPPurchase/Purchase", *Json::Parse(Format(R"({{"Index":{0},"Receipts":"paid"}})", product)),
              change);
        return change.Rewards.at(0).Count;
    };
    // The index leads to the ordinary product with the plain amount. If that gives 60 diamonds,
    // this one has to give 120.
    for (const ShopData& row : Service<ShopTable>())
        if (row.MultipleIndex > 0) EXPECT_EQ(diamondsOf(row.Index), 2 * diamondsOf(row.MultipleIndex));
}

TEST_F(ServedSeason, SellsEveryPackageTreasureAndStepOfAnOffer) {
    int64_t now = DateTime::Of(2026, 12, 15).Milliseconds;
    Account account = NewAccount(now);
    int receipts = 0;
    const auto ask = [&](const char* path, const std::string& fields) {
        Change change(account, now);
        // The count goes up with every request, so no two carry the same receipt and no purchase
        // can be taken for a repeat of an earlier one.
        const Json body = *Json::Parse(Format(R"({{{0},"Receipts":"{1}"}})", fields, ++receipts));
        EXPECT_EQ(EnumName(Carry(path, body, change).Error), "None") << path << fields;
    };
    for (const ShopData* row : Service<ShopTable>().GetValues()) {
        const bool isOnAShelf = row->Group > 200;
        // Products outside the upper groups are bought only if they are packages, and not if they
        // are a special draw. Those of the upper groups are bought whatever their type.
        if (!isOnAShelf && (row->PackageType == ePackageType::None || row->IsSpecialActorGacha)) continue;
        if (!Change(account, now).IsRunning(row->StartTime, row->EndTime)) continue;
        // The package is shown before it is bought, as in the lobby. Mind the two keys: showing
        // goes by ShopIndex, buying by Index.
        ask("IAPPurchase/ShowPackage", Format(R"("Indexes":[{0}])", row->ShopIndex));
        ask("IAPPurchase/Purchase", Format(R"("Index":{0})", row->Index));
    }
    for (const ShopTreasureData& row : Service<ShopTreasureTable>()) {
        // Exactly the price is granted, so the trade also fails if the server asks for more than
        // the table says.
        Change(account, now).Grant(row.ReqItemInfo);
        ask("IAPPurchase/BuyShopTreasure", Format(R"("Index":{0})", row.Index));
    }
    for (const RollingOfferData& row : Service<RollingOfferTable>()) {
        // Each offer is visited on the day it starts, so the clock jumps from offer to offer and
        // isn't bound to go forward.
        now = GetDateFromyyyyMMdd(row.StartTime).Milliseconds;
        ask("RollingOffer/Show", Format(R"("Indexes":[{0}])", row.Index));
        // Steps are counted from 1 and have to be bought in order. For an offer with three steps
        // the requests name 1, 2 and 3, each with the shop index of its own first item.
        int number = 0;
        for (const auto& step : row.RewardInfos)
            ask("RollingOffer/Buy", Format(R"("DataIndex":{0},"RewardIndex":{1},"ShopIndex":{2})", row.Index,
                                           ++number, step.at(0).ShopIndex));
    }
}

TEST_F(ServedSeason, EverythingWithSeasonsBeginsAnewAfterSomeWeeks) {
    constexpr int32_t apples = 601, dough = 602, samples = 603, chalk = 605, dice = 606;
    int64_t now = DateTime::Of(2026, 6, 10, 3).Milliseconds;
    Account account = NewAccount(now);
    // The position in this array is what a failure prints, so a new event is best added at the
    // end.
    const auto seasons = [&] {
        return std::array{
            account.EventDavudu.Season,     account.EventVavi.Season,      account.EventZozovu.Season,
            account.Event7.Season,          account.EventSkin.Season,      account.EventFarmingBonus.Season,
            account.EventRoullet.Season,    account.EventMarble.Season,    account.EventGachaBoard.Season,
            account.BattlePassInfos.Season, account.AbilityTestInfo.Season};
    };
    const auto come = [&] {
        Change change(account, now);
        ASSERT_EQ(Carry("Account/Get", *Json::Parse("{}"), change).Error, eErrorCode::None);
    };
    // The first visit begins the seasons, so there is something to compare with in the first
    // round.
    come();
    for (int round = 0; round < 50; round++) {
        const auto before = seasons();
        // Leaves some progress in every event, so that a reset can be told from a value that was
        // zero all along.
        account.EventDavudu.Params[0] = account.EventVavi.Params[14] = account.EventRoullet.Params[0] = 3;
        account.EventMarble.Current = 20;
        for (const int32_t item : {apples, dough, samples, chalk, dice}) account.ItemInfos[item].Count = 50;
        account.BattlePassInfos.Exp = 500;
        account.BattlePassInfos.IsOpen1 = true;
        // Longer than any of these seasons may last, since all eleven have to move on in every
        // round. Fifty rounds cover 3100 days, which is more than eight years.
        now += 62 * OneDay;
        come();
        const auto after = seasons();
        for (size_t i = 0; i < after.size(); i++) EXPECT_GT(after[i], before[i]) << i << " in round " << round;
        EXPECT_EQ(account.EventDavudu.Params[0] + account.EventVavi.Params[14] + account.EventRoullet.Params[0],
                  0);
        EXPECT_EQ(account.EventMarble.Current, 0);
        for (const int32_t item : {apples, dough, samples, chalk})
            EXPECT_EQ(account.ItemInfos[item].Count, 0) << item << " would end an event as it begins";
        // The dice are the exception and are kept from one season to the next. Their count is set
        // and not added to in each round, so it is 50 every time.
        EXPECT_EQ(account.ItemInfos[dice].Count, 50);
        EXPECT_EQ(account.BattlePassInfos.Exp, 0);
        EXPECT_FALSE(account.BattlePassInfos.IsOpen1);
    }
}

TEST_F(ServedSeason, EveryPassIsSoldAndTakenToItsLastLevel) {
    const int64_t now = DateTime::Of(2030, 1, 1).Milliseconds;
    Account account = NewAccount(now);
    int receipts = 0;
    const auto tries = [&](const char* path, const std::string& fields) {
        // The request works on a copy, which replaces the account only when it succeeds. The loops
        // below ask until they are refused, and a refusal must leave nothing half done.
        Account changed = account;
        Change change(changed, now);
        const Json body = *Json::Parse(Format(R"({{{0},"Receipts":"{1}"}})", fields, ++receipts));
        const bool isDone = Carry(path, body, change).Error == eErrorCode::None;
        if (isDone) account = changed;
        return isDone;
    };
    const auto ask = [&](const char* path, const std::string& fields) {
        EXPECT_TRUE(tries(path, fields)) << path << fields;
    };
    const auto buy = [&](const ShopData* product) {
        // A product that the shop doesn't have ends just this helper, before its index would be
        // read.
        ASSERT_TRUE(product);
        ask("IAPPurchase/Purchase", Format(R"("Index":{0})", product->Index));
    };
    const ShopTable& shop = Service<ShopTable>();
    ask("Account/Get", R"("PID":0)");
    for (const int32_t item : {ItemTable::DIA_INDEX, ItemTable::GOLD_INDEX, ItemTable::SKILLLEVELUP_INDEX,
                               ItemTable::EQUIP_EXPUP_INDEX, 303})
        account.ItemInfos[item].Count = 1'000'000'000;
    // The last row says how much experience comes before the highest level, so exactly that much
    // reaches it and every academy pass can be emptied.
    account.ItemInfos[ItemTable::ACADEMYPOINT_INDEX].Count =
        int32_t(Service<AcademyExpTable>().Values().back().PreExp);

    const std::string season = Format(R"("Season":{0})", account.BattlePassInfos.Season);
    // The levels are bought before the rewards are taken, and both paid tracks are opened before
    // that, so a single claim empties all three.
    ask("BattlePass/Buy1", season);
    buy(shop.FindSelling(ItemTable::BUYBATTLEPASS2_INDEX));
    ask("BattlePass/BuyLevel", season + Format(R"(,"BuyLevel":{0})", BattlePassData::MAX_LEVEL));
    ask("BattlePass/GetAllReward", season);
    // A reference, so it shows the account as it is after the last request, even though tries
    // assigns to the account as a whole.
    const auto& taken = account.BattlePassInfos;
    EXPECT_EQ((std::vector{taken.Getd1, taken.Getd2, taken.Getd3}), std::vector(3, BattlePassData::MAX_LEVEL));

    for (const AcademyPassData& pass : Service<AcademyPassTable>()) {
        buy(shop.FindByShopIndex(pass.ShopIndex));
        ask("Account/AcademyPassGetAllReward", Format(R"("Index":{0})", pass.Index));
        EXPECT_EQ(account.AcademyPassInfos->at(pass.Index).Geted2, std::ssize(pass.Rewards) + 1);
    }
    // The rewards of a story pass follow the cleared stages, so all are marked as cleared without
    // being played.
    for (const StageData& row : Service<StageTable>()) account.StageInfos[row.Index].ClearCount = 1;
    for (const StoryStagePassData& pass : Service<StoryStagePassTable>()) {
        buy(shop.FindByShopIndex(pass.ShopIndex));
        ask("Stage/PassGetAllReward", Format(R"("Index":{0})", pass.Index));
        EXPECT_EQ(account.StoryStagePassInfos->at(pass.Index).Geted2, std::ssize(pass.Rewards) + 1);
    }

    // Each hero grows as far as the server lets her.
    for (const ActorPassData& pass : Service<ActorPassTable>()) {
        const std::string group = Format(R"("Group":{0})", pass.Index);
        const auto& weapons = Service<EquipTable>();
        const auto own = std::ranges::find(weapons, pass.Index, &EquipData::SpecialActorGroup);
        ASSERT_NE(own, weapons.end()) << group;
        Change(account, now).Grant(ItemTable::ACTOR_INDEX, 6, pass.Index);
        Change(account, now).Grant(ItemTable::EQUIP_INDEX, 1, own->Index);
        // The weapon just granted has the highest unique index and so stands last in the map. It
        // is raised until the server refuses, as are experience, grade and skills below.
        while (tries("Equip/LevelUp", Format(R"("UId":{0},"Count":1)", account.EquipInfos.rbegin()->first))) {
        }
        while (tries("Character/ExpUp", group + R"(,"ItemCount1":0,"ItemCount2":0,"ItemCount3":100)")) {
        }
        while (tries("Character/GradeUp", group)) {
        }
        // Looked up after the promotions, by the row that the hero's record names then.
        const ActorData& hero = *Service<ActorTable>().Find(account.CharacterInfos.at(pass.Index).DataIndex);
        for (const int32_t skill : PlayerHeroes::GetSkillGroups(hero))
            while (tries("Skill/LevelUp", Format(R"("Group":{0},"Count":1)", skill))) {
            }
        // Written directly, as a hundred battles would otherwise have to be fought for the
        // missions that count them.
        account.CharacterInfos.at(pass.Index).BattleCount = 100;

        // The hero's scored missions are claimed before her pass is emptied. One request takes a
        // whole group, so only the first mission of each is used to send it.
        for (const AchievementData& mission : Service<AchievementTable>())
            if (mission.TypeValue == pass.Index && mission.Score > 0 && mission.GroupIndex == 1)
                ask("Achievement/GetAll", Format(R"("Groups":[{0}])", mission.Group));
        buy(shop.FindSelling(ItemTable::BUYACTORPASSDEFINE_INDEX, pass.Index));
        ask("Character/PassGetAllReward", group);
        EXPECT_EQ(account.CharacterInfos.at(pass.Index).Pass2Geted, ActorPassData::MAX_LEVEL + 1) << group;
    }
}

TEST_F(ServedSeason, OrdinaryWeaponsDrawAnOptionAndThatOfTheirTypeMostOften) {
    constexpr int32_t sword = 28106, sharpPencil = 60003;
    Account account;
    Change change(account, 0);
    // One grant of a thousand makes a thousand separate weapons, each with an option drawn for
    // itself.
    change.Grant(ItemTable::EQUIP_INDEX, 1000, sword);
    std::map<int32_t, int> drawn;
    for (const auto& [index, weapon] : account.EquipInfos) drawn[weapon.RandomSkillGroup]++;
    // A group of 0 stands for no option, which an ordinary weapon must not end up with.
    EXPECT_FALSE(drawn.contains(0));
    EXPECT_GT(drawn.size(), 1u);
    EXPECT_EQ(std::ranges::max_element(drawn, {}, [](const auto& it) { return it.second; })->first, sharpPencil);

    // A second option would count in battles beside its own, and no screen would show it.
    for (const EquipData& row : Service<EquipTable>()) {
        if (row.SpecialSkillGroup == 0) continue;
        change.Grant(ItemTable::EQUIP_INDEX, 1, row.Index);
        // The weapon granted last is found by the highest unique index given out so far.
        EXPECT_EQ(change.Equip(account.LastUniqueIndex).RandomSkillGroup, 0) << row.Index;
    }
}

// The lessons' own tests play for these scores.
TEST_F(ServedSeason, WhoReachesTheBestRivalLeadsTheRanking) {
    struct Case {
        const char* Path;
        int32_t Board, Best;
    };
    std::vector<Case> cases;
    for (const StageData& stage : Service<StageTable>())
        if (const auto best = BestRivalScoreOf(stage))
            cases.push_back({"Leaderboard/GetLeaderBoard", stage.Index, *best});
    for (const OlympiadData& olympiad : Service<OlympiadTable>())
        cases.push_back({"Leaderboard/GetLeaderBoardOlympiad", olympiad.Index, BestRivalScoreOf(olympiad)});
    for (const Case& it : cases) {
        const auto placeWith = [&it](int32_t score) {
            const Change::Ranked own{{"me", "", uint32_t(score)}};
            Account account;
            Change change(account, 0);
            // The ranking is replaced by one that knows only this player, so everybody else on the
            // board was put there by the server. Both functions refer to the local entry, which
            // outlives the request.
            change.Leaderboard = [&own](int32_t) { return std::vector{own}; };
            change.OwnEntry = [&own](int32_t) { return own; };
            const Answer answer = Carry(it.Path, *Json::Parse(Format(R"({"Index":{0}})", it.Board)), change);
            std::vector<LeaderboardServerInfo> board;
            FieldReader reader;
            ReadJson(board, *answer.Reply.Find("Infos"), reader);
            return std::ranges::find(board, "me", &LeaderboardServerInfo::UserId) - board.begin() + 1;
        };
        // A tie goes to the player. With a best rival at 8000, a score of 8000 is first and 7999
        // is second, while 2000 must fall behind the first ten, so rivals have to be spread over
        // the scores between.
        EXPECT_EQ(placeWith(it.Best), 1) << it.Path << " " << it.Board;
        EXPECT_EQ(placeWith(it.Best - 1), 2) << it.Path << " " << it.Board;
        EXPECT_GT(placeWith(it.Best / 4), 10) << it.Path << " " << it.Board;
    }
}

TEST_F(ServedSeason, AnotherOptionForACostumeIsAlwaysAnother) {
    // The draw is random, so each option is tried twenty times. If one draw in five could repeat
    // the present option, twenty would all miss it only about once in ninety times.
    for (const CostumeOptionData& option : Service<CostumeOptionTable>())
        for (int i = 0; i < 20; i++)
            EXPECT_NE(Change::DrawCostumeOption(eCostumeGrade(option.Group), option.Effect), option.Effect);
}
