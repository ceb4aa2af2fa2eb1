/*
 * Checks the mission events and the wheel against made-up accounts: what their rows, tabs and
 * texts show, what a tap sends, and where a press leads. The fixture logs in with an account and
 * opens the screen afresh, and its shorter helpers fill in the orientation's step or the wheel's
 * fever. Claims are turned into a row of signs, so a whole list can be compared at once. Server
 * answers are queued before the press that asks for them.
 */
#include "game/net/PacketTypes.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/events/orientation/UIEventOnBoardingView.h"
#include "game/ui/screens/events/roulette/UIEventRoulletView.h"
#include "game/ui/screens/events/seven/UIEventSevenMissionModel.h"
#include "game/ui/screens/events/skin/UIEventSkinModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"

namespace {

// . open, ! waiting, x taken
char SignOfClaim(eClaim claim) { return ".!x"[int(claim)]; }

struct EventMissions : ScreenTest {
    // A showing left by an earlier case is closed first, so a test can call this repeatedly and
    // get an opening that belongs to the new account. The account text goes in as JSON members,
    // without a comma at its end.
    template <class Model>
    auto OpenWith(const std::string& account) {
        Ui.Close(Model::Screen.Id);
        Game->Reply(ePacketType::Login,
                    R"({"PID":5,"ServerTime":1781060400000,"CharacterInfos":{"10001":{"DataIndex":10001}},)" +
                        account + "}");
        return Seen<Model>();
    }
    // What is passed as more follows the closing brace of the orientation's object, so it must
    // begin with a comma.
    auto OpenAtStep(int32_t step, const std::string& more = "") {
        return OpenWith<UIEventOnBoardingModel>(
            Format(R"("EventOnBoarding":{{"Season":1,"Params":[{0},0]}}{1})", step, more));
    }
    auto OpenWheel(int32_t fever) {
        return OpenWith<UIEventRoulletModel>(Format(
            R"("ItemInfos":{{"604":{{"Count":2}}}},"EventRoullet":{{"Season":6001,"Params":[{0}]}})", fever));
    }
    // A failed ASSERT leaves only this helper, not the test that called it, so the lines after the
    // call still run.
    void Await(ScreenId screen) {
        ASSERT_TRUE(Game->WaitUntil([&] { return Ui.IsOpen(screen); }));
    }
};

}  // namespace

TEST_F(EventMissions, TheOrientationShowsTheStepOfTheMoment) {
    // A day takes 16 steps, so 49 = 3 * 16 + 1 is the second mission of day 4. The progress counts
    // the mission in hand: at step 8 eight cells are taken and it reads 9/15. Step 15 has the
    // day's reward waiting in the sixteenth cell. Step 80 lies past the last day and still shows
    // day 5, with everything taken.
    const struct {
        int32_t Step;
        const char *Header, *Explain, *Progress, *Cells;
        bool Goes, Teaches;
    } cases[] = {
        {0, "Day 1 - 1", "Finish a guide (0/1)", "1/15", "................", false, true},
        {8, "Day 1 - 9", "Recruit or resupply (0/10)", "9/15", "xxxxxxxx........", true, false},
        {15, "Day 1 done", "All fifteen missions are done.", "15/15", "xxxxxxxxxxxxxxx!", false, false},
        {49, "Day 4 - 2", "Raise a class", "2/15", "x...............", true, false},
        {80, "Day 5 done", "All fifteen missions are done.", "15/15", "xxxxxxxxxxxxxxxx", false, false},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.Step);
        const auto it = OpenAtStep(expected.Step);
        const auto& view = static_cast<UIEventOnBoardingView&>(*it->View);
        EXPECT_EQ(view.TextChapter->Text, expected.Header);
        EXPECT_EQ(view.TextExplain->Text, expected.Explain);
        EXPECT_EQ(view.TextProgress->Text, expected.Progress);
        EXPECT_EQ(view.CurrentMissionGoto->ActiveSelf(), expected.Goes);
        EXPECT_EQ(view.CurrentMissionTutorial->ActiveSelf(), expected.Teaches);
        std::string cells;
        for (const auto& cell : it->CellInfos) cells += SignOfClaim(cell.Claim);
        EXPECT_EQ(cells, expected.Cells);
    }
}

