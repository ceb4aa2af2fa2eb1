/*
 * Plays the gacha screens against a test server and checks what the player sees, what is sent and
 * what the account holds afterwards. The fixture logs a player in at a fixed time, which decides
 * the banners that run, and opens the screen on a banner. The tests then tap views and answer
 * boxes, and look at the model's state or at the bodies that reached the server. An answer has to
 * be registered before the tap that asks for it. A few tests need no login, because they go
 * straight to GachaHelper, the chance rows or the reveal effect.
 */
#include "engine/assets/Assets.h"
#include "engine/platform/Device.h"
#include "engine/scene/Stage.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/testing/TestScreens.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/gacha/UIGachaChanceModel.h"
#include "game/ui/screens/gacha/UIGachaModel.h"
#include "game/ui/screens/gacha/UIGachaSubView.h"
#include "game/ui/screens/gacha/UIGachaTicketManageModel.h"
#include "game/ui/screens/gacha/result/FxGachaPlayer.h"
#include "game/ui/screens/gacha/result/UIGachaResult2Model.h"
#include "game/ui/screens/gacha/result/UIGachaResultModel.h"
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

namespace {

struct Gacha : ScreenTest {
    // At noon of 10 June 2026.
    void LogIn(int diamonds, int letters, std::string_view more = "") {
        // Item 1 is the diamonds and item 401 the hero tickets. The time is 03:00 UTC in
        // milliseconds, which is noon at UTC+9. Braces are doubled for Format, and more is put
        // inside the outer object, so it has to begin with a comma. PID 0 is what the replies of
        // the tests count on from.
        Game->Reply(ePacketType::Login, Format(R"({{"PID":0,"ServerTime":1781060400000,
            "CharacterInfos":{{"10001":{{"DataIndex":10001}}}},
            "ItemInfos":{{"1":{{"Count":{0}}},"401":{{"Count":{1}}}}}{2}}})",
                                               diamonds, letters, more));
    }
    std::shared_ptr<UIGachaModel::Showing> Open(int32_t banner = 10001) {
        const auto it = Game->Ui().Open<UIGachaModel>(banner);
        Game->Seen(*it);
        Game->Run(0.4);
        return it;
    }
};

}  // namespace

TEST_F(Gacha, ABannerRunsToTheFirstMomentOfItsLastDay) {
    LogIn(0, 0);
    // Today is 20260610. An end of 20260611 still runs, as that day has not begun, while an end of
    // 20260610 was over at its midnight. A start of 20260611 lies ahead. A word that is no date
    // keeps the banner from running as its end, but not as its start.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"20260610", "20260611", true}, {"20260611", "20260612", false}, {"20260601", "20260610", false},
        {"20270101", "", true},         {"", "20250101", true},          {"20260601", "soon", false},
        {"once", "20260611", true}};
    for (const auto& [start, end, runs] : cases)
        EXPECT_EQ(Service<PlayerDataManager>().Shop->IsRunning(GachaMainData{.StartTime = start, .EndTime = end}),
                  runs)
            << start << " " << end;
}

TEST_F(Gacha, OnlyAPickupWithOnePrizeOfItsKindFeaturesIt) {
    const GachaHelper& gacha = Service<GachaHelper>();
    // Three of the four cases share bonus block 2, whose single prize is a hero. The pickup of
    // heroes features it, the ordinary banner fails by its type, and the pickup of weapons fails
    // because the prize is of the other kind.
    EXPECT_TRUE(gacha.GetPickupActorData({.GachaType = eGachaType::ActorPickup, .BonusBlock = 2}));
    EXPECT_FALSE(gacha.GetPickupActorData({.GachaType = eGachaType::Actor, .BonusBlock = 2}));
    EXPECT_FALSE(gacha.GetPickupActorData({.GachaType = eGachaType::ActorPickup, .BonusBlock = 1}));
    EXPECT_FALSE(gacha.GetPickupEquipData({.GachaType = eGachaType::WeaponPickup, .BonusBlock = 2}));
}

