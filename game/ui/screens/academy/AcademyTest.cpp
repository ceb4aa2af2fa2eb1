/*
 * Tests the academy screens and the rules behind them against a scripted server. A test logs in
 * with a piece of account data, opens a screen, sets the server's next answers, taps or presses,
 * and then checks the showing, the requests sent or the screens that are open. Answers have to be
 * set before the tap that needs them. Some tests need no screen: they check the attendance rules
 * alone, or read the data tables to see that rewards fit their cells and that ranks come in time.
 */
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/ProgressRecords.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/academy/AcademyHelper.h"
#include "game/ui/screens/academy/achievements/UIAchievementMainModel.h"
#include "game/ui/screens/academy/attendance/UIAttendance5Model.h"
#include "game/ui/screens/academy/classes/UIClassLevelUpModel.h"
#include "game/ui/screens/academy/classes/UIClassListModel.h"
#include "game/ui/screens/academy/classes/UIClassTeacherModel.h"
#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"
#include "game/ui/screens/academy/curriculum/UICurriculumModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

// The route of the claim, used both to script its answers and to read back the bodies that were
// sent.
constexpr auto ClaimMissions = "Achievement/GetAll";

// . open, ! waiting, x taken
std::string Signs(const std::vector<AttendanceDay>& days) {
    // The number of the claim state picks the sign, so the three signs must stand in the order of
    // eClaim.
    std::string signs;
    for (const AttendanceDay& day : days) signs += ".!x"[int(day.Claim)];
    return signs;
}

// The account argument is a run of JSON members without the outer braces, which are added around
// it. Every login made here owns characters 10001 and 10501; calling it again stands for a new
// login.
struct Academy : ScreenTest {
    void LogIn(const std::string& account) {
        Game->Reply(ePacketType::Login,
                    R"({"PID":5,"ServerTime":1000000,"CharacterInfos":{"10001":{"DataIndex":10001},
            "10501":{"DataIndex":10501}},)" +
                        account + "}");
    }
    // Class 1, whose level the tests set through the "1" in ClassInfos.
    static const ClassData* Moon() { return Service<ClassTable>().Find(1); }
};

}  // namespace

TEST(AttendanceBoards, OneDayWaitsAndTheSecondTrackCatchesUp) {
    // The third number of a record is when the next day may be taken. With two days taken and that
    // time come, day three waits on the main track, and on the second all three wait if none was
    // taken. With the time one later, the second track reaches only to day two. Without the ID it
    // keeps what was taken and offers nothing.
    constexpr int64_t now = 100;
    const std::vector<ItemInfo> five(5);
    const struct {
        Attendance5Info Record;
        bool HasID;
        const char *Main, *Ex;
    } cases[] = {
        {{{0, 0, 0}, 0}, true, ".....", "....."},  // no teacher yet
        {{{11, 2, now}, 0}, true, "xx!..", "!!!.."},  {{{11, 2, now + 1}, 1}, true, "xx...", "x!..."},
        {{{11, 2, now}, 1}, false, "xx!..", "x...."}, {{{11, 5, 0}, 5}, true, "xxxxx", "xxxxx"},
    };
    for (const auto& it : cases) {
        EXPECT_EQ(Signs(DaysOf(five, it.Record, now)), it.Main);
        EXPECT_EQ(Signs(ExDaysOf(five, it.Record, now, it.HasID)), it.Ex);
    }
}

TEST(AttendanceBoards, AWeekEndsOnMonday) {
    const DateTime monday = DateTime::Of(2026, 6, 14, 15);  // of the game's clock
    // The moment of the reset already belongs to the new week: one step before it the answer is
    // monday itself, exactly at it the Monday after.
    const auto endOfWeek = [](DateTime now) { return NextReset(now, eShopResetTiming::Weekly); };
    EXPECT_EQ(endOfWeek(monday - 1), monday);
    EXPECT_EQ(endOfWeek(monday - 3 * OneDay), monday);
    EXPECT_EQ(endOfWeek(monday), monday + 7 * OneDay);
}

