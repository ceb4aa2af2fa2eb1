#include "game/player/Marks.h"

#include "game/core/IConfirmBox.h"
#include "game/data/GearTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/TestPlayer.h"

namespace {

struct Box : IConfirmBox {
    std::string Shown;
    Task<> OpenConfirm(std::string title, std::string text) override {
        Shown = title + ": " + text;
        co_return;
    }
    Task<> OpenConfirmOverlay(std::string title, std::string text) override { return OpenConfirm(title, text); }
};

class MarksTest : public TestPlayer {
protected:
    MarksTest() {
        Table("Text", R"(Index|en
            UI_ContentLock|Locked
            UI_ContentLock_Content|Clear stage {0}
            UI_ContentLock_Rank|Reach rank {0}
            UI_Orientation_Complete_Guide|Done!)");
        Table("Tutorial", "Index|SaveSlot|SaveIndex\n104|1|0\n111|1|1\n112|1|2\n115|1|3\n117|1|4\n118|1|5");
    }
    void Login(std::string_view account) { Reply(ePacketType::Login, account); }

    Box Told;
    ContentLocks Locks{Player, Told};
    Marks Dots{Player, Locks, Settings};
};

}  // namespace

TEST_F(MarksTest, ContentsOpenWithTheirConditionAndTutorial) {
    using enum eContentsType;
    struct {
        eContentsType Content;
        const char* Account;
        bool IsLocked, IsConditionLocked;
        const char* Message;
    } cases[] = {
        {Farming, R"({"Tutorial2":[1]})", true, true, "Locked: Clear stage 4"},
        {Farming, R"({"StageInfos":{"4":{"ClearCount":1}}})", true, false, "Locked: Clear stage 4"},
        {Farming, R"({"StageInfos":{"4":{"ClearCount":1}},"Tutorial2":[1]})", false, false, ""},
        {Olympiad, "{}", true, true, "Locked: Clear stage 10"},
        {Curriculum, R"({"ItemInfos":{"20":{"Count":99}},"Tutorial2":[16]})", true, true, "Locked: Reach rank D"},
        {Curriculum, R"({"ItemInfos":{"20":{"Count":100}},"Tutorial2":[16]})", false, false, ""},
        {Dormitory, "{}", false, false, ""},
    };
    for (const auto& it : cases) {
        Login(it.Account);
        Told.Shown.clear();
        EXPECT_EQ(Locks.IsLockContents(it.Content), it.IsLocked) << it.Account;
        EXPECT_EQ(Locks.IsLockContents(it.Content, true), it.IsConditionLocked) << it.Account;
        EXPECT_NE(Locks.TryEnter(it.Content), it.IsLocked);
        EXPECT_EQ(Told.Shown, it.Message);
    }
}

