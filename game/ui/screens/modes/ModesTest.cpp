/*
 * Tests the lobbies of the modes, from plain day counts and rounding to whole screens in front of
 * a pretended server. The Modes fixture logs in with the account in Tripper. A test then changes
 * the player's data, opens a screen with Seen, taps on it, and looks at its state, at what was
 * sent and at which screens are open. An answer must be set before the tap that asks for it,
 * unless the server holds answers back. Several tests refuse a request on purpose, and count what
 * was sent all the same.
 */
#include <set>

#include "engine/base/Text.h"
#include "engine/ui/UIText.h"
#include "game/battle/flow/Battles.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/Stamina.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/modes/Contests.h"
#include "game/ui/screens/modes/abilitytest/UIAbilityTestModel.h"
#include "game/ui/screens/modes/farming/UIFarmingStageModel.h"
#include "game/ui/screens/modes/farming/UIFarmingStageSkipModel.h"
#include "game/ui/screens/modes/olympiad/UIOlympiadModel.h"
#include "game/ui/screens/modes/story/UIChangeCharacterStoryModel.h"
#include "game/ui/screens/modes/story/UICharacterStoryMainModel.h"
#include "game/ui/screens/modes/wardrobe/UICoordiHouseModel.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

// On 10 June 2026, with eleven lessons cleared, three slips and stamina for two trips.
constexpr auto Tripper = R"({"PID":5,"ServerTime":1781060400000,"Stamina":25,
    "StaminaRecoveryStartTime":1781060400000,"ItemInfos":{"505":{"Count":3}},
    "CharacterInfos":{"10001":{"DataIndex":10001},"10501":{"DataIndex":10501},"14501":{"DataIndex":14501}},
    "DeckInfos":{"0":[10001,10501,14501]},"StageInfos":{"11":{"ClearCount":1}}})";
// Olympiad and wardrobe both claim through this path, with a list of groups.
constexpr auto ClaimGoals = "Achievement/GetAll";

struct Modes : ScreenTest {
    Modes() {
        // The login puts the account in place before a test opens its first screen.
        Game->Reply(ePacketType::Login, Tripper);
        for (const RollingOfferData& offer : Service<RollingOfferTable>())  // the wardrobe would ask for them
            Player.Data.RollingOfferInfos[offer.Index].Data = &offer;
    }

    // Bound before the constructor's body runs, which uses it already.
    PlayerDataManager& Player = Game->Player();

    void Press(const CallUIEvent& it, std::string_view button) { Game->Press(*it.View, button); }
    // Goes for the requests to this path that are answered from now on. The refusal brings up a
    // message, which the tests close with Dismiss.
    void Refuse(const char* path) { Game->Server.Answer(path, "Error", R"({"result":17})"); }
    // The one request that was sent there holds this.
    void ExpectSentOnce(const char* path, std::string_view part) {
        // The count is checked first, as bodies[0] exists only if something was sent. A failed
        // ASSERT leaves this helper, not the test that called it.
        const auto bodies = Game->Server.Bodies(path);
        ASSERT_EQ(bodies.size(), 1u);
        EXPECT_NE(bodies[0].find(part), std::string::npos) << bodies[0];
    }
    // A reference, so that a test can set the progress by assignment. The hero must be in the
    // account.
    int32_t& Progress(int32_t hero) { return Player.Heroes->GetCharacterInfoByGroup(hero)->Story; }
};

}  // namespace

TEST(Contests, CountBegunDaysAndCloseTenMinutesEarly) {
    const DateTime end = DateTime::Of(2026, 6, 13);
    EXPECT_EQ(DaysLeft("20260613", end - 53 * OneHour), 3);
    EXPECT_EQ(DaysLeft("20260613", end - 23 * OneHour), 1);
    // The limit of ten minutes is tried one minute to either side. A day after the end it is still
    // too late, not open again.
    EXPECT_FALSE(IsTooLateToStart("20260613", end - 11 * OneMinute));
    EXPECT_TRUE(IsTooLateToStart("20260613", end - 9 * OneMinute));
    EXPECT_TRUE(IsTooLateToStart("20260613", end + OneDay));
}

