#include "game/ui/screens/lobby/UILobbyModel.h"

#include <set>

#include "game/data/ItemTable.h"
#include "game/data/NoticeTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerShop.h"
#include "game/services/Providers.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gacha/UIGachaModel.h"
#include "game/ui/screens/lobby/CurrencyBar.h"
#include "game/ui/screens/lobby/LobbyActions.h"
#include "game/ui/screens/lobby/LobbyEntry.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

using Event = UILobbyModel::eEventType;
using Paths = std::vector<std::string>;

const DateTime Noon = DateTime::Of(2024, 6, 10, 3);  // before the season's offers and notices

// Plays a tutorial only if it is in Due, and takes it out when it does. A type that was played is
// refused from then on, so Played shows how many arrivals were needed to work through Due.
struct Tutorials final : ITutorial {
    std::set<eTutorialType> Due;
    std::vector<eTutorialType> Played;
    Task<eTutorialEnd> StartAsync(eTutorialType type, bool, std::any) override {
        if (!Due.erase(type)) co_return eTutorialEnd::Refused;
        Played.push_back(type);
        co_return eTutorialEnd::Completed;
    }
};

// A store that holds what was paid for.
struct Till final : IStore {
    // Confirm doesn't take anything out of here, so a purchase put in by a test is still
    // unconfirmed at the next entry.
    std::vector<StorePurchase> Held;
    // A member because Products returns a reference, which must outlive the call.
    std::vector<StoreProduct> None;
    Task<std::string> StartAsync(std::vector<const ShopData*>) override { co_return ""; }
    const std::vector<StoreProduct>& Products() const override { return None; }
    Task<Order> BuyAsync(std::string) override { co_return Order(); }
    std::vector<StorePurchase> Unconfirmed() override { return Held; }
    void Confirm(const StorePurchase&) override {}
};

// The lobby of the season. The screens behind its buttons are only noted.
struct Home : testing::Test {
    Home() {
        // Notes the Id of each call when it is made, whether or not the screen is still open when
        // the test looks.
        Game.Ui().WhenCall.Subscribe([this](CallUIEvent* it) { Opened.insert(it->Info().Id); }, Game.Life);
    }
    ~Home() { Visit.End(); }

    // The text in more goes into the login reply as further JSON members, without a comma at
    // either end: "Stamina":37 becomes ,"Stamina":37 before the closing brace. The time given
    // becomes the server's time.
    void LogIn(const std::string& more = "", DateTime now = Noon) {
        Game.Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}},"ServerTime":)" +
                                           std::to_string(now.Milliseconds) + (more.empty() ? "" : ",") + more +
                                           "}");
    }
    // Arrives afresh: what was open is closed and the former visit's scope is replaced. The
    // reference belongs to this visit, so take the new one after each call.
    UILobbyModel::Showing& Enter() {
        Game.Ui().CloseAll();
        Service<LobbyNavigation>().Enter(Visit.Renew());
        EXPECT_TRUE(Game.WaitUntil([] { return Service<LobbyNavigation>().CurrentMenu == eLobbyMenu::Lobby; }));
        Game.Run(0.1);
        return *Game.Ui().Find<UILobbyModel>();
    }
    // Sends the event by its name through the view, as text, instead of calling the model's On
    // with the enum value.
    void Press(Event event) {
        Game.Ui().Find("UILobby")->View->OnClickEvent(EnumName(event));
        Game.Run();
    }
    void Pass(double seconds) { Game.Run(seconds, 0.1); }
    // Reads the model and not the box on the screen. The view hides the box by its own timer, so
    // this still gives the last line after the box has gone.
    static std::string Said(const UILobbyModel::Showing& it) {
        const auto& said = it.Talk.SpeechBoxInfo.Value();
        return said ? said->Speech : "";
    }

    // Tutor and Store stand before Game because Replace hands them over while Game is being built.
    // Members are destroyed in reverse order, so they also outlive it.
    Tutorials Tutor;
    Till Store;
    // A multiset, so that a test can ask how often a screen was called as well as whether it was.
    std::multiset<ScreenId> Opened;
    TestGame Game{{.Replace = [this](Services& it) {
        it.StandIn<ITutorial>(Tutor);
        it.StandIn<IStore>(Store);
    }}};
    ScopeSlot Visit;
};