TEST_F(EventMissions, TheWholePathCanBeReadInEveryLanguage) {
    for (const auto language : {eSystemLanguage::Japanese, eSystemLanguage::Korean,
                                eSystemLanguage::ChineseTraditional, eSystemLanguage::English}) {
        Game->Speak(language);
        // Steps 1, 4, 7 and so on up to 79, so the windows of three cover the path without opening
        // the screen 80 times.
        for (int32_t step = 1; step < 80; step += 3) {  // three steps are seen at a time
            SCOPED_TRACE(step);
            const auto it = OpenAtStep(step);
            Game->Run(0.3);
            Game->ExpectReadable(*it->View);
        }
    }
}

TEST_F(EventMissions, OnlyAStepThatIsDoneIsClaimedAndARefusalLeavesTheScreenAsItWas) {
    constexpr auto path = "Event/OnBoardingGetReward";
    auto it = OpenAtStep(1);
    // The step isn't done in this account, so the tap starts no request.
    it->CellInfos.Tap(it->CellInfos[1]);
    EXPECT_FALSE(it->BlockReasons.Any());

    Game->Server.Answer(path, "EventOnBoardingGetReward", R"({"Error":681})");
    it = OpenAtStep(1, R"(,"StageInfos":{"1":{"ClearCount":1}})");
    // The sixth cell is tapped, yet the request carries index 1: what is claimed is the step in
    // hand, not the cell under the finger.
    it->CellInfos.Tap(it->CellInfos[5]);
    Await("UIMessageBox");
    ASSERT_EQ(Game->Server.Bodies(path).size(), 1u);
    EXPECT_TRUE(Game->Server.Bodies(path)[0].contains(R"("RewardIndex":1)"));
    // The refusal must also release the screen, or it would take no further taps.
    EXPECT_FALSE(it->BlockReasons.Any());
    EXPECT_EQ(it->Main.Value()->BaseIndex, 1);
}

TEST_F(EventMissions, AGoToThatIsLockedLeavesTheOrientationOpen) {
    // 26 = 16 + 10, the eleventh mission of day 2.
    const auto it = OpenAtStep(26);  // the ability test
    Game->Press(*it->View, "CurrentMissionGoto");
    Await("UIMessageBox");
    EXPECT_FALSE(it->Closed());
}

TEST_F(EventMissions, TheSevenTabsTellWhatIsLockedClearOrWaiting) {
    // Sixteen starting counts come first, then the masks of the seven days, then the day reached.
    // A mask of 63 is a cleared day, 31 has its five missions taken but not the final reward, and
    // 3 has two taken.
    const auto tabsOn = [&](int32_t day) {
        const auto it = OpenWith<UIEventSevenMissionModel>(Format(
            R"("Event7":{{"Season":4001,"Params":[1,9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,63,31,3,0,0,0,0,{0}]}})", day));
        std::string tabs;
        // The signs are > for the selected tab, L or o for locked or open, x for clear and ! for a
        // red dot.
        for (const auto& tab : it->DayCellInfos)
            tabs += Format("{0}{1}{2}{3} ", tab.IsSelect ? ">" : "", tab.IsLock ? "L" : "o",
                           tab.IsClear ? "x" : "", tab.IsRedDot ? "!" : "");
        return tabs;
    };
    // Day 2 has its reward waiting and shows the dot though it's still locked.
    EXPECT_EQ(tabsOn(0), ">ox L! L L L L L ");
    // Day 9 is past the end: the seven tabs are open and the last one is selected.
    EXPECT_EQ(tabsOn(9), "ox o! o o o o >o ") << "counters below their start count nothing";

    // The showing of the last call is still open, and with its tabs unlocked the other days can be
    // tapped.
    auto& it = *Ui.Find<UIEventSevenMissionModel>();
    it.DayCellInfos.Tap(it.DayCellInfos[1]);
    EXPECT_EQ(it.MissionFinalCellInfo[0].Claim(), eClaim::Getable);
    it.DayCellInfos.Tap(it.DayCellInfos[2]);
    EXPECT_EQ(it.MissionFinalCellInfo[0].ProgressText(), "2/5");
}