TEST(GradeOf, RoundsItsMarksUpAndKnowsOnlyTheSeasonsGrades) {
    AbilityTestData season;
    // Rookie has the maximum 10 and Beginner 4. The expected marks fit a quarter and three
    // quarters of it, rounded up: 2.5 to 3 and 7.5 to 8, then exactly 1 and 3. Veteran lies beyond
    // this list and gets no marks.
    season.GradeMaxScoreList = {0, 10, 4};
    const auto marks = [&season](eAbilityTestGrade grade) {
        const auto found = GradeOf({.CurrentGrade = grade, .Data = &season});
        // A pair of -1 stands for no grade, so one comparison covers both cases.
        return found ? std::pair(found->GradeKeepScore, found->GradeUpScore) : std::pair(-1, -1);
    };
    EXPECT_EQ(marks(eAbilityTestGrade::Rookie), std::pair(3, 8));
    EXPECT_EQ(marks(eAbilityTestGrade::Beginner), std::pair(1, 3));
    EXPECT_EQ(marks(eAbilityTestGrade::Veteran), std::pair(-1, -1));
    EXPECT_FALSE(GradeOf({}));
}

TEST(StoryPercent, RoundsHalvesToEven) {
    // 1 of 8 is 12.5 and becomes 12, while 3 of 8 is 37.5 and becomes 38, each the even neighbour.
    // A last node of 0 gives 0 percent instead of a division by zero.
    const std::tuple<int, int, int> cases[] = {{1, 8, 12}, {3, 8, 38}, {5, 5, 100}, {0, 5, 0}, {2, 0, 0}};
    for (const auto& [progress, last, percent] : cases) EXPECT_EQ(StoryPercent(progress, last), percent);
}

TEST_F(Modes, ATripKeepsItsLevelAsFarAsItIsOpen) {
    auto& settings = Service<LocalSettingsController>();
    // Saved before the screen opens, with a level that isn't open yet. Opening lowers both the
    // level shown and the stored one to 2.
    settings.Save(eLocalSettingType::Farming2Level, 3);
    const auto it = Seen<UIFarmingStageModel>();
    EXPECT_EQ(settings.GetValue(eLocalSettingType::Farming2Level, 0), 2);
    EXPECT_EQ(it->CellInfos[1].Data->Level, 2);

    // A closed level answers with a message and changes nothing; an open one is taken over and
    // saved.
    Press(*it, "ButtonLevel3");
    Dismiss();
    EXPECT_EQ(it->CellInfos[0].Data->Level, 1);
    Press(*it, "ButtonLevel2");
    EXPECT_EQ(it->CellInfos[0].Data->Level, 2);
    EXPECT_EQ(settings.GetValue(eLocalSettingType::Farming1Level, 0), 2);
}

TEST_F(Modes, ASweepIsSentOnceAndOnlyWhenItIsPaidFor) {
    constexpr auto path = "Stage/StageFarmingSkip";
    const auto it = Seen<UIFarmingStageSkipModel>(Service<StageFarmingTable>().Find(1));
    // With 25 stamina one or two sweeps can be paid for. Three can't, although there are slips
    // enough, and none at all is nothing to send.
    for (const auto& [count, isPaid] : {std::pair(0, false), {3, false}, {1, true}, {2, true}}) {
        it->SliderInfo.Set(count);
        EXPECT_EQ(it->MainCellInfo->IsEnableSkip(), isPaid) << count;
    }
    // The last point for a third comes back while he looks at it.
    it->SliderInfo.Set(3);
    // The recovery began a whole interval less one second ago, so the 30th point is due in one
    // second and the three seconds run next go past it. The button must notice this without a move
    // of the slider.
    Player.SetupStamina(29,
                        Player.GetCurrentServerUTCTimeMilliseconds() - STAMINA_RECOVERY_MILLISECONDS + OneSecond);
    Game->Run(3);
    EXPECT_TRUE(it->SliderInfo.Current == 3 && it->MainCellInfo->IsEnableSkip());
    it->SliderInfo.Set(2);
    // Answers are held back so that the second press falls while the first request is still on its
    // way. The refusal is set before the hold ends, and so it is what arrives.
    Game->Server.Holds = true;
    Press(*it, "ButtonConfirm");
    Press(*it, "ButtonConfirm");
    Refuse(path);
    Game->Server.Holds = false;
    Dismiss();
    ExpectSentOnce(path, R"("ClearWaveCount":3,"Skip":2)");
    // After a refusal the screen stays open and keeps the chosen count for another try.
    EXPECT_TRUE(!it->Closed() && it->SliderInfo.Current == 2);
}