TEST_F(Home, ShowsWhatTheAccountHasReached) {
    // The indicators are read straight after the login: no lobby has to be open for them.
    const auto status = [this](const std::string& account) {
        LogIn(account);
        return Service<LobbyIndicators>().Now();
    };
    // The event's record alone isn't enough within the season: its button waits until stage 5 has
    // been cleared once.
    const std::string event = R"("EventVavi":{"Season":2001,"Params":[0]})";
    const DateTime inSeason = DateTime::Of(2026, 6, 10);
    LogIn(event, inSeason);
    EXPECT_FALSE(Service<LobbyIndicators>().Now().IsEnableEventVavi);
    LogIn(event + R"(,"StageInfos":{"5":{"ClearCount":1}})", inSeason);
    EXPECT_TRUE(Service<LobbyIndicators>().Now().IsEnableEventVavi);

    // The clock still stands at 10 June 2026 from the login above. No mark or one from 2024 leaves
    // the dot on, while a mark of 9 June, the day before, already counts as read.
    for (const auto& [opened, isUnread] : {std::pair("", true), {"20241231", true}, {"20260609", false}}) {
        for (const NoticeData& notice : Service<NoticeTable>())
            Service<LocalSettingsController>().Save({eLocalSettingType::Notice, notice.SaveSlot},
                                                    std::string(opened));
        EXPECT_EQ(Service<LobbyIndicators>().Now().IsRedDotDiscord, isUnread) << opened;
    }

    // An account that has taken the given number of the seven rewards and can take the next at the
    // given time.
    const auto week = [&](int taken, DateTime next) {
        return status(
            Format(R"("Attendance7":{{"DataIndex":2,"Geted":{0},"GetableTime":{1}}})", taken, next.Milliseconds));
    };
    // The reward has been due for an hour, but a locked attendance shows no red dot for it.
    const LobbyStatus locked = week(0, Noon - OneHour);
    EXPECT_TRUE(locked.HasAttendance7 && locked.IsLockAttendance7 && !locked.IsRedDotAttendance7);
    // After the seventh reward the button stays until the next time is reached, and only then
    // goes.
    EXPECT_TRUE(week(7, Noon + OneHour).HasAttendance7);
    EXPECT_FALSE(week(7, Noon - OneHour).HasAttendance7);

    // The rows fit sixteen steps a day. 18 is 16 + 2, so the third step of day 2; 79 is 4 * 16 +
    // 15, where day 5 is done; at 80 the banner is gone. The first two rows depend on the tutorial
    // instead.
    const struct {
        int Tutorial, Taken;
        const char* Heading;
    } quests[] = {{1, 0, ""},           {2, 0, "Orientation"}, {3, 0, "Day 1 - 1"},
                  {3, 18, "Day 2 - 3"}, {3, 79, "Day 5 done"}, {3, 80, ""}};
    for (const auto& [tutorial, taken, heading] : quests) {
        const auto quest =
            status(Format(R"("Tutorial":{0},"EventOnBoarding":{{"Season":1,"Params":[{1},0]}})", tutorial, taken))
                .QuestInfo;
        // An account without a quest is compared as an empty heading.
        EXPECT_EQ(quest ? quest->TextIndex : "", heading) << taken;
    }
}

TEST_F(Home, HasRoomForAllOffersAtOnce) {
    LogIn();
    auto& it = Enter();
    // Sets the status by hand, so that the offers stand side by side without an account that earns
    // each of them. 3599 seconds give 59:59, the longest time that the package's label shows.
    it.Status = {.HasAttendance7 = true,
                 .IsEnableStoryStagePass = true,
                 .BattlePassSeasonName = "season12",
                 .SpecialPackageSeconds = 3599,
                 .IsActiveStudentIDPackage = true,
                 .IsEnableFirstPurchase = true,
                 .IsEnableRollingOffer = true};
    Game.ExpectReadable(*it.View);
    EXPECT_TRUE(it.View->Part("StudentIDPackageRoot")->ActiveSelf());
}