TEST_F(EventMissions, RaisingStudentsLeadsToOneWhoCanStillBeRaised) {
    const auto it = OpenWith<UIEventSevenMissionModel>(R"("Event7":{"Season":4001,"Params":[100]})");
    // The account changes while the screen is open. Hero 10001 now has experience enough to be
    // passed over, so the press must lead to 10501, the next one.
    Game->Reply(ePacketType::CharacterAdd, R"({"PID":6,"CharacterInfos":{
        "10001":{"DataIndex":10001,"Exp":247500},"10501":{"DataIndex":10501},"12501":{"DataIndex":12501}}})");
    // Found by the kind of mission, so the test doesn't depend on the row's place in the list.
    const auto raising = std::ranges::find(
        it->MissionCellInfos, int32_t(eAchievementMissionType::CharacterAllLevel), &MissionRow::Index);
    it->MissionCellInfos.WhenPressed(*raising, "");
    Await("UICharacterLevelUp");
    EXPECT_EQ(Ui.Find<UICharacterInfoModel>()->Hero.Group(), 10501);
}

TEST_F(EventMissions, TheWheelStopsWithTheServersPrizeBelowThePointer) {
    const auto it = OpenWheel(130);
    auto& view = static_cast<UIEventRoulletView&>(*it->View);
    // The account holds 130, and the text stops at the full 100.
    EXPECT_EQ(view.TextFever->Text, "100/100");
    EXPECT_EQ(it->CellInfos[0].Info.Count, 4000);
    // The spins follow one another on the same wheel, so the later ones start from wherever the
    // last one stopped. Going on to cell 0 also covers a target with a lower number than the
    // present cell.
    for (const size_t cell : {3u, 0u, 7u}) {
        Game->Wait(it->WhenRotate(cell));
        const auto prizes = view.RotateRoot->GetAllBelow<UIEventRoulletSlotCell>();
        // The pointer is at the top, so the prize below it is the one whose centre is highest.
        const auto height = [](UIEventRoulletSlotCell* prize) { return prize->Get<UIRect>()->Center().Y; };
        EXPECT_EQ(std::ranges::max(prizes, {}, height)->Index(), cell);
    }
}

TEST_F(EventMissions, APrizeThatIsNotOnTheWheelIsShownAndCounted) {
    Game->Server.Answer("Event/RoulletSpin", "EventRoulletSpin",
                        R"({"PID":6,"Index":1,"EventRoullet":{"Season":6001,"Params":[22]},
        "ItemInfos":{"604":{"Count":1}},"RewardInfos":[{"DataIndex":2,"Count":5}]})");
    const auto it = OpenWheel(0);
    Game->Press(*it->View, "ButtonGo");
    Await("UICommonReward");
    // The 22 is the fever from the server's reply, in place of the 0 that the wheel was opened
    // with, and 100 is the full fever.
    EXPECT_EQ(it->CommonInfo.Value(), (UIEventRoulletModel::CommonCellInfo{1, 22, 100}));
}

TEST_F(EventMissions, SkinMissionsCountFromTheirStart) {
    // The first five numbers are the starting counts and the next five the marks of what is taken,
    // here only the fourth.
    const auto it = OpenWith<UIEventSkinModel>(R"("AchievementAggregateInfos":{"6":20,"5":7,"7":7},
        "EventSkin":{"Season":9001,"Params":[3,9,3,0,0,0,0,0,1,0,0]})");
    std::string cells;
    for (const auto& cell : it->CellInfos) cells += SignOfClaim(cell.Claim);
    EXPECT_EQ(cells, "!..x.");
    // 20 counted less the 3 at the start is 17, shown as no more than the 10 needed.
    EXPECT_EQ(it->CellInfos[0].MissionName, "Clear lessons (10/10)");
    // 7 counted is below the start of 9, which gives 0 and not a negative number.
    EXPECT_EQ(it->CellInfos[1].MissionName, "Use stamina (0/200)");
    // One mission of five is taken, so the final prize can't be claimed yet.
    EXPECT_EQ(it->FinalClaim.Value(), eClaim::Open);
}