TEST_F(Modes, TheOlympiadShowsThePhaseOfItsBattleAndClaimsEachGroupOnce) {
    // Four cleared phases must bring up phase 4 with its skills and effects. The goal of group
    // 6001 counts as claimed from the start, so it must be missing from the request.
    Player.Data.Achievement.Add(eAchievementMissionType::OlympiadDailyClear, 1);
    Player.Data.Achievement.Add(eAchievementMissionType::OlympiadScore, 9000);
    Player.Data.Achievement.Add(eAchievementMissionType::OlympiadPhaseClear, 4);
    Player.Missions->SetupCompleteAchievement(*Service<AchievementTable>().FirstOfGroup(6001));
    const auto it = Seen<UIOlympiadModel>();
    EXPECT_EQ(it->OlympiadBossCellInfo->Phase, 4);
    EXPECT_EQ(it->StageSkillCellInfos.size(), it->Season.Value()->Phase4StageSkillGroups.size());
    EXPECT_TRUE(it->View->Part("Phase4Fxs")->ActiveInTree() && it->IsDailyClearCompleted);

    Refuse(ClaimGoals);
    // One tap on the third row claims whatever waits, and each group is named once in the request.
    it->WeeklyMissionCellInfos.Tap(it->WeeklyMissionCellInfos[2]);
    Dismiss();
    ExpectSentOnce(ClaimGoals, "[6002,6003]");
}

TEST_F(Modes, AtMidnightTheOlympiadsDayBeginsAnewWhileOpen) {
    Player.Data.Achievement.Add(eAchievementMissionType::OlympiadDailyClear, 1);
    const auto it = Seen<UIOlympiadModel>();
    const auto tries = [&it] { return it->View->Part("TextTryCount")->Get<UIText>()->Shown(); };
    // With the win known no try is left, and the day's goal can be claimed.
    EXPECT_TRUE(tries().ends_with("0</color>/1") && it->DailyMissionCellInfos[0].Claim == eClaim::Getable);
    // This account holds no win, as after midnight. Its time is the same as before, so the open
    // screen has to follow the account and not just the clock.
    Game->Reply(ePacketType::AccountGet, Tripper);
    EXPECT_EQ(tries(), "1/1");
    EXPECT_EQ(it->DailyMissionCellInfos[0].Claim, eClaim::Open);
    Press(*it, "ButtonBattleStart");
    EXPECT_TRUE(Ui.IsOpen("UIDeckSelect"));
}

// As when the answer to that battle got lost, and the account comes while a squad is chosen.
TEST_F(Modes, TheOlympiadIsNotPlayedAgainOnceAWinIsKnown) {
    const auto it = Seen<UIOlympiadModel>();
    Press(*it, "ButtonBattleStart");
    auto* squad = Ui.Find<UIDeckSelectModel>();
    ASSERT_TRUE(squad);
    Game->Seen(*squad);
    // The win arrives after the lobby has let the player through, so the start button of the squad
    // screen has to check again. A check in the lobby alone would allow a second battle on the
    // same day.
    Player.Data.Achievement.Add(eAchievementMissionType::OlympiadDailyClear, 1);
    Press(*squad, "ButtonBattleStart");
    EXPECT_EQ(Answer(), TextTable::Get("UI_Olympiad_TryCount_None_Guide"));
    EXPECT_FALSE(Service<Battles>().IsChanging());
}

