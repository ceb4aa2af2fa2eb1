/*
 * Checks the event views against small tables and hand-made slots, and the observer that announces
 * a finished mission. Tables are set up before the login or the direct setup of an event, and
 * views are fetched again after each change. Expected values follow from the slot layouts, so a
 * changed layout shows up here first.
 */
#include "game/player/GameEvents.h"

#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerData.h"
#include "game/player/TestPlayer.h"

class GameEventsTest : public TestPlayer {};

// One login feeds all views. Each season number is an index of EventMain, whose type has to fit
// the event.
TEST_F(GameEventsTest, ReadTheirSlots) {
    Table("EventMain", "Index|EventType\n1|Davudu\n2|Vavi\n3|Zozovu\n4|SevenMission\n7|GachaBoard\n9|Skin");
    // The second teacher's goals are 6 to 10. With 6 given and 5 rewards taken, just the first of
    // them is due.
    Table("EventDavudu", R"(Index|StageReward|RewardGoals|Teachers|DailyAchievementTypes|DailyAchievementGoals
        1|{"DataIndex":30}|[1,2,3,4,5,6,7,8,9,10]|[8,9]|["UsedStamina","EventDavuduClearStep"]|[5,1])");
    Table("EventVavi", R"(Index|StageReward|RewardGoals
        1|{"DataIndex":30}|[3,3,3])");
    // KillExp 0 and no monsters would both divide by zero if the view didn't check them.
    Table("EventZozovu", R"(Index|RewardGoals|KillExp|Monsters|MonsterHp
        1|[10,20,30,40,50,60,70,80,90,100,110,120]|0|[]|0)");
    Table("EventSevenMission", R"(Index|Day1Missions|Day1Goals
        1|["UsedStamina"]|[5])");
    Table("EventGachaBoard", R"(Index|ItemSets0|RoundItemSetIndexs
        1|[{"DataIndex":1},{"DataIndex":2}]|[0])");
    Table("EventSkin", "Index|Achievements\n1|[1]");
    Table("Achievement", "Index|MissionType|GoalValue\n1|UsedStamina|5");

    // Counter 5 is UsedStamina, 12 for all events. The start values differ, 7 for the seven
    // missions and 8 for the skin, so the same goal of 5 is met in one and missed in the other.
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
    EXPECT_EQ(davudu->GetMaxMaterialCount(), 4);
    const auto vavi = Player.GetEventVaviInfo();
    // The 5 in slot 14 has bits 0 and 2 set: slot 1 is free and costs the 3 held, slot 2 is taken.
    EXPECT_EQ(vavi->GetMainCurrentProgress(), 2);
    EXPECT_TRUE(vavi->IsSlotGetable(1));
    EXPECT_FALSE(vavi->IsSlotGetable(2));
    const auto zozovu = Player.GetEventZozovuInfo();
    EXPECT_EQ(zozovu->GetCurrentStep(), 3);
    EXPECT_EQ(zozovu->GetZozovuStep3Level(), 0);
    EXPECT_EQ(zozovu->GetZozovuMonsterIndex(), 0);  // also without monsters
    const auto seven = Player.GetEventSevenMissionInfo();
    // The stored 9 is capped to the last day.
    EXPECT_EQ(seven->GetActiveDay(), 6);
    EXPECT_TRUE(seven->IsGetable(0, 0));  // 12 since 7
    const auto board = Player.GetEventGachaBoardInfo();
    // The code 501 carries both the special type and item 1, whose DataIndex is 2.
    EXPECT_EQ(board->GetSpecialType(0), eEventGachaBoardSpecialType::Double);
    EXPECT_EQ(board->GetSlotItemInfo(0)->DataIndex, 2);
    EXPECT_EQ(board->GetSlotItemInfo(1), nullptr);          // no such item
    EXPECT_EQ(board->GetSlotItemInfo(2), nullptr);          // no such slot
    EXPECT_FALSE(Player.GetEventSkinInfo()->IsGetable(0));  // 4 since 8
    EXPECT_EQ(Player.GetEventRoulletInfo(), std::nullopt);  // another event's season

    // With a start value of 1 the skin mission would stand at 11 of 5. It is the missing slots
    // that must keep it from being getable.
    Login(R"({"AchievementAggregateInfos":{"5":12},"Event7":{"Season":4,"Params":[1]},
        "EventSkin":{"Season":9,"Params":[1]}})");
    EXPECT_FALSE(Player.GetEventSevenMissionInfo()->IsGetable(0, 0));  // the server sent half of it
    EXPECT_FALSE(Player.GetEventSkinInfo()->IsGetable(0));
}

