/*
 * Checks the rules of the server's requests against the account Mine of the TestAccount fixture. A
 * test sets up what it needs by hand, sends paths with JSON bodies, and looks at whether they were
 * accepted and what the account holds then. May tells only whether a request went through; where
 * the error code matters, Carry is called directly. Mine keeps its changes within a test, so the
 * order of the requests is part of what is tested.
 */
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/GameEvents.h"
#include "game/services/local/LocalReceipt.h"
#include "server/PlayerView.h"
#include "server/TestAccount.h"

using Requests = TestAccount;

// Each row is tried before and after its own step of progress. Progress adds up from row to row,
// so the rows have to stand in rising order: farming stage 1 opens with lesson 4, but stage 2 has
// to be still closed after lesson 10.
TEST_F(Requests, AreRefusedUntilThePlayerHasComeFarEnough) {
    const auto lesson = [this](int32_t last) { return [=, this] { ClearLessons(last); }; };
    const auto points = [this](int32_t count) { return [=, this] { Mine.ItemInfos[24].Count = count; }; };
    // Given beforehand, so that the step in Reach is all that differs between the two tries of a
    // row.
    Mine.ItemInfos[25].Count = Mine.ItemInfos[101].Count = 10;
    const struct {
        const char *Path, *Body;
        std::function<void()> Reach;
    } locked[] = {
        {"Stage/StageFarmingSkip", R"({"StageIndex":1,"ClearWaveCount":2,"Skip":1})", lesson(4)},
        {"Stage/StageCostumeFinish", R"({"StageIndex":40,"DeckIndex":0,"ClearWaveCount":1})", lesson(6)},
        {"Stage/StageAbilityTestFinish", R"({"Season":1,"StageIndex":1,"Score":1,"IsClear":false})", lesson(8)},
        {"Stage/StageOlympiadFinish", R"({"StageIndex":1,"DeckIndex":0,"Score":1,"IsClear":false})", lesson(10)},
        {"Stage/StageFarmingSkip", R"({"StageIndex":2,"ClearWaveCount":2,"Skip":1})", lesson(11)},
        {"Curriculum/Open", R"({"DataIndex":1})", points(100)},
        {"PointShop/Refresh", R"({"ByCurrency":false})", points(200)},
        {"IntensiveMajor/Start", "{}", points(300)},
        {"Character/StoryFinish", R"({"Group":1,"Node":2})", [this] { Mine.CharacterInfos[1].Exp = 1000; }},
    };
    Mine.CharacterInfos[1].Story = 1;
    for (const auto& it : locked) {
        // The same body is sent again below, so this refusal must not use anything up.
        EXPECT_FALSE(May(it.Path, it.Body)) << it.Path << it.Body;
        it.Reach();
        EXPECT_TRUE(May(it.Path, it.Body)) << it.Path << it.Body;
    }
}

// The good body comes after the bad ones and must pass on the same account, which shows that they
// were refused for what they said and not for a lack of means. A missing key takes its default, so
// "{}" has to be caught by the handler, while "one" is caught in reading. The number 3e10 is
// beyond a 32-bit integer.
TEST_F(Requests, AreRefusedWhenTheirBodyDoesNotSayWhatIsWanted) {
    Mine.ItemInfos[24].Count = 200;  // opens the point shop
    for (const int32_t item : {ItemTable::COMICSTOKEN_INDEX, ItemTable::SKILLLEVELUP_INDEX})
        Mine.ItemInfos[item].Count = 100;
    ASSERT_TRUE(May("PointShop/Refresh", R"({"ByCurrency":false})"));
    const struct {
        const char *Path, *Good;
        std::vector<const char*> Bad;
    } cases[] = {
        {"Comics/Buy",
         R"({"Index":1})",
         {"{}", "[]", "5", R"({"Index":"one"})", R"({"Index":[1]})", R"({"Index":1.5})", R"({"Index":3e10})"}},
        {"PointShop/BuyItem", R"({"SlotIndex":0})", {"{}", R"({"SlotIndex":-1})", R"({"SlotIndex":{}})"}},
        {"Skill/LevelUp",
         R"({"Group":900,"Count":1})",
         {R"({"Group":900})", R"({"Count":1})", R"({"Group":900,"Count":-1})"}},
    };
    for (const auto& it : cases) {
        for (const char* bad : it.Bad) EXPECT_FALSE(May(it.Path, bad)) << it.Path << bad;
        EXPECT_TRUE(May(it.Path, it.Good)) << it.Path;
    }
}