TEST_F(Academy, OneTapClaimsAllMissionsOfTheListAndARefusalChangesNothing) {
    LogIn(R"("AchievementDailyInfos":{"5":30,"6":2,"25":1},"AchievementInfos":{"1001":1})");
    const auto it = Seen<UIAchievementMainModel>();
    auto& missions = it->AchievementCellInfos;
    Game->Server.Answer(ClaimMissions, "Error", R"({"Error":17})");
    // Nothing waits in the first row, so its tap starts no claim and the screen stays free.
    missions.Tap(missions[0]);
    EXPECT_FALSE(it->BlockReasons.Any());
    // The refused claim must leave the row claimable and the screen free, or the second try below
    // could not start.
    missions.Tap(missions[1]);
    Answer();
    WaitUntilFree(*it);
    EXPECT_EQ(missions[1].Claim(), eClaim::Getable);

    Game->Server.Answer(
        ClaimMissions, "AchievementGetAll",
        R"({"PID":6,"AchievementInfos":{"1002":1,"1003":1},"RewardInfos":[{"DataIndex":23,"Count":40}]})");
    // The first tap claims for the whole list, and the second falls into the running claim and is
    // dropped. Together with the refused one that makes two requests, not three.
    missions.Tap(missions[2]);
    missions.Tap(missions[1]);
    WaitUntilFree(*it);
    const auto sent = Game->Server.Bodies(ClaimMissions);
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_TRUE(sent.back().contains("[1002,1003]")) << sent.back();
    EXPECT_EQ(missions[1].Claim(), eClaim::Geted);
    // Only chests and lasting missions open the reward panel; a mission's points are seen on the
    // track.
    EXPECT_FALSE(Ui.IsOpen("UICommonReward"));
}

TEST_F(Academy, TheLastChestIsNotedAndAnEarlyOneOnlyShown) {
    LogIn(R"("ItemInfos":{"23":{"Count":100}})");
    const auto it = Seen<UIAchievementMainModel>();
    // Step 5 of group 1011 leaves every chest of the day taken, which is the condition for noting
    // the time.
    Game->Server.Answer(ClaimMissions, "AchievementGetAll", R"({"PID":6,"AchievementInfos":{"1011":5}})");
    it->RewardCellInfos.Tap(it->RewardCellInfos[0]);
    WaitUntilFree(*it);
    EXPECT_NE(Service<LocalSettingsController>().GetValue(
                  eLocalSettingType::Client_OnTimeClearLastAchievementDaily, std::string()),
              "");

    // A preview lasts one second. The second tap comes after 0.7, so the timer of the first would
    // end it 0.3 later; that node 1 is still shown after another 0.7 proves that the old timer is
    // gone. With the 0.4 below, its own second is over.
    for (const size_t node : {0, 1}) {
        it->RewardCellInfos.Tap(it->RewardCellInfos[node]);
        Game->Run(0.7);
        EXPECT_EQ(it->PopupItemInfo.Value(), node);
    }
    Game->Run(0.4);
    EXPECT_FALSE(it->PopupItemInfo.Value());
}

TEST_F(Academy, HomeworkBringsNothingUnseen) {
    // A mission shows its points alone, and a chest two rewards.
    using enum eAchievementMissionType;
    // Goes through the real table, so a new row with more rewards than its cell can show fails
    // here, with its index in the message.
    for (const AchievementData& row : Service<AchievementTable>()) {
        if (row.AchievementType != eAchievementType::Normal || row.IsAccumulate) continue;
        const bool isChest = row.MissionType == AchievementDailyPoint || row.MissionType == AchievementWeeklyPoint;
        EXPECT_LE(row.RewardInfos.size(), isChest ? 2u : 1u) << row.Index;
    }
}

TEST_F(Academy, LastingMissionsThatWaitComeFirstAndTakenOnesLast) {
    LogIn(R"("AchievementAggregateInfos":{"6":5},"AchievementInfos":{"3000":1},"ItemInfos":{"21":{"Count":100}})");
    const auto it = Seen<UIAchievementMainModel>();
    Service<UIAchievementMainModel>().On(*it, UIAchievementMainModel::eEventType::Tab_Accumulate);
    auto& rows = it->AccCellInfos;
    // Rows that wait come first and taken ones last, and within a group the order of the table is
    // kept. So 3051 leads although its index is higher, and 3001, already taken, sinks below 3002.
    EXPECT_EQ(rows[0].Index, 3051);
    EXPECT_EQ(rows[0].ProgressText(), "");
    EXPECT_EQ(rows[1].Index, 3002);
    EXPECT_EQ(rows[rows.size() - 1].Index, 3001);
    EXPECT_TRUE(it->AccButtonEnable);

    Game->Run(0.5);
    ScrollList& list = *it->View->Part("ScrollView")->Get<ScrollList>();
    list.JumpTo(2);
    // The same account again with one more of item 21, enough to refresh the list while it is
    // scrolled to row 2.
    LogIn(R"("AchievementAggregateInfos":{"6":5},"AchievementInfos":{"3000":1},"ItemInfos":{"21":{"Count":101}})");
    Game->Run();
    EXPECT_EQ(list.Position(), 2);  // whatever changes the account, the player reads on
}