TEST_F(Gacha, AThingIsOfferedByTheOrdinaryBannerWhoseMainBlockHoldsIt) {
    const GachaHelper& gacha = Service<GachaHelper>();
    // The casts pick the overload, since a bare nullptr would fit both. Null asks for the first
    // banner of the type that has no main block.
    EXPECT_EQ(gacha.GetGachaMainData(static_cast<const EquipData*>(nullptr))->Index, 20001);
    EXPECT_EQ(gacha.GetGachaMainData(static_cast<const ActorData*>(nullptr))->Index, 10001);
    EXPECT_FALSE(gacha.GetGachaMainData(Service<ActorTable>().FirstOfGroup(14001)));  // only a pickup's does
}

TEST_F(Gacha, BannersThatRunStandByTheirOrder) {
    LogIn(0, 0);
    std::vector<int32_t> tabs;
    for (const GachaMainData* banner : Service<GachaHelper>().Offered()) tabs.push_back(banner->Index);
    // Both the filter of IsOffered and the sorting of Offered show in this list, so a change to
    // the banner table can move it as well as a change to the code.
    EXPECT_EQ(tabs, (std::vector{10001, 10002, 20001, 20002, 10004}));  // no product, and not yet winter
}

TEST_F(Gacha, AFeaturedHeroMakesOneEntrance) {
    LogIn(0, 0);
    // Opens the banner afresh, tells whether its entrance plays, and closes it again. The second
    // call therefore meets a new view, and what it finds shows that the entrance is remembered
    // beyond the screen.
    const auto enters = [this] {
        const auto it = Game->Ui().Open<UIGachaModel>(10002);
        const UIGachaSubActorView* banner = nullptr;
        EXPECT_TRUE(Game->WaitUntil([&] {
            if (it->View) banner = it->View->Object().GetBelow<UIGachaSubActorView>();
            return banner != nullptr;
        }));
        // Read while the screen is still open, because banner points into its view.
        const bool is = banner && banner->MainAnimator->IsPlaying("Appear");
        it->Close();
        Game->Run();
        return is;
    };
    EXPECT_TRUE(enters());
    EXPECT_FALSE(enters());
}

TEST_F(Gacha, OneByOneEachRewardTakesATapAndTheIntroNone) {
    RewardInfos rewards;
    for (const int32_t block : {2, 12, 4, 5})  // a hero, a weapon, a card, an item
        rewards.push_back(std::make_shared<ItemInfo>(Service<GachaBlockTable>().Find(block)->ItemInfos[0]));
    const auto it = Game->Ui().Open<UIGachaResultModel>(rewards);
    // A tap during the intro, before any name is shown. The loop below still expects the first
    // reward, so this tap must not use one up.
    Game->Seen(*it).OnClickEvent("ButtonTouch");
    ASSERT_TRUE(Game->WaitUntil([&it] { return !it->Name.Value().empty(); }, 60));
    for (const auto& reward : rewards) {
        EXPECT_EQ(it->Name.Value(), ExplainGetter::GetName(*reward));
        // Looked up again for each reward. The icon has to have finished loading and to have a
        // sprite before the picture is taken.
        const UIImage& icon = *Stage::Current().Scene().GetBelow<WUIGachaResult>()->ItemSlotCell->ImageItem;
        EXPECT_TRUE(Game->WaitUntil([&icon] { return !icon.Waits(); }) && icon.Sprite);
        Game->Picture("one_by_one_" + it->Name.Value());
        it->View->OnClickEvent("ButtonTouch");
        Game->Run(0.1);
    }
    // Four rewards took four taps, and the last of these closed the screen.
    EXPECT_TRUE(it->Closed());
}