TEST_F(Requests, TakeNothingForWhatHasNoRoom) {
    // The body is the same three times, so only what the first two left in the account can refuse
    // the third.
    for (const bool fits : {true, true, false})
        EXPECT_EQ(May("IAPPurchase/BuyShopTreasure", R"({"Index":2})"), fits);

    ClearLessons(6);
    // The numbers 1000 to 1118 make 119 costumes. One more finish is accepted and the next is not.
    for (uint32_t unique = 1000; unique < 1119; unique++) Mine.CostumeInfos[unique] = {800, 0};
    for (const bool fits : {true, false})
        EXPECT_EQ(May("Stage/StageCostumeFinish", R"({"StageIndex":40,"DeckIndex":0,"ClearWaveCount":1})"), fits);
}

TEST_F(Requests, AHeroWearsOnlyWeaponsOfTheirKind) {
    for (const auto& [weapon, fits] : {std::pair(500, true), {510, false}}) {
        // The grant gives the new weapon the account's last unique index, which is then used as
        // its Uid. Doubled braces in the format stand for single ones.
        Change(Mine, Now).Grant(ItemTable::EQUIP_INDEX, 1, weapon);
        EXPECT_EQ(May("Equip/Equip", Format(R"({{"Group":1,"Uid":{0}}})", Mine.LastUniqueIndex).c_str()), fits);
    }
}

TEST_F(Requests, TheOlympiadIsWonOnceADay) {
    ClearLessons(10);
    const char* win = R"({"StageIndex":1,"DeckIndex":0,"Score":1,"IsClear":true})";
    EXPECT_TRUE(May("Stage/StageOlympiadFinish", win));
    EXPECT_FALSE(May("Stage/StageOlympiadFinish", win));
    // The same win passes on the new day, so it was held back for the day and not for good.
    ComeOn(5, 0);
    EXPECT_TRUE(May("Stage/StageOlympiadFinish", win));
}

TEST_F(Requests, TheYoungPayOnlySoMuchAMonth) {
    int receipts = 0;
    // Every payment gets a receipt of its own, since a repeated one would be refused before the
    // limit is looked at.
    const auto pays = [&](int32_t price, const char* currency = "JPY") {
        Change change(Mine, Now);
        const std::string body = Format(R"({{"Index":1,"Receipts":"{0}","Price":{1}}})",
                                        ReceiptOf(currency, std::to_string(++receipts)), price);
        return Carry("IAPPurchase/Purchase", *Json::Parse(body), change).Error;
    };
    // Without a birthday and outside yen there is no limit, and the sum isn't added to the month
    // either.
    EXPECT_EQ(pays(99000, "KRW"), eErrorCode::None) << "nobody asks for an age there";
    // Just above the lowest limit of 5,000. The refusal restores the account, so the month still
    // stands at 0.
    EXPECT_EQ(pays(5001), eErrorCode::FailIAPPurchaseMonthLimit) << "who has not answered may be a child";
    Mine.BirthDay = "20100305";  // sixteen tomorrow
    // Exactly the limit is allowed; one yen more makes 5,001 and is refused.
    EXPECT_EQ(pays(5000), eErrorCode::None);
    EXPECT_EQ(pays(1), eErrorCode::FailIAPPurchaseMonthLimit);
    ComeOn(5, 0);
    // Now sixteen, with a limit of 20,000, of which 5,000 are used in the same month. 15,001 would
    // make 20,001, while 15,000 fills it exactly.
    EXPECT_EQ(pays(15001), eErrorCode::FailIAPPurchaseMonthLimit);
    EXPECT_EQ(pays(15000), eErrorCode::None);
    // From the fifth of a month with 31 days, 27 days lead to the first of the next, where the sum
    // starts again at 0.
    Now += 27 * OneDay;
    EXPECT_EQ(pays(20000), eErrorCode::None);
    // Eighteen on this very day, which already lifts the limit although the month is full.
    Mine.BirthDay = "20080401";
    EXPECT_EQ(pays(99000), eErrorCode::None);
}