TEST_F(Academy, ANewWeekOpensTheChoiceOfTheTeacherAgain) {
    LogIn(R"("Attendance5":{"DataIndex":12,"Geted":5})");
    const auto it = Seen<UIAttendance5Model>();
    EXPECT_EQ(it->SelectInfo->Data->Index, 12);
    // An empty record takes the choice back. The board that was looked at stays selected, but its
    // five taken days are all open again.
    Game->Reply(ePacketType::Attendance5Select, R"({"PID":6,"Attendance5":{}})");
    EXPECT_FALSE(it->SelectInfo->Data);
    EXPECT_EQ(it->TopCellInfos.Selected()->Data->Index, 12);  // and still looked at
    EXPECT_EQ(Signs({it->MainCellInfos.begin(), it->MainCellInfos.end()}), ".....");
}

TEST_F(Academy, ARankIsCelebratedOnceForEachAccount) {
    // Starts the check and looks whether the panel has opened. It cannot be awaited, because it
    // ends only when the panel has closed, which CloseAll brings about.
    const auto isCelebrated = [this](int32_t before) {
        // Captures nothing on purpose of lifetime: parameters are kept in the coroutine's frame,
        // while captures would die with the lambda object when the outer call returns.
        const auto check = [](int32_t rank, Scope& scope) -> Task<> {
            co_await Service<AcademyHelper>().CheckRankUpProcess(Service<AcademyExpTable>().Find(rank), scope);
        };
        Game->Life.Start(check(before, Game->Life));
        const bool isOpen = Ui.IsOpen("UIAcademyRankLevelUpResult");
        Ui.CloseAll();
        return isOpen;
    };
    // An amount of 1200 gives a rank above 3 but not above 5, so there is nothing new after 5 and
    // a panel after 3. The repeated call is stopped by the mark of the shown rank. The next login
    // clears that mark; without this the rank for 100, which is no higher, would get no panel.
    LogIn(R"("ItemInfos":{"21":{"Count":1200}})");
    EXPECT_FALSE(isCelebrated(5));
    EXPECT_TRUE(isCelebrated(3));
    EXPECT_FALSE(isCelebrated(3));
    LogIn(R"("ItemInfos":{"21":{"Count":100}})");
    EXPECT_TRUE(isCelebrated(0));
}

TEST_F(Academy, LessonsAlonePayForTheRanksOfTheEvening) {
    const auto pointsOf = [](const auto& rewards) {
        int32_t points = 0;
        for (const ItemInfo& reward : rewards)
            if (reward.DataIndex == ItemTable::ACADEMYPOINT_INDEX) points += reward.Count;
        return points;
    };
    // Adds up the points a player has after a lesson: the fixed rewards of all stages from 1 up to
    // it, and the lasting missions for those stages and for ranks up to rankBefore. The rank
    // before is passed in because the missions for a rank cannot help to reach it: rankAfter(10,
    // 2) counts rank missions up to 2 and must come out at 3.
    const auto rankAfter = [&](int32_t lesson, int32_t rankBefore) {
        int32_t points = 0;
        for (int32_t index = 1; index <= lesson; index++)
            for (const StageFixRewardInfo& step : Service<StageTable>().Find(index)->StageFixRewards)
                points += pointsOf(step.Rewards);
        for (const AchievementData& row : Service<AchievementTable>()) {
            const bool isOfLesson =
                row.MissionType == eAchievementMissionType::IsClearSpecificStoryStage && row.TypeValue <= lesson;
            const bool isOfRank =
                row.MissionType == eAchievementMissionType::AcademyLevel && row.GoalValue <= rankBefore;
            // Daily and weekly missions are left out, so the ranks do not depend on them.
            if (row.IsAccumulate && (isOfLesson || isOfRank)) points += pointsOf(row.RewardInfos);
        }
        return Service<AcademyExpTable>().GetLevel(points);
    };
    EXPECT_EQ(rankAfter(5, 1), 2);
    EXPECT_EQ(rankAfter(10, 2), 3);
    EXPECT_EQ(rankAfter(15, 3), 4);
}