TEST_F(Gacha, EveryNewcomerIsIntroducedReadablyInEveryLanguage) {
    for (const auto language : {eSystemLanguage::Japanese, eSystemLanguage::Korean,
                                eSystemLanguage::ChineseTraditional, eSystemLanguage::English}) {
        Game->Speak(language);
        for (const ActorSkinData& skin : Service<ActorSkinTable>()) {
            const ActorData* hero = Service<ActorTable>().FirstOfGroup(skin.Group);
            // The default skin is told by its address, so DefaultSkinData has to point at the very
            // row in the table that the loop goes over.
            if (skin.AddressTopGrade.empty() || hero->DefaultSkinData != &skin) continue;  // a boss, an outfit
            SCOPED_TRACE(skin.AddressUI);
            const auto it = Game->Ui().Open<UISkinPreviewModel>(&skin, true);
            Game->Seen(*it);
            // The check for readable text waits until the illustration is there and nothing blocks
            // the screen, so that it judges the finished view.
            EXPECT_TRUE(Game->WaitUntil([&it] { return it->IllustData.Value() && !it->BlockReasons.Any(); }));
            Game->ExpectReadable(*it->View);
            // Each skin starts with no screens left over from the one before.
            Game->Ui().CloseAll();
        }
    }
}

TEST_F(Gacha, RatesComeKindByKindWithTheFeaturedFirst) {
    const auto rows = UIGachaChanceModel::CellInfosOf(*Service<GachaMainTable>().Find(10002));
    EXPECT_TRUE(rows[0].IsTitle && rows[1].IsUp && !rows[2].IsUp);
    EXPECT_EQ(rows[1].ChanceText(), "3%");
    EXPECT_EQ(std::ranges::count(rows, true, &UIGachaChanceModel::CellInfo::IsTitle), 3);
    // Sorted by CellType, the rows of one kind stand together, so the three titles head three
    // unbroken runs.
    EXPECT_TRUE(std::ranges::is_sorted(rows, {}, &UIGachaChanceModel::CellInfo::CellType));
    // Chance is a fraction of one: 0.01 / 3 is about 0.00333, or 0.333 in percent, cut to three
    // decimals. The 3% above shows that no zeros are added to a round number.
    EXPECT_EQ(UIGachaChanceModel::CellInfo{.Chance = 0.01f / 3}.ChanceText(), "0.333%");
}

TEST_F(Gacha, MissingTicketsAreOfferedAndNothingIsDrawnWithThem) {
    // A draw of 10 lacks 5 tickets, which cost 5 * 240 = 1,200 diamonds. With only 500 at hand,
    // agreeing leads on to the offer of diamonds, and nothing is sent to the server.
    LogIn(500, 5);
    const auto it = Open();
    it->View->OnClickEvent("Gacha10");
    EXPECT_EQ(Answer(), "You need 5 more. That costs 1,200 diamonds. Buy now?");
    EXPECT_EQ(Answer("Button2"), "The shop has more.");
    EXPECT_TRUE(Game->Server.Asked().empty());

    // Now 3 are missing and cost 3 * 240 = 720, exactly what the player has, so the purchase goes
    // through. The same screen stays open and has to take up the new numbers.
    LogIn(720, 7);
    Game->Server.Answer("Gacha/BuyTicket", "GachaBuyTicket", R"({"PID":1,"ItemInfos":{"401":{"Count":10}}})");
    it->View->OnClickEvent("Gacha10");
    Answer();
    ASSERT_TRUE(Game->WaitUntil([&] { return it->CurrentInfo.Value().CurrentTicketCount == 10; }, 20));
    EXPECT_TRUE(Game->Server.Bodies("Gacha/BuyTicket").at(0).ends_with(R"("Index":401,"Count":3})"));
    // The ten tickets are there, but the draw waits for another press.
    EXPECT_TRUE(Game->Server.Bodies("Gacha/Gacha").empty());
}