TEST_F(Home, TheHeroTalksAndAnswersButNeverOverAPopup) {
    LogIn();
    // The choice falls back to the first hero, which is why the lines below are those of 10001.
    Service<LocalSettingsController>().Save(eLocalSettingType::LobbyActorGroup, 10501);  // not owned
    auto& it = Enter();
    ASSERT_TRUE(Game.WaitUntil([&it] { return !Said(it).empty(); }));
    const std::string first = Said(it);
    EXPECT_TRUE(first.starts_with("Lobby_10001_Random_Ment_")) << first;
    Press(Event::Button_TouchActor);
    EXPECT_EQ(Said(it), first);  // may finish the sentence

    // Long enough for the box to close, so that the next touch gets a new line instead of
    // finishing the old one.
    Pass(3.1);
    EXPECT_FALSE(it.View->Part("SpeechBoxActor")->ActiveSelf());
    // The last two characters tell the lines apart. Each touch must differ from the line before
    // it, the first one also from the greeting; twelve rounds give a repetition many chances to
    // show itself.
    for (int i = 0; i < 12; i++, Pass(3.1)) {
        const std::string before = Said(it);
        Press(Event::Button_TouchActor);
        ASSERT_TRUE(Said(it).starts_with("Lobby_10001_Touch_Ment_"));
        ASSERT_NE(Said(it).substr(Said(it).size() - 2), before.substr(before.size() - 2));
    }

    const std::string last = Said(it);
    // Twelve seconds under a popup bring no new line, though ten are enough once it has closed.
    const auto box = Game.Ui().Open<UIMessageBoxModel>(MessageBox{.Text = "?"});
    Pass(12);
    EXPECT_EQ(Said(it), last);
    box->Close();
    Pass(10);
    EXPECT_NE(Said(it), last);
}

TEST_F(Home, TheHeroWearsWhatWasChosenOnAPageOverTheLobby) {
    LogIn();
    const auto& it = Enter();
    // A copy, since the property itself will hold the new picture by the time of the comparison.
    const IllustRef before = it.BackgroundInfo;
    Game.Ui().Open("UIAchievementMain");
    // The reply arrives while the achievements cover the lobby, and the Showing beneath must still
    // take it.
    Game.Reply(ePacketType::CharacterSetSkin, R"({"PID":1,"Group":10001,"Skin":10002})");
    Game.Run(0.1);
    EXPECT_NE(it.BackgroundInfo.Value(), before);
}

TEST_F(Home, TheTeacherHintsAtWhatIsOpenFromTheFourthDay) {
    // Joins the types in order, so the comparison also notices a hint that is doubled or out of
    // place.
    const auto hints = [] {
        std::string types;
        for (const auto& hint : Service<LobbySpeech>().Hints()) types += hint.SpeechType + " ";
        return types;
    };
    // By sixteen steps a day, 47 is the last step of the third day (2 * 16 + 15) and 48 the first
    // of the fourth.
    LogIn(R"("EventOnBoarding":{"Season":1,"Params":[47,0]})");
    EXPECT_EQ(hints(), "");
    LogIn(R"("EventOnBoarding":{"Season":1,"Params":[48,0]})");
    EXPECT_EQ(hints(), "IAP400 GachaActorAd GachaWeaponAd CharacterStory10001 ");
    // With product 400 bought and 99 ad draws used on both banners, those three hints drop out and
    // the story is left.
    LogIn(R"("EventOnBoarding":{"Season":1,"Params":[48,0]},"IAPShopPurchaseInfos":{"400":{"Count":1,"CountR":1}},
        "GachaInfos":{"10001":{"DailyAdGacha":99},"20001":{"DailyAdGacha":99}})");
    EXPECT_EQ(hints(), "CharacterStory10001 ");

    auto& it = Enter();
    ASSERT_TRUE(Game.WaitUntil([&it] { return it.View->Part("SpeechBoxTeacher")->ActiveSelf(); }));
    Game.Run(0.3);
    Game.ExpectReadable(*it.View);
    Game.Picture("lobby-hint");
    // The story is what this account still has open, so the tap on the teacher's box must lead
    // there.
    Press(Event::Button_SpeechBoxTeacher);
    EXPECT_TRUE(Opened.contains("UICharacterStoryMain"));
}