TEST_F(MarksTest, LightUpForWhatCanBeTakenOrSeen) {
    Table("Achievement", R"(Index|Group|GroupIndex|MissionType|TypeValue|GoalValue|ResetType|IsAccumulate
        1|1|1|UsedStamina|0|10|Daily|0
        2|2|1|IsCheckNickName|0|1|Weekly|0
        3|3|1|ClearStoryStage|0|0|Normal|1)");
    Table("Class", "Index|LevelUpItemIndex|LevelUpCurrencyFactor|LevelUpGoldFactor\n1|30|1|10");
    Table("Attendance", R"(Index|RewardInfos
        5|[{"DataIndex":1},{"DataIndex":1},{"DataIndex":1}])");
    Table("Stage", R"(Index|StageFixReward1|StageFixReward2
        4|{"Score":10}|{"Score":20})");
    Table("StoryStagePass", R"(Index|Rewards1|Rewards2
        1|{"StageIndex":4}|{"StageIndex":6})");
    Table("Teacher", "Index|MaxIntensiveMajorTime\n8|1");
    Table("Shop", R"(Index|ShopIndex|Group|StoreType|CurrencyType|PackageType|BuyItemCoolTime|LimitCount
        1|1|201|None|Ad|None|60|0
        2|2|0|Google|Free|Normal|0|1)");
    Table("RollingOffer", R"(Index|Reward0|Reward1
        1|[{"DataIndex":1,"ShopIndex":5}]|[{"DataIndex":1}])");

    using enum eReddotType;
    struct {
        eReddotType Type;
        const char* Off;
        const char* On;
    } cases[] = {
        {AchievementDaily, R"({"AchievementDailyInfos":{"5":9}})", R"({"AchievementDailyInfos":{"5":10}})"},
        {AchievementDaily, R"({"AchievementDailyInfos":{"5":10},"AchievementInfos":{"1":1}})",
         R"({"AchievementDailyInfos":{"5":10},"AchievementInfos":{"2":1}})"},
        {ClassLevelUp, R"({"ItemInfos":{"1":{"Count":20},"30":{"Count":1}}})",
         R"({"ItemInfos":{"1":{"Count":20},"30":{"Count":2}}})"},
        {StageStoryFixReward, R"({"StageInfos":{"4":{"BestScore":19,"Fixed":1}}})",
         R"({"StageInfos":{"4":{"BestScore":20,"Fixed":1}}})"},
        // The free track is taken, the other one isn't bought.
        {StoryStagePass, R"({"StageInfos":{"4":{"ClearCount":1}},"StoryStagePassInfos":{"1":{"Geted1":2}}})",
         R"({"StageInfos":{"4":{"ClearCount":1}},"StoryStagePassInfos":{"1":{"Geted1":2,"Geted2":1}}})"},
        {Attendance5, R"({"ServerTime":100,"Attendance5":{"DataIndex":5,"Geted":1,"GetableTime":101}})",
         R"({"ServerTime":100,"Attendance5":{"DataIndex":5,"Geted":1,"GetableTime":100}})"},
        {NormalShopAdDia, R"({"ServerTime":100,"IAPShopPurchaseInfos":{"1":{"ExpireTime":101}}})", "{}"},
        {NormalPackageShopFree, R"({"IAPShopPurchaseInfos":{"2":{"Count":1}}})", "{}"},
        {RollingOffer, R"({"RollingOfferInfos":{"1":{"EndTime":1e12}}})",
         R"({"RollingOfferInfos":{"1":{"EndTime":1e12,"Geted":1}}})"},
        {Mail, R"({"ServerTime":100,"MailInfos":{"1":{"ExpireTime":100}}})",
         R"({"ServerTime":100,"MailInfos":{"1":{"ExpireTime":101}}})"},
        {Attendance28, "{}", R"({"ServerTime":100,"Attendance28":{"DataIndex":5,"GetableTime":100}})"},
        {IntensiveMajorTime, R"({"ServerTime":3600099,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8}})",
         R"({"ServerTime":3600100,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8}})"},
        {IntensiveMajor, R"({"ItemInfos":{"21":{"Count":29}}})", R"({"ItemInfos":{"21":{"Count":30}}})"},
    };
    for (const auto& it : cases) {
        Login(it.Off);
        EXPECT_FALSE(Dots.IsOn(it.Type)) << EnumName(it.Type) << it.Off;
        Login(it.On);
        EXPECT_TRUE(Dots.IsOn(it.Type)) << EnumName(it.Type) << it.On;
    }
    // Missions without a goal would never go out.
    Login(R"({"NickName":"Mina"})");
    EXPECT_FALSE(Dots.IsOn(AchievementWeekly));
    EXPECT_FALSE(Dots.IsOn(AchievementAggregate));
}

TEST_F(MarksTest, AskAgainWhenTheAccountOrTheSecondHasChanged) {
    Login(R"({"ServerTime":100000,"MailInfos":{"1":{"ExpireTime":102000}}})");
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    Player.Data.MailInfos.clear();  // behind everybody's back: the answer stands
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    Clock.Now += 1;
    EXPECT_FALSE(Dots.IsOn(eReddotType::Mail));
    Reply(ePacketType::MailGetList, R"({"MailInfos":{"1":{"ExpireTime":102000}}})");
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    Clock.Now += 1;
    EXPECT_FALSE(Dots.IsOn(eReddotType::Mail));

    EXPECT_TRUE(Dots.IsOn(eReddotType::FirstPurchaseVisit));
    Settings.Save(eLocalSettingType::FirstPurchaseVisit, true);
    EXPECT_FALSE(Dots.IsOn(eReddotType::FirstPurchaseVisit));
}