TEST_F(Modes, ASeasonThatEndsWhileOpenGivesWayToTheRunningOne) {
    const auto comeOn = [this](std::string_view time, int32_t test) {
        // Both times in the account are the same number, so they move together. The season is put
        // right behind the opening brace, hence the comma at its end; the doubled braces come out
        // of Format as single ones.
        std::string account = ReplaceText(Tripper, "1781060400000", time);
        account.insert(1, Format(R"("AbilityTestInfo":{{"Season":{0},"CurrentGrade":1}},)", test));
        Game->Reply(ePacketType::AccountGet, account);
        Game->Run();
    };
    comeOn("1781060400000", 1);
    const auto olympiad = Seen<UIOlympiadModel>();
    const auto test = Seen<UIAbilityTestModel>();
    const auto seen = [&] {
        const auto left = [](const auto& it) {
            return it->View->Part("TextRemainTime")->template Get<UIText>()->Shown();
        };
        return Format("{0}: {1}, {2}: {3}", olympiad->Season.Value()->Index, left(olympiad),
                      test->Season.Value()->Index, left(test));
    };
    // From noon on 10 June on the game's clock to the start of 13 June are 60 hours: two full days
    // and the begun one make 3.
    EXPECT_EQ(seen(), "2: Days left: 3, 1: Days left: 3");
    comeOn("1781406000000", 2);  // four days later
    // The account names no season for the olympiad, so that one follows from the time, while the
    // test's season comes with the account. 29 stands for 28 full days and the begun one.
    EXPECT_EQ(seen(), "3: Days left: 29, 2: Days left: 29");
}

// Its battle would end after the season, and count for nothing.
TEST_F(Modes, WhoChoosesASquadUntilTheSeasonEndsHearsWhatTheStartButtonSays) {
    const std::string over = TextTable::Get("UI_Olympiad_Start_Fail_Content");
    // The times given are on the game's clock, nine hours ahead of UTC, while the account holds
    // UTC milliseconds. Hence nine hours are taken off.
    const auto comeOn = [this](DateTime time) {
        std::string account =
            ReplaceText(Tripper, "1781060400000", std::to_string((time - 9 * OneHour).Milliseconds));
        account.insert(1, R"("AbilityTestInfo":{"Season":1,"CurrentGrade":1},)");
        Game->Reply(ePacketType::AccountGet, account);
        Game->Run();
    };
    const DateTime end = DateTime::Of(2026, 6, 13);
    const auto start = [](const CallUIEvent& it) { it.View->OnClickEvent("Button_StartBattle"); };
    // The lobby is opened by a function, so that it opens after the clock is set. An hour before
    // the end a battle may begin; a minute before it the ten-minute limit applies, and both the
    // squad's button and the lobby's must refuse with the same text.
    const auto expect = [&](auto open) {
        comeOn(end - OneHour);
        const auto it = open();
        start(*it);
        auto* squad = Ui.Find<UIDeckSelectModel>();
        ASSERT_TRUE(squad);
        Game->Seen(*squad);
        comeOn(end - OneMinute);
        squad->View->OnClickEvent("Button_BattleStart");
        EXPECT_EQ(Answer(), over);
        squad->Close();
        start(*it);
        EXPECT_EQ(Answer(), over);
        EXPECT_FALSE(Ui.IsOpen("UIDeckSelect"));
        // Closed so that the next lobby starts from the same place; comeOn then sets the clock
        // back to an hour before the end.
        it->Close();
    };
    expect([this] { return Seen<UIOlympiadModel>(); });
    expect([this] { return Seen<UIAbilityTestModel>(); });
}

TEST_F(Modes, OnlyTheRoomInTheMiddleIsEnteredOrClaimed) {
    Player.Data.AbilityTestInfo.Data = Service<AbilityTestTable>().Find(1);
    // The score gives the second room a reward that waits. If nothing is claimed, that is due to
    // the room's place and not to a missing reward.
    Player.Progress->SetupAbilityTestStageInfos({{2, {.BestScore = 5000}}});
    auto it = Seen<UIAbilityTestModel>();
    it->StageCellInfos.WhenPressed(it->StageCellInfos[1], "Reward");
    it->StageCellInfos.Tap(it->StageCellInfos[1]);
    // Gives a request or a screen time to appear before both are ruled out.
    Game->Run(0.5);
    EXPECT_TRUE(Game->Server.Asked().empty() && !Ui.IsOpen("UIDeckSelect"));
    EXPECT_EQ(it->StageCellInfos[1].Claim, eClaim::Getable);

    // The first tap on the room merely chose it. When the lobby opens again the room is in the
    // middle, and the same tap enters.
    it->Close();
    it = Seen<UIAbilityTestModel>();
    it->StageCellInfos.Tap(it->StageCellInfos[1]);
    EXPECT_TRUE(Ui.IsOpen("UIDeckSelect"));
}