TEST_F(Home, ArrivingPlaysOneTutorialAndOffersTheAttendanceOnce) {
    using enum eTutorialType;
    LogIn(R"("Attendance28":{"DataIndex":1})");
    // Three are due at once, but one arrival plays only one of them.
    Tutor.Due = {UnlockPointShop, StartOnBoarding, UnlockCoordiHouse};
    Enter();
    EXPECT_EQ(Tutor.Played, std::vector{StartOnBoarding});
    Enter();
    // Counted over both entries: the second must not offer the attendance again.
    EXPECT_EQ(Opened.count("UIAttendance28"), 1u);

    EXPECT_EQ(Tutor.Played.size(), 2u);
    // Coming back from a page over the lobby counts as an arrival too, and plays the third
    // tutorial.
    Service<LobbyNavigation>().Open("UIAchievementMain");
    Game.Ui().Close("UIAchievementMain");
    Game.Run(0.1);
    // The parentheses keep the commas between the braces from splitting the macro's arguments.
    EXPECT_EQ(Tutor.Played, (std::vector{StartOnBoarding, UnlockPointShop, UnlockCoordiHouse}));
}

TEST_F(Home, WhatADateBringsIsOfferedFromTheSecondDayOn) {
    Game.Server.Answer("IAPPurchase/ShowPackage", "IAPShowPackage", R"({"PID":1})");
    // The end time lies far beyond both dates below, so the offer can't have run out.
    Game.Server.Answer("RollingOffer/Show", "RollingOfferShow",
                       R"({"PID":1,"RollingOfferInfos":{"1":{"EndTime":9e12}}})");
    const struct {
        DateTime Date;
        ScreenId Offer;
    } dated[] = {{DateTime::Of(2026, 12, 27), "UIShopPackagePopUp"},
                 {DateTime::Of(2026, 7, 15), "UIRollingOffer"}};
    // Day 1 has to come first: Opened isn't emptied between the rounds, so an offer seen on day 2
    // would spoil the check for its absence.
    for (const auto& [date, offer] : dated)
        for (const int day : {1, 2}) {
            LogIn(Format(R"("AchievementAggregateInfos":{{"{0}":{1}}})",
                         int32_t(eAchievementMissionType::AttendanceCount), day),
                  date);
            Enter();
            const auto isOffered = [&] { return Opened.contains(offer); };
            // Absence can only be shown by waiting the whole time, hence one second on day 1; on
            // day 2 the wait ends as soon as the offer opens, within thirty.
            EXPECT_EQ(Game.WaitUntil(isOffered, day == 1 ? 1 : 30), day == 2) << offer.Name();
        }
}

TEST_F(Home, APurchaseThatWaitsForAChoiceIsToldOfOnceWithTheWayThere) {
    const ShopData& letter = *Service<ShopTable>().FindByShopIndex(431);
    // The letter's record ran out a day ago. That alone brings no message; the purchase held by
    // the store does.
    LogIn(Format(R"("IAPShopPurchaseInfos":{{"431":{{"ExpireTime":{0}}}}})", (Noon - OneDay).Milliseconds));
    Enter();
    EXPECT_FALSE(Opened.contains("UIMessageBox"));
    Store.Held.push_back({letter.ProductId, "paid on another phone"});
    Enter();
    const auto* box = Game.Ui().Find<UIMessageBoxModel>();
    ASSERT_TRUE(box);
    EXPECT_EQ(box->Box.Text, "A letter of recommendation is paid for, and waits for your choice.");
    Game.ExpectReadable(Game.Seen(*box));
    Game.Picture("lobby-choice");
    Game.Confirm();
    // While the way there is under way, the page or its banner may still be missing, so both are
    // checked before the index is read.
    const auto isThere = [this] {
        const auto* gacha = Game.Ui().Find<UIGachaModel>();
        return gacha && gacha->Banner.Value() && gacha->Banner.Value()->GachaTypeValue1 == 431;
    };
    EXPECT_TRUE(Game.WaitUntil(isThere, 30));
    Enter();
    // The store still holds the purchase at this entry, yet the player isn't told a second time.
    EXPECT_EQ(Opened.count("UIMessageBox"), 1u);
}