TEST_F(MarksTest, EventsReadTheirSlots) {
    Table("EventMain", "Index|EventType\n1|Davudu\n2|Vavi\n3|Zozovu\n4|SevenMission\n7|GachaBoard\n9|Skin");
    Table("EventDavudu", R"(Index|StageReward|RewardGoals|Teachers|DailyAchievementTypes|DailyAchievementGoals
        1|{"DataIndex":30}|[1,2,3,4,5,6]|[8,9]|["UsedStamina","EventDavuduClearStep"]|[5,1])");
    Table("EventVavi", R"(Index|StageReward|RewardGoals
        1|{"DataIndex":30}|[3,3,3])");
    Table("EventZozovu", R"(Index|RewardGoals|KillExp|Monsters|MonsterHp
        1|[10,20,30,40,50,60,70,80,90,100,110,120]|0|[]|0)");
    Table("EventSevenMission", R"(Index|Day1Missions|Day1Goals
        1|["UsedStamina"]|[5])");
    Table("EventGachaBoard", R"(Index|ItemSets0|RoundItemSetIndexs
        1|[{"DataIndex":1},{"DataIndex":2}]|[0])");
    Table("EventSkin", "Index|Achievements\n1|[1]");
    Table("Achievement", "Index|MissionType|GoalValue\n1|UsedStamina|5");

    Login(R"({"ItemInfos":{"30":{"Count":3}},"AchievementAggregateInfos":{"5":12},
        "EventDavudu":{"Season":1,"Params":[6,5,5,0]},
        "EventVavi":{"Season":2,"Params":[0,0,0,0,0,0,0,0,0,0,0,0,0,0,5]},
        "EventZozovu":{"Season":3,"Params":[0,0,0,0,0,0,0,0,0,0,0,0,0,0,20]},
        "Event7":{"Season":4,"Params":[0,7,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,9]},
        "EventGachaBoard":{"Season":7,"Slots":[501,7]},
        "EventSkin":{"Season":9,"Params":[8,0,0]},"EventRoullet":{"Season":1,"Params":[1]}})");

    const auto davudu = Player.GetEventDavuduInfo();
    EXPECT_EQ(davudu->GetCurrentStep(), 1);
    EXPECT_TRUE(davudu->GetDaliyAchievementProcressValue(0).IsReached());
    EXPECT_FALSE(davudu->IsTeacherRewardGetable(0));  // taken
    EXPECT_TRUE(davudu->IsTeacherRewardGetable(1));
    const auto vavi = Player.GetEventVaviInfo();
    EXPECT_EQ(vavi->GetMainCurrentProgress(), 2);
    EXPECT_TRUE(vavi->IsSlotGetable(1));
    EXPECT_FALSE(vavi->IsSlotGetable(2));
    const auto zozovu = Player.GetEventZozovuInfo();
    EXPECT_EQ(zozovu->GetCurrentStep(), 3);
    EXPECT_EQ(zozovu->GetZozovuStep3Level(), 0);
    EXPECT_EQ(zozovu->GetZozovuMonsterIndex(), 0);  // also without monsters
    const auto seven = Player.GetEventSevenMissionInfo();
    EXPECT_EQ(seven->GetActiveDay(), 6);
    EXPECT_TRUE(seven->IsGetable(0, 0));  // 12 since 7
    const auto board = Player.GetEventGachaBoardInfo();
    EXPECT_EQ(board->GetSpecialType(0), eEventGachaBoardSpecialType::Double);
    EXPECT_EQ(board->GetSlotItemInfo(0)->DataIndex, 2);
    EXPECT_EQ(board->GetSlotItemInfo(1), nullptr);          // no such item
    EXPECT_FALSE(Player.GetEventSkinInfo()->IsGetable(0));  // 4 since 8
    EXPECT_EQ(Player.GetEventRoulletInfo(), std::nullopt);  // another event's season

    Login(R"({"AchievementAggregateInfos":{"5":12},"Event7":{"Season":4,"Params":[1]},
        "EventSkin":{"Season":9,"Params":[1]}})");
    EXPECT_FALSE(Dots.IsOn(eReddotType::EventSevenMission));  // the server sent half of it
    EXPECT_FALSE(Dots.IsOn(eReddotType::EventSkin));
}

TEST_F(MarksTest, NewcomersHearOnceThatAMissionIsDone) {
    Table("Achievement", "Index|MissionType|GoalValue\n1|UsedStamina|5\n2|UsedStamina|9");
    Table("EventOnBoarding", "Index|Achievements\n1|[1,2]");
    EventOnBoardingObserver observer(Player);
    int alarms = 0;
    Player.WhenAlarm.Subscribe([&](const AlarmInfo& alarm) { alarms += alarm.Text == "Done!"; }, Life);
    const auto play = [&](int frames) {
        while (frames--) Loop.Frame(0.02);
        return std::exchange(alarms, 0);
    };

    Login(R"({"AchievementAggregateInfos":{"5":6},"EventOnBoarding":{"Season":1,"Params":[0,2]}})");
    observer.StartEventOnBoardingObserver(Life);
    EXPECT_EQ(play(30), 0);  // 4 since 2
    Guard draw = observer.AddEventOnBoardingObserverBlocker();
    Player.AddAchievementValueByClientSide(eAchievementMissionType::UsedStamina, 1);
    EXPECT_EQ(play(3), 0);
    draw.Drop();
    EXPECT_EQ(play(3), 1);
    Player.SetupEventOnBoardingInfo({1, {1, 0}});
    EXPECT_EQ(play(3), 0);
    const auto event = Player.GetEventOnBoardingInfo();
    EXPECT_TRUE(event->IsGeted(0, 0));
    EXPECT_FALSE(event->IsGeted(0, 1));
}