TEST_F(Gacha, ABannerStaysUntilTheNextOneIsThereAndTakesNoTapMeanwhile) {
    LogIn(0, 10);
    const auto it = Open();
    auto& assets = Service<Assets>();
    // The delay of 1 outlasts the Run(0.5) below, so the tap on Gacha1 falls between the two
    // banners.
    assets.SlowedBy = [](const std::string& address) { return address.starts_with("UIGachaSubView") ? 1 : 0; };
    it->TabCellInfos.Tap(it->TabCellInfos[1]);
    Game->Run(0.5);
    EXPECT_EQ(it->Banner.Value()->Index, 10001);
    it->View->OnClickEvent("Gacha1");
    WaitUntilFree(*it);
    EXPECT_EQ(it->Banner.Value()->Index, 10002);
    // Ten tickets would pay for the draw, so a tap that got through would show up as a request,
    // and one that found tickets missing as a box.
    EXPECT_TRUE(Game->Server.Asked().empty() && !Ui.IsOpen("UIMessageBox"));

    // The system has emptied the cache, and the line is dead.
    const auto* picture = it->View->Part("SubViewRoot")->Get<FigureSlot>();
    EXPECT_TRUE(picture->Figure());
    remove_all(Service<Device>().CacheFolder / "content");
    // With the cache emptied and each address led to a dead end, the picture of the third banner
    // cannot load. The banner must appear all the same, with its figure left empty.
    assets.Redirect = [](const std::string&) { return "http://127.0.0.1:1/"; };
    it->TabCellInfos.Tap(it->TabCellInfos[2]);
    ASSERT_TRUE(Game->WaitUntil([&] { return it->Banner.Value()->Index == 20001; }, 20));
    EXPECT_FALSE(picture->Figure()) << "not that of another one";
}

TEST_F(Gacha, TheOfferOfMissingTicketsClosesWithItsBanner) {
    LogIn(5000, 0);
    const auto it = Open(10004);
    it->View->OnClickEvent("Gacha10");
    ASSERT_TRUE(Ui.IsOpen("UIMessageBox"));
    const DateTime lastDay = DateTime::Of(2026, 7, 1);
    // One second into 1 July at UTC+9, hence the nine hours taken off to get UTC. The banner has
    // ended by then, and the next frames have to close the box.
    Game->Player().SetupServerTime(double((lastDay + OneSecond - 9 * OneHour).Milliseconds));
    Game->Run(0.1);
    EXPECT_FALSE(Ui.IsOpen("UIMessageBox"));
    GoOn();
    // The closed box counts as a refusal, so no tickets are bought.
    EXPECT_TRUE(Game->Server.Bodies("Gacha/BuyTicket").empty());
}

TEST_F(Gacha, ADrawIsRevealedAlsoWhenItsScreenHasClosed) {
    LogIn(0, 10);
    Game->Server.Answer("Gacha/Gacha", "Gacha", R"({"PID":1,"CharacterInfos":{"12001":{"DataIndex":12001}},
        "RewardInfos":[{"DataIndex":11,"Value1":10001,"Count":1},{"DataIndex":11,"Value1":12001,"Count":1},
                       {"DataIndex":11,"Value1":12001,"Count":1},{"DataIndex":301,"Count":5}]})");
    const auto it = Open();
    // Keeps the reply back, so that the second tap and the closing both happen while the draw is
    // under way.
    Game->Server.Holds = true;
    it->View->OnClickEvent("Gacha10");
    it->View->OnClickEvent("Gacha10");
    it->Close();
    Game->Server.Holds = false;
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIGachaResult2"); }, 20));

    const DrawnRewards& drawn = Game->Ui().Find<UIGachaResult2Model>()->Rewards;
    // Hero 10001 is owned since the login and therefore not new. Hero 12001 is new although the
    // same reply adds her to the account, because the comparison is with the time before the
    // request, and two copies count once.
    EXPECT_EQ(NewGroupsOf<ActorData>(drawn), std::vector{12001});
    // A hero is special even when already owned; the item at index 3 is not.
    EXPECT_TRUE(drawn[0].IsSpecial() && !drawn[3].IsSpecial());
    EXPECT_EQ(Game->Server.Bodies("Gacha/Gacha").size(), 1u);
}