TEST_F(Home, AsksTheServerOnlyForWhatItLacks) {
    // Breaks off after "Value1": so that each use adds its own value and closes the braces. The
    // login needs two, for 401 and the list around it; the server's reply below needs a third for
    // its own object.
    const std::string card = Format(R"("IAPShopPurchaseInfos":{{"401":{{"Count":1,"ExpireTime":{0},"Value1":)",
                                    (Noon + OneDay).Milliseconds);
    LogIn(card + "0}}");
    Enter();
    Game.Server.Answer("Mail/GetList", "MailGetList", "{}");
    // Makes the mail list count as out of date: the first opening has to fetch it, the second uses
    // what came.
    Game.Player().Shop->GetMailListTime = 0;
    for (size_t times : {1, 2}) {
        Service<LobbyNavigation>().Open("UIMail");
        EXPECT_TRUE(Game.WaitUntil([&] { return Opened.count("UIMail") == times; }));
        Game.Ui().Close("UIMail");
    }
    // Reading the requests also starts a new list, as the last check of this test expects the
    // package's request alone.
    EXPECT_EQ(Game.Server.Asked(), Paths{"Mail/GetList"});

    // The reply changes Value1 from 0 to the present time. The second press then ends in a
    // message, without another request.
    Game.Server.Answer("IAPPurchase/StudentPackage", "IAPStudentPackage",
                       R"({"PID":1,"RewardInfos":[{"DataIndex":1,"Count":50}],)" + card +
                           std::to_string(Noon.Milliseconds) + "}}}");
    Press(Event::Button_StudentIDPackage);
    EXPECT_TRUE(Game.WaitUntil([this] { return Opened.contains("UICommonReward"); }));
    Press(Event::Button_StudentIDPackage);
    EXPECT_TRUE(Opened.contains("UIMessageBox"));
    EXPECT_EQ(Game.Server.Asked(), Paths{"IAPPurchase/StudentPackage"});
}

TEST_F(Home, CurrenciesFollowTheAccountAndStaminaTheClock) {
    // Recovery began 30.5 seconds ago. Only the minutes of the countdown are compared below, so a
    // few seconds more or less don't matter.
    LogIn(Format(R"("Stamina":37,"StaminaRecoveryStartTime":{0})", Noon.Milliseconds - 30500));
    Rows<ItemCellInfo> rows;
    // Declared after rows, so it ends first and nothing follows the account into rows that are
    // gone.
    Scope shown;
    // 987654 is no known item and gets no row. The others keep the order asked for: stamina first,
    // then gold.
    FollowCurrencies(rows, std::vector{ItemTable::STAMINA_INDEX, 987654, ItemTable::GOLD_INDEX}, Game.Player(),
                     shown);
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].Value, 37);
    EXPECT_TRUE(rows[0].RemainTimeText.starts_with("04:")) << rows[0].RemainTimeText;

    // The same rows must take over the new account. At 100 stamina the countdown disappears once
    // the clock has moved on.
    LogIn(Format(R"("Stamina":100,"ItemInfos":{{"{0}":{{"Count":12345}} }})", ItemTable::GOLD_INDEX));
    Pass(1.1);
    EXPECT_EQ(rows[0].RemainTimeText, "");
    EXPECT_EQ(rows[1].Value, 12345);
}

TEST_F(Home, TheFrameComesBackWhateverEndsTheHiding) {
    LogIn();
    auto& navigation = Service<LobbyNavigation>();
    auto& it = Enter();
    Press(Event::Button_HideUI);
    EXPECT_TRUE(navigation.IsHide.Value());
    // Escape here only brings the frame back; the lobby itself stays open.
    Game.Ui().Escape();
    EXPECT_FALSE(navigation.IsHide.Value() || it.IsHideUI.Value() || it.Closed());

    Press(Event::Button_HideUI);
    // The navigation outlives the page, so a page closed while hidden must still give the frame
    // back.
    it.Close();
    EXPECT_FALSE(navigation.IsHide.Value());
}

}  // namespace