TEST_F(Academy, TheRingTurnsWithItsTabAndIsFreeAgainAfterARefusal) {
    LogIn(R"("ItemInfos":{"28":{"Count":1}})");
    const auto frame = Seen<UICurriculumMainModel>(UICurriculumMainModel::eEventType::Tab_Support);
    auto& ring = *Ui.Find<UICurriculumModel>();
    Game->Seen(ring);
    WaitUntilFree(*frame);
    std::vector<int32_t> numbers;
    for (const auto& course : ring.CellInfos) numbers.push_back(course.Number);
    // The ring starts with course 1 and then runs backwards, so cell 4 is course 2.
    EXPECT_EQ(numbers, (std::vector{1, 5, 4, 3, 2}));
    EXPECT_TRUE(frame->Tabs.Buttons[1].IsRedDot && !frame->Tabs.Buttons[0].IsRedDot);

    Game->Server.Answer("Curriculum/Open", "Error", R"({"Error":17})");
    ring.View->OnClickEvent("Study");
    // While the request is under way the whole lobby navigation is blocked, not just the ring. A
    // refusal has to lift that block again.
    EXPECT_TRUE(Service<LobbyNavigation>().BlockReasons.Any());
    Answer();
    WaitUntilFree(ring);
    EXPECT_FALSE(Service<LobbyNavigation>().BlockReasons.Any());

    // Course 2, which cannot be studied while course 1 is still open.
    ring.CellInfos.Tap(ring.CellInfos[4]);
    EXPECT_FALSE(ring.BottomInfo->IsButtonEnable);  // the first course comes first
    frame->Tabs.Change(0);
    EXPECT_EQ(ring.CellInfos.Selected()->Data->Index, 73001);
}

TEST_F(Academy, LateSupportSkillsOpenWithTheClass) {
    // One sign for each skill, L for a locked one. Level 4 leaves the last two locked, level 5
    // only the last, and level 10 none.
    for (const auto& [level, locks] : {std::pair(4, ".....LL"), {5, "......L"}, {10, "......."}}) {
        LogIn(R"("ClassInfos":{"1":{"Level":)" + std::to_string(level) + "}}");
        const auto it = Ui.Open<UIClassTeacherModel>(Moon());
        Game->Seen(*it);
        auto& last = it->SkillCellInfos[6];
        // The shown level is held between 1 and 3, also for a locked skill. Left at 1 changes
        // nothing, so one Right gives 2, the next 3, and the one after that stays at 3.
        it->SkillCellInfos.WhenPressed(last, "Left");
        it->SkillCellInfos.WhenPressed(last, "Right");
        EXPECT_EQ(last.Skill.Data->Level, 2);
        it->SkillCellInfos.WhenPressed(last, "Right");
        EXPECT_FALSE(last.IsVisibleButtonRight) << "no battle raises it further";
        it->SkillCellInfos.WhenPressed(last, "Right");
        EXPECT_EQ(last.Skill.Data->Level, 3);
        std::string signs;
        for (const auto& skill : it->SkillCellInfos) signs += skill.IsLock ? 'L' : '.';
        EXPECT_EQ(signs, locks);
        it->Close();
    }
}

TEST_F(Academy, OnlyTheNextClassLevelCanBeBought) {
    LogIn(R"("ClassInfos":{"1":{"Level":3}},"ItemInfos":{"2":{"Count":9000},"105":{"Count":900}})");
    const auto it = Seen<UIClassLevelUpModel>(Moon());
    // The class is at 3, so the next level is selected from the start, and its price is the factor
    // times that level.
    EXPECT_EQ(it->SelectedLevel.Value(), 4);
    EXPECT_TRUE(it->SelectInfo->IsEnableButtonLevelUp);
    EXPECT_EQ(it->SelectInfo->Gold.ReqCount, 4 * Moon()->LevelUpGoldFactor);
    EXPECT_FALSE(it->SelectInfo->New.Data);

    // Cells count from 0, so cell 4 is level 5. It is not the next after 3 and cannot be bought
    // yet, but it already shows the support skill it will open. Cell 2 is level 3, which has been
    // reached.
    it->CellInfos.Tap(it->CellInfos[4]);
    Game->Run(1);
    EXPECT_FALSE(it->SelectInfo->IsEnableButtonLevelUp);
    EXPECT_EQ(it->SelectInfo->New.Data->Group, Moon()->SupportGroups[5]);
    it->CellInfos.Tap(it->CellInfos[2]);
    EXPECT_TRUE(it->SelectInfo->IsReached);
}