// Its number tells of a change that the account lacks, so the whole one is fetched, which has counted the draw.
TEST_F(Gacha, ADrawCountsOnceWhenTheAccountIsFetchedBehindIt) {
    LogIn(0, 1);
    // After PID 0 a 3 leaves a gap, which is what makes the game ask for Account/Get.
    Game->Server.Answer("Gacha/Gacha", "Gacha", R"({"PID":3,"GachaInfos":{"10001":{"TotalCounter":1}},
        "RewardInfos":[{"DataIndex":301,"Count":5}]})");
    Game->Server.Answer("Account/Get", "AccountGet", R"({"PID":3,"AchievementDailyInfos":{"13":1}})");
    Open()->View->OnClickEvent("Gacha1");
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIGachaResult2"); }, 20));
    const auto& counted = Game->Player().Data.Achievement;
    // The fetched account already holds this draw in its daily count, so adding the one from the
    // reply as well would give 2.
    EXPECT_EQ(counted.GetDailyMissionInfoValue(eAchievementMissionType::GachaCount), 1u);
}

TEST_F(Gacha, ABannerThatHasEndedSaysSo) {
    LogIn(0, 1);
    Game->Server.Answer("Gacha/Gacha", "Gacha", R"({"Error":362})");
    const auto it = Open();
    it->View->OnClickEvent("Gacha1");
    // The error ends in the handler that AsDraw registers, whose box shows this text.
    EXPECT_EQ(Answer(), "Nothing was spent.");
    // A refused draw must not leave the screen blocked.
    EXPECT_FALSE(it->BlockReasons.Any());
}

TEST_F(Gacha, BonusRewardsStandHighestFirst) {
    LogIn(0, 0, R"(,"GachaInfos":{"10001":{"TotalCounter":35,"BonusGeted":1,"DailyAdGacha":1}})");
    const auto it = Open(404);  // the first tab, then
    std::vector<eClaim> claims;
    for (const auto& cell : it->BonusRewardCellInfos) claims.push_back(cell.Claim);
    // With 35 draws and one bonus taken, the highest bonus is still out of reach, the middle one
    // can be claimed and the lowest has been received.
    EXPECT_EQ(claims, (std::vector{eClaim::Open, eClaim::Getable, eClaim::Geted}));
    EXPECT_EQ(it->CurrentInfo.Value().BonusRewardText, "35/100");
    // The ad draw of the day is used up, so there is no ad text, and the tab has no red dot
    // although a bonus can be claimed.
    EXPECT_FALSE(it->TabCellInfos[0].IsRedDot || !it->CurrentInfo.Value().AdText.empty());
}

TEST_F(Gacha, APressOnTheChosenTicketAddsOneAsFarAsDiamondsReach) {
    LogIn(719, 0);
    const auto it = Game->Ui().Open<UIGachaTicketManageModel>();
    Game->Seen(*it);
    // Row 0 is chosen from the start, so its first press already adds one. Three tickets at 240
    // would cost 720, one diamond more than there is, so the third press stays at 2. Pressing row
    // 2 first only chooses it and sets the count back to 0.
    for (const auto& [row, count] : {std::pair(0u, 1), {0, 2}, {0, 2}, {2, 0}, {2, 1}}) {
        it->TicketInfos.Tap(it->TicketInfos[row]);
        EXPECT_EQ(it->Count.Current, count);
    }
}