// The cases sit on and beside the goals: 10 and 20 already belong to the next step with no
// progress, 119 is one short of the end and 120 completes it. For 34 points the next goal is 40,
// which gives level 1, 4 of 10 points and monster 14 / 5 = 2.
TEST_F(GameEventsTest, ZozovuGoesThroughThreeSteps) {
    Table("EventMain", "Index|EventType\n3|Zozovu");
    Table("EventZozovu",
          "Index|RewardGoals|KillExp|Monsters\n1|[10,20,30,40,50,60,70,80,90,100,110,120]|5|[7,8,9]");
    struct {
        int32_t Points, Step, Level, Monster;
        float Progress;
    } cases[] = {
        {5, 1, 0, 0, 0.5f},  {10, 2, 0, 0, 0},     {20, 3, 0, 0, 0},
        {34, 3, 1, 2, 0.4f}, {119, 3, 9, 1, 0.9f}, {120, 4, 10, 2, 1},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Points);
        // Long enough for slot 16, the last one read here.
        std::vector<int32_t> slots(17);
        slots[14] = it.Points;
        // Written from the last command to the first, so it reads back as 2, 1, 3.
        slots[16] = 0b11'01'10;
        Player.Data.GameEventZozovu.Setup({3, slots});
        const auto event = Player.GetEventZozovuInfo();
        EXPECT_EQ(event->GetCurrentStep(), it.Step);
        EXPECT_EQ(event->GetZozovuStep3Level(), it.Level);
        EXPECT_EQ(event->GetZozovuMonsterIndex(), it.Monster);
        EXPECT_FLOAT_EQ(event->GetCurrentStepProgress(), it.Progress);
        EXPECT_EQ(event->GetStep3Commands(), (std::array{2, 1, 3}));
    }
    Player.Data.GameEventZozovu.Setup({3, {}});  // without slots it doesn't run
    EXPECT_FALSE(Player.GetEventZozovuInfo());
}

// A day is 16 positions long, 15 missions and the reward. 37 is 2 * 16 + 5, so day 2 and mission
// 5; 79 is the reward of the last day, and 80 is the first position after it.
TEST_F(GameEventsTest, NewcomersGoDayByDay) {
    Table("EventOnBoarding", "Index\n1");
    struct {
        int32_t Base, Day, Capped, Mission;
        bool IsLastGetable, IsLastGeted;
    } cases[] = {{37, 2, 2, 5, false, false},
                 {79, 4, 4, 15, true, false},
                 {80, 5, 4, 0, false, true},
                 {95, 5, 4, 15, false, true}};
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Base);
        Player.SetupEventOnBoardingInfo({1, {it.Base, 0}});
        const auto event = Player.GetEventOnBoardingInfo();
        EXPECT_EQ(event->GetActiveDay(), it.Day);
        EXPECT_EQ(event->GetActiveDay(true), it.Capped);
        EXPECT_EQ(event->GetActiveMissionIndex(), it.Mission);
        EXPECT_EQ(event->IsGetableFinal(4), it.IsLastGetable);
        EXPECT_EQ(event->IsGetedFinal(4), it.IsLastGeted);
        // Slot 14 of day 4 is position 78, taken from 79 on. The day can stand in for that only
        // because no case lies between 64 and 78.
        EXPECT_EQ(event->IsGeted(4, 14), it.Day >= 4);
    }
}

// Follows one mission from unfinished to told, then through a restart, the reward of the day and
// the next mission.
TEST_F(GameEventsTest, NewcomersHearOnceThatAMissionIsDone) {
    Table("Text", "Index|en\nUI_Orientation_Complete_Guide|Done!");
    Table("Achievement", "Index|MissionType|GoalValue\n1|UsedStamina|5\n2|UsedStamina|9\n3|None|0");
    // Sixteen entries for one day. The last is the reward, whose goal of 0 is met at once.
    Table("EventOnBoarding", "Index|Achievements\n1|[1,2,2,2,2,2,2,2,2,2,2,2,2,2,2,3]");
    EventOnBoardingObserver observer(Player);
    int alarms = 0;
    Player.WhenAlarm.Subscribe([&](const AlarmInfo& alarm) { alarms += alarm.Text == "Done!"; }, Life);
    // Returns the alarms of these frames alone and sets the count back for the next call.
    const auto play = [&](int frames) {
        while (frames--) Loop.Frame(0.02);
        return std::exchange(alarms, 0);
    };

    Login(R"({"AchievementAggregateInfos":{"5":6},"EventOnBoarding":{"Season":1,"Params":[0,2]}})");
    observer.StartEventOnBoardingObserver(Life);
    // 30 frames outlast the quiet time, so the silence comes from the mission being one short of
    // 5.
    EXPECT_EQ(play(30), 0);  // 4 since 2
    Guard draw = observer.AddEventOnBoardingObserverBlocker();
    Player.Missions->AddAchievementValueByClientSide(eAchievementMissionType::UsedStamina, 1);
    // The mission is done now, but the guard holds the news back without losing it.
    EXPECT_EQ(play(3), 0);
    draw.Drop();
    // Three looks, one alarm: the later two find the same row marked.
    EXPECT_EQ(play(3), 1);
    observer.StartEventOnBoardingObserver(Life);  // back in the lobby
    // The new start waits its quiet frames again, and 30 are enough to show that the mark outlived
    // it.
    EXPECT_EQ(play(30), 0);
    // Position 15 is getable, as checked below, yet raises no alarm. Looking at it also clears the
    // mark.
    Player.SetupEventOnBoardingInfo({1, {15, 0}});  // the reward of the day
    EXPECT_EQ(play(3), 0);
    EXPECT_TRUE(Player.GetEventOnBoardingInfo()->IsGetable(0, 15));
    // The second mission counts from 0 and stands at 7 of 9, so there is nothing to tell.
    Player.SetupEventOnBoardingInfo({1, {1, 0}});
    EXPECT_EQ(play(3), 0);
    const auto event = Player.GetEventOnBoardingInfo();
    EXPECT_TRUE(event->IsGeted(0, 0));
    EXPECT_FALSE(event->IsGeted(0, 1));
}