// It was raised and paid for, but the answer never came, and by the second try nobody says more.
TEST_F(Academy, AClassLevelWhoseAnswerGotLostIsShownAsReached) {
    LogIn(R"("ClassInfos":{"1":{"Level":3}},"ItemInfos":{"2":{"Count":9000},"105":{"Count":900}})");
    const auto it = Seen<UIClassLevelUpModel>(Moon());
    // The body cannot be read as JSON, so the request fails for the player although the account
    // read afterwards has level 4 and 7000 gold. The screen has to follow that account: it selects
    // level 5 and asks for five times the factor.
    Game->Server.Answer("Class/LevelUp", "ClassLevelUp", "<html>");
    Game->Server.Answer("Account/Get", "AccountGet", R"({"PID":6,"CharacterInfos":{"10001":{"DataIndex":10001}},
        "ClassInfos":{"1":{"Level":4}},"ItemInfos":{"2":{"Count":7000},"105":{"Count":900}}})");
    it->View->OnClickEvent("Button_ClassLevelUp");
    ASSERT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UIMessageBox"); }));
    Game->Server.Answer("Class/LevelUp", "Error", R"({"result":2000})");
    // One answer for the box of the failed request, which tries again, and one for the refusal of
    // that second try.
    Answer();
    Answer();
    EXPECT_EQ(it->SelectedLevel.Value(), 5);
    EXPECT_EQ(it->SelectInfo->Gold.CurrentCount, 7000);
    EXPECT_EQ(it->SelectInfo->Gold.ReqCount, 5 * Moon()->LevelUpGoldFactor);
}

TEST_F(Academy, AStudentsPageTurnsToClassmatesOnlyWhileItIsOpen) {
    LogIn(R"("ItemInfos":{})");
    // Stands for the list that the menu beneath has set, and which has to come back when the page
    // closes.
    Game->Player().Heroes->SetCharacterCircularList({10501, 10001});
    auto& students = *Seen<UIClassListModel>()->CellInfos[0].CharacterCellInfos;
    students.Tap(students[1]);
    EXPECT_FALSE(Ui.IsOpen("UICharacterInfo"));
    students.Tap(students[0]);
    EXPECT_EQ(Game->Player().Heroes->GetCharacterCircularList(), std::vector{10001});
    Dismiss("UICharacterInfo");
    EXPECT_EQ(Game->Player().Heroes->GetCharacterCircularList(), (std::vector{10501, 10001}));

    students.Tap(students[0]);
    // Someone else sets the list while the page is open. Closing may only put the old list back if
    // the page's own is still in place.
    Game->Player().Heroes->SetCharacterCircularList({10501});
    Dismiss("UICharacterInfo");
    EXPECT_EQ(Game->Player().Heroes->GetCharacterCircularList(), std::vector{10501}) << "the next menu's";
}

TEST_F(Academy, ALinkLeadsThroughTheMenuButNotPastItsLock) {
    LogIn(R"("ItemInfos":{})");
    const auto follow = [this](eContentsType content) {
        const auto open = [](ContentLink link) -> Task<> {
            co_await Service<LobbyNavigation>().OpenAsync("UIRudevavev", link);
        };
        // The menu is looked for after the link has been followed, since the link must open it on
        // the way to its target.
        Game->Wait(open({content}));
        Game->Seen(*Ui.Find("UIRudevavev"));
    };
    follow(eContentsType::CurriculumSupport);
    // The locked content ends in a message, which has to be answered first.
    Answer();
    EXPECT_FALSE(Ui.IsOpen("UICurriculumMain"));
    Ui.CloseAll();

    follow(eContentsType::ClassInfo);
    EXPECT_TRUE(Ui.IsOpen("UIClassList"));
    // The class list was opened from the menu, so closing the menu takes it along.
    Ui.Close("UIRudevavev");
    EXPECT_FALSE(Ui.IsOpen("UIClassList"));
}