// They were sold, but the answer never came, and by the second try nobody says more.
TEST_F(Gacha, TicketsWhoseAnswerGotLostAreNotSoldAgainByTheNextPress) {
    LogIn(6000, 0);
    // No valid answer, so the game cannot tell from it whether the tickets were sold.
    Game->Server.Answer("Gacha/BuyTicket", "GachaBuyTicket", "<html>");
    // The account as it stands after the sale: 6000 - 2 * 240 = 5520 diamonds and two tickets.
    Game->Server.Answer("Account/Get", "AccountGet",
                        R"({"PID":1,"ItemInfos":{"1":{"Count":5520},"401":{"Count":2}}})");
    const auto it = Game->Ui().Open<UIGachaTicketManageModel>();
    UIView& view = Game->Seen(*it);
    it->TicketInfos.Tap(it->TicketInfos[2]);
    it->Count.Set(2);
    view.OnClickEvent("Button_Buy");
    ASSERT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UIMessageBox"); }));
    // Set while the box is open, so that the next try meets an error instead of the unreadable
    // answer.
    Game->Server.Answer("Gacha/BuyTicket", "Error", R"({"result":2000})");
    Answer();
    Answer();
    EXPECT_EQ(it->TicketInfos[2].HaveCount, 2);
    EXPECT_EQ(it->Diamonds, 5520);
    // The tries so far have been sent as well, so the number is taken here, and the last press
    // must not add to it.
    const size_t sent = Game->Server.Bodies("Gacha/BuyTicket").size();
    view.OnClickEvent("Button_Buy");
    GoOn();
    EXPECT_EQ(Game->Server.Bodies("Gacha/BuyTicket").size(), sent);
}

// Whoever asked for them; the store may deliver one to the lobby.
TEST_F(Gacha, DrawsCountForMissionsByTheirBanner) {
    using enum eAchievementMissionType;
    // The counter of 10002 starts at 5, so that the reply with 6 adds only the difference.
    LogIn(0, 0, R"(,"GachaInfos":{"10002":{"TotalCounter":5}})");
    Game->Reply(ePacketType::SpecialActorGacha, R"({"PID":1,"GachaInfos":{"10003":{"TotalCounter":10}}})");
    Game->Reply(ePacketType::Gacha, R"({"PID":2,"GachaInfos":{"10002":{"TotalCounter":6}}})");
    const auto& counted = Game->Player().Data.Achievement;
    // 10 draws of banner 10003, which had no counter before, and 6 - 5 = 1 of banner 10002 make
    // 11. The special banner counts as a normal one for heroes, the other as a pickup.
    EXPECT_EQ(counted.GetDailyMissionInfoValue(GachaCount), 11u);
    EXPECT_EQ(counted.GetDailyMissionInfoValue(NormalCharacterGachaCount), 10u);
    EXPECT_EQ(counted.GetDailyMissionInfoValue(PickupCharacterGachaCount), 1u);
}

TEST_F(Gacha, ADrawShowsHeroesAndTheirOwnWeaponsAsSpecial) {
    const EquipData plainRow, ownRow{.SpecialActorGroup = 10001};
    EquipInfo plain, own;
    plain.Data = &plainRow;
    own.Data = &ownRow;
    const auto owned = std::make_shared<CharacterInfo>();
    owned->Data = Service<ActorTable>().FirstOfGroup(10001);
    ItemInfo hero;
    // An item counts as a hero through the CharacterInfo in its ExtraData; the empty ItemInfo
    // below has none and stays plain.
    hero.ExtraData = owned;
    EXPECT_TRUE(FxGachaPlayer::IsSpecial(hero) && FxGachaPlayer::IsSpecial(own));
    EXPECT_FALSE(FxGachaPlayer::IsSpecial(plain) || FxGachaPlayer::IsSpecial(ItemInfo()));

    const Ref fx = Game->Place("FX_Gacha").Get<FxGachaPlayer>();
    fx->Setup();
    Game->Wait(fx->Play(Game->Life));
    // The second reward comes 0.1 after the first, and the effect still has to settle in the
    // normal loop, since neither is special.
    for (int reward = 0; reward < 2; reward++) {
        fx->SetupRewardInfo(ItemInfo());
        Game->Run(0.1);
    }
    EXPECT_EQ(fx->MainAnimator->Playing(), "PlayNormalLoop");
    Game->Run(0.5);
    // However the animation moves its parts, the object itself has to stay at the origin.
    EXPECT_EQ(fx->Object().Position(), Vec3());
}