TEST_F(Modes, TheWardrobeClaimsItsSecondTrackOnlyWithTheStudentCard) {
    Player.Data.Achievement.Add(eAchievementMissionType::ClearCostumeStage, 4);
    const auto it = Seen<UICoordiHouseModel>();
    // Without the card a tap here opens a tooltip. The claim made later names 7001 alone, so
    // nothing of the second track slips into it.
    it->Reward2s.Tap(it->Reward2s[0]);
    Dismiss("UITooltip");
    Refuse(ClaimGoals);
    it->Reward1s.Tap(it->Reward1s[1]);
    Dismiss();
    ExpectSentOnce(ClaimGoals, "[7001]");
}

TEST_F(Modes, AFullWardrobeLetsNobodyIn) {
    const auto it = Seen<UICoordiHouseModel>();
    // Filled after the lobby has opened, so the limit must be checked at the press. Taking one
    // costume out makes room again, and the same button leads on.
    for (int32_t id = 1; id <= PlayerItems::MAX_COSTUME_COUNT; id++)
        Player.Data.CostumeInfos[id] = std::make_shared<CostumeInfo>();
    Press(*it, "ButtonGoto");
    Dismiss();
    EXPECT_FALSE(Ui.IsOpen("UIDeckSelect"));
    Player.Data.CostumeInfos.erase(1);
    Press(*it, "ButtonGoto");
    EXPECT_TRUE(Ui.IsOpen("UIDeckSelect"));
}

TEST_F(Modes, TheMapComesBackToItsNodeUntilANewOneOpens) {
    // All screens are closed first, so that the node comes from what is remembered and not from a
    // map that is still open.
    const auto shownAgain = [this] {
        Ui.CloseAll();
        return Seen<UICharacterStoryMainModel>()->SelectNodeInfo->Node.Data->NodeIndex;
    };
    // With two nodes done the third is next. The tap on nodes[0] is remembered as node 1, while
    // nodes[3] is still closed, answers with a message and leaves that choice alone.
    Progress(10001) = 2;
    EXPECT_EQ(shownAgain(), 3);
    auto& nodes = Ui.Find<UICharacterStoryMainModel>()->NodeCellInfos;
    nodes.Tap(nodes[0]);
    nodes.Tap(nodes[3]);
    Dismiss();
    EXPECT_EQ(shownAgain(), 1);
    // A newly opened node outweighs the remembered one. The other hero's map also opens at its own
    // next node, 3 + 1 = 4, and not at node 1.
    Progress(10001) = 3;
    EXPECT_EQ(shownAgain(), 4);
    Progress(10501) = 3;
    Player.Heroes->SetCurrentCharacterStoryGroup(10501);
    EXPECT_EQ(shownAgain(), 4);
}

TEST_F(Modes, ANodeWhoseConditionIsUnmetDoesNotStart) {
    Progress(10001) = 1;
    const auto it = Seen<UICharacterStoryMainModel>();
    // On is called directly, past the button of the view, to test the model's own check. It
    // refuses without a message.
    Game->Wait(
        Service<UICharacterStoryMainModel>().On(*it, UICharacterStoryMainModel::eEventType::Button_StartBattle));
    EXPECT_FALSE(Service<Battles>().IsChanging() || Ui.IsOpen("UIMessageBox"));
}

TEST_F(Modes, AWeakHeroIsWarnedAndMayStay) {
    Progress(10001) = 1;
    // Enough experience to meet the node's condition, yet the hero stays below the advised power.
    // The ASSERT below makes sure of both, as otherwise no warning would be due.
    Player.Heroes->CharacterExpUp(10001, 100000);
    const auto it = Seen<UICharacterStoryMainModel>();
    ASSERT_TRUE(it->SelectNodeInfo->IsLowBattlePoint && !it->SelectNodeInfo->IsLock);
    Press(*it, "ButtonStartBattle");
    Dismiss();
    // Dismissing the warning means to stay. Nothing may block the screen afterwards, or the player
    // would be stuck on the map.
    EXPECT_FALSE(Service<Battles>().IsChanging() || it->BlockReasons.Any());
}