TEST_F(Requests, AMailIsTakenWholeOrNotAtAll) {
    Mine.MailInfos.clear();
    Change(Mine, Now).SendMail("M:1", OneDay, {{1, {}, {}, 50}, {2, {}, {}, 2'000'000'000}});
    Change(Mine, Now).SendMail("M:2", OneDay, {});
    // The second mail has the last index and the first the one before it, which is why both are
    // sent here in this order.
    const int32_t before = Count(1), last = Mine.LastMail;
    const std::string both = R"({"MailIndexs":[)" + Format("{0},{1}", last - 1, last) + "]}";
    EXPECT_FALSE(May("Mail/Opens", both.c_str())) << "there is no room for the gold";
    // The first mail also holds 50 of item 1, which did have room. None of it may stay when the
    // gold doesn't fit.
    EXPECT_EQ(Count(1), before);

    // Makes room for the gold. The same two mails can still be opened, so the refusal has not used
    // them up.
    Mine.ItemInfos[2].Count = 0;
    EXPECT_TRUE(May("Mail/Opens", both.c_str()));
    EXPECT_EQ(Count(1), before + 50);
}

TEST_F(Requests, AHeroThatIsChosenIsSoldWithTheChoiceOnly) {
    ASSERT_TRUE(May("IAPPurchase/ShowPackage", R"({"Indexes":[431]})"));
    // The receipt "paid" is used again in the next request. It passes there because a refused
    // request leaves no trace of its receipt.
    EXPECT_FALSE(May("IAPPurchase/Purchase", R"({"Index":4,"Receipts":"paid"})"));
    EXPECT_TRUE(May("Gacha/SpecialActorGacha", R"({"Index":2,"ChoiceGroup":3,"ShopIndex":4,"Receipts":"paid"})"))
        << "the payment still counts";
}

// The store gives back what was paid a second time, on another device.
TEST_F(Requests, APassIsSoldOnce) {
    int receipts = 0;
    const auto pays = [&](int32_t product) {
        Change change(Mine, Now);
        // The receipts differ, so the second purchase is refused for the pass itself and not as a
        // receipt seen before.
        const std::string body = Format(R"({{"Index":{0},"Receipts":"paid {1}"}})", product, ++receipts);
        return Carry("IAPPurchase/Purchase", *Json::Parse(body), change).Error;
    };
    for (const int32_t pass : {10, 11, 12, 13}) {
        EXPECT_EQ(pays(pass), eErrorCode::None) << pass;
        EXPECT_EQ(pays(pass), eErrorCode::FailIAPPurchaseLimitCount) << pass;
    }
}

TEST_F(Requests, EachSkinEventGivesWhatThePlayerLacks) {
    const int32_t diamonds = Count(ItemTable::DIA_INDEX);
    for (const int32_t prize : {22, 23, EventSkinInfo::SpareTaken}) {
        // The event starts afresh each round but the skins stay, so the prizes are 22, then 23,
        // then the spare for a player who has both.
        Mine.EventSkin = {.Season = 5, .Params = {0, 1, 0}};
        ASSERT_TRUE(May("Event/SkinGetFinalReward", R"({"Season":5})"));
        EXPECT_EQ(Mine.EventSkin.Params, (std::vector{0, 1, prize}));
    }
    EXPECT_EQ(Mine.SkinInfos, (std::vector{22, 23}));
    // An account may also hold the mark FirstTaken in place of a skin's index; it has to be read
    // as the first skin, 22.
    Mine.EventSkin.Params.back() = EventSkinInfo::FirstTaken;
    EXPECT_EQ(PlayerView(Mine, Now).GetEventSkinInfo()->GetFinalSkin()->Index, 22);
    // Only the third round, with no skin left to give, pays in diamonds.
    EXPECT_EQ(Count(ItemTable::DIA_INDEX), diamonds + 300);
}

TEST_F(Requests, WhatIsNeededOnceComesAgainAsDiamonds) {
    // Each case holds the item, the value that tells which one, and its worth in diamonds.
    const std::tuple<int32_t, int32_t, int32_t> cases[] = {
        {19, 0, 10}, {31, 60, 10}, {ItemTable::ACTORSKIN_INDEX, 21, 300}};
    for (const auto& [item, which, worth] : cases) {
        Change change(Mine, Now);
        const int32_t before = Count(ItemTable::DIA_INDEX);
        // The first of three is kept and the other two are turned into diamonds: 2 times 10, or 2
        // times 300 for the skin.
        for (int season = 0; season < 3; season++) change.Grant(item, 1, which);
        EXPECT_EQ(Count(ItemTable::DIA_INDEX), before + 2 * worth) << item;
        std::vector<int32_t> shown;
        for (const auto& reward : change.Rewards) shown.push_back(reward.DataIndex);
        // The rewards name the diamonds in place of the repeated item, so the player is shown what
        // really came.
        EXPECT_EQ(shown, (std::vector{item, ItemTable::DIA_INDEX, ItemTable::DIA_INDEX}));
    }
}

TEST_F(Requests, AStepThatWasPaidForIsTakenWhicheverDeviceBringsThePurchase) {
    const auto buys = [this](int step, const char* more = "") {
        return May("RollingOffer/Buy", Format(R"({{"DataIndex":1,"RewardIndex":{0}{1}}})", step, more).c_str());
    };
    ASSERT_TRUE(May("RollingOffer/Show", R"({"Indexes":[1]})") && buys(1));
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":5,"Receipts":"paid on a phone that was lost"})"));
    // The purchase came without a word of the offer, yet it moved the offer on by its step.
    EXPECT_EQ(Mine.RollingOfferInfos[1].Geted, 2);

    const int32_t before = Count(1);
    EXPECT_TRUE(buys(2, R"(,"ShopIndex":5,"Receipts":"paid once more, elsewhere")"));
    // Paid for a second time, the step gives its reward again but doesn't move the offer any
    // further.
    EXPECT_EQ(Mine.RollingOfferInfos[1].Geted, 2);
    EXPECT_GT(Count(1), before);
    EXPECT_FALSE(buys(1)) << "what costs nothing comes once";
}

TEST_F(Requests, TheScoreOfALostBattleEarnsNothing) {
    // The lost battle itself is accepted; its score of 950 must not open the reward asked for
    // next.
    ASSERT_TRUE(May("Stage/StageFinish", R"({"StageIndex":1,"Score":950,"Mission":0,"IsClear":false})"));
    EXPECT_FALSE(May("Stage/StageGetFix", R"({"StageIndex":1})"));
}

TEST_F(Requests, AFieldTripWithoutAWaveIsNotWon) {
    ClearLessons(4);
    // The two bodies differ only in IsClear: no wave is fine for a loss, but not for a win.
    EXPECT_TRUE(
        May("Stage/StageFarmingFinish", R"({"StageIndex":1,"DeckIndex":0,"ClearWaveCount":0,"IsClear":false})"));
    EXPECT_FALSE(
        May("Stage/StageFarmingFinish", R"({"StageIndex":1,"DeckIndex":0,"ClearWaveCount":0,"IsClear":true})"));
}

TEST_F(Requests, AStaminaItemGivesWhatItsRowSays) {
    Mine.ItemInfos[18].Count = 1;
    ASSERT_TRUE(May("Item/Item2Stamina", R"({"DataIndex":18})"));
    // This is the whole stamina and not the gain, so it also rests on what the fixture starts
    // with.
    EXPECT_EQ(Mine.Stamina, 150);
}

TEST_F(Requests, DiamondsThatWerePaidForAreSpentLast) {
    Mine.ItemInfos[1].Count = 20;
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":1,"Receipts":"paid"})"));
    Change(Mine, Now).Spend(1, 80);
    // Item 95 counts the diamonds that were paid for. The next 10 spent lower it by the full 10,
    // so the first 80 had used up all the others.
    EXPECT_EQ(Count(95), 60);
    Change(Mine, Now).Spend(1, 10);
    EXPECT_EQ(Count(95), 50);
}

TEST_F(Requests, TheFirstCardIsNoSurplusCopy) {
    // The first three copies make the card and 2 spare ones; the next three are all spare, which
    // makes 5.
    for (const int32_t surplus : {2, 5}) {
        Change(Mine, Now).Grant(ItemTable::CARD_INDEX, 3, 80);
        EXPECT_EQ(Mine.CardInfos[80].Count, surplus);
    }
}

TEST_F(Requests, AGemGivesAllItsLevelsButTheFirst) {
    Mine.GemInfos[600].Level = 3;
    // Level 3 has two levels to give. Taking three would leave 0, so it is refused and the gem is
    // still at 3 for the next request.
    EXPECT_FALSE(May("Gem/Convert", R"({"DataIndex":600,"Count":3})"));
    EXPECT_TRUE(May("Gem/Convert", R"({"DataIndex":600,"Count":2})"));
    EXPECT_EQ(Mine.GemInfos[600].Level, 1);
}