TEST_F(Modes, OnlyTheFirstReadingOfATalkIsReported) {
    constexpr auto path = "Character/StoryFinish";
    Refuse(path);
    const auto it = Seen<UICharacterStoryMainModel>();
    Press(*it, "ButtonStartTalk");
    Dismiss("UITalk2");
    Dismiss();
    // A refused report must not mark the node as done.
    EXPECT_FALSE(it->NodeCellInfos[0].IsGeted);

    it->Close();
    // With progress 1 the first node is an old one. Reading it again must send nothing, so the
    // single request found at the end is the refused one from the first reading.
    Progress(10001) = 1;
    const auto again = Seen<UICharacterStoryMainModel>();
    again->NodeCellInfos.Tap(again->NodeCellInfos[0]);
    Press(*again, "ButtonStartTalk");
    Dismiss("UITalk2");
    // Waits until the end of the talk has run through, by when a second report would have been
    // sent.
    ASSERT_TRUE(Game->WaitUntil([&] { return !again->BlockReasons.Any(); }));
    ExpectSentOnce(path, R"("Group":10001,"Node":1,"Score":0)");
}

TEST_F(Modes, ThePickerOffersOwnedHeroesWithAStoryAndKeepsOnlyWhatIsConfirmed) {
    const auto it = Seen<UIChangeCharacterStoryModel>();
    std::set<std::string> lines;
    // Taps each row in turn and gathers the line it shows. The set keeps equal lines once, so its
    // size matches the rows only if each hero has a line of their own.
    for (auto& row : it->CellInfos) {
        it->CellInfos.Tap(row);
        lines.insert(it->View->Part("TextProgress")->Get<UIText>()->Shown());
    }
    EXPECT_EQ(lines.size(), it->CellInfos.size()) << "also who has no story is told of";
    const std::string crocell =
        Format(TextTable::Get("UI_StoryMode_Change_NoStory"), TextTable::Get("Actor_Crocell"));
    EXPECT_TRUE(lines.contains(crocell)) << "though she isn't a student yet";
    // The account owns three heroes, and two of them have a story.
    EXPECT_EQ(std::ranges::count(it->CellInfos, true, &UIChangeCharacterStoryModel::CellInfo::IsEnable), 2);
    // The taps changed only the screen; the stored hero stays the same until the choice is
    // confirmed.
    EXPECT_EQ(Player.Heroes->GetCurrentCharacterStoryGroup(), 10001);
    Press(*it, "ButtonConfirm");
    EXPECT_EQ(Player.Heroes->GetCurrentCharacterStoryGroup(), 10501);
}

TEST_F(Modes, TheSeasonsStoriesHoldEveryKindOfNodeAndCondition) {
    std::set<eCharacterStoryStageNodeType> kinds;
    std::set<eCharacterStoryUnlockConditionType> conditions;
    for (const CharacterStoryStageData& node : Service<CharacterStoryStageTable>()) {
        kinds.insert(node.NodeType);
        conditions.insert(node.UnlockConditionType);
        const std::string text = UnlockConditionText(node);
        // A text must be there exactly when there is a condition. A bracket left in it would be a
        // placeholder that nobody filled.
        EXPECT_EQ(text.empty(), node.UnlockConditionType == eCharacterStoryUnlockConditionType::None);
        EXPECT_EQ(text.find_first_of("[{"), std::string::npos) << text;
        // A talk needs no stage. For the other kinds NodeValue1 must lead to an existing one that
        // is marked for stories.
        if (node.NodeType == eCharacterStoryStageNodeType::Talk) continue;
        const StageData* stage = Service<StageTable>().Find(node.NodeValue1);
        EXPECT_TRUE(stage && stage->IsCharacterStory && stage->StageType == eStageType::Normal) << node.Index;
    }
    // These counts show that the loop has met each kind of node and condition, so that none goes
    // unchecked because the table lacks it.
    EXPECT_EQ(kinds.size(), 3u);
    EXPECT_EQ(conditions.size(), 6u);
}
