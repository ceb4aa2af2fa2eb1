/*
 * Tests the stage screens and the plain functions beneath them. The first four tests feed values
 * straight into functions and small classes, and the fifth starts a battle for each of several
 * stages. The others use the Stages fixture: it logs in a made-up student, opens a screen, presses
 * its buttons, and compares open screens, saved settings and the requests that reached the
 * scripted server. Order matters within a test: an answer is scripted before the request that
 * needs it, or, while the server holds its answers, before they are released.
 */
#include "game/battle/flow/Battles.h"
#include "game/battle/flow/LevelControl.h"
#include "game/battle/modes/BattleModes.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestBattle.h"
#include "game/testing/TestScreens.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"
#include "game/ui/screens/stages/hub/UILackStaminaModel.h"
#include "game/ui/screens/stages/hub/UIStageMainModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageModel.h"
#include "game/ui/screens/stages/squad/BattleEntry.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"
#include "game/ui/screens/stages/squad/UIFormationModel.h"

namespace {

// Two lessons are cleared; the fourth hero sits on the bench.
constexpr auto Student = R"({"PID":5,"ServerTime":1000000,"Stamina":5,"StaminaRecoveryStartTime":1000000,
    "CharacterInfos":{"10001":{"DataIndex":10001},"10501":{"DataIndex":10501},"12501":{"DataIndex":12501},
                      "14501":{"DataIndex":14501}},
    "DeckInfos":{"0":[10001,10501,12501],"1":[0,0,0]},"ItemInfos":{"1":{"Count":79}},
    "StageInfos":{"1":{"ClearCount":1},"2":{"ClearCount":1}}})";
// Used both to script the answer to a save and to read back the bodies that were sent.
constexpr auto SetDecks = "Deck/SetMulti";
// Deck 0 of Student with its first two heroes swapped. Deck 1 is missing because only decks that
// differ are sent.
constexpr auto SwappedDeck = R"([{"Key":0,"Value":[10501,10001,12501]}])";

struct Stages : ScreenTest {
    // The login answer is scripted in the constructor, so it is in place before the body of a test
    // runs.
    Stages() { Game->Reply(ePacketType::Login, Student); }

    LocalSettingsController& Settings = Service<LocalSettingsController>();
    static const StageData* Lesson(int32_t index) { return Service<StageTable>().Find(index); }

    void Press(const CallUIEvent& it, std::string_view button) { Game->Press(*it.View, button); }
    void RefuseDecks() { Game->Server.Answer(SetDecks, "Error", R"({"Error":17})"); }
    // The answer repeats the order of SwappedDeck, so it fits only tests that swap the first two
    // places of deck 0. Its PID of 6 is the one after the login's 5.
    void AcceptDecks() {
        Game->Server.Answer(SetDecks, "DeckSetMulti",
                            R"({"PID":6,"DeckInfos":{"0":[10501,10001,12501],"1":[0,0,0]}})");
    }
};

}  // namespace

TEST(ScoreProgress, ClimbsTowardsEachRewardAndJumpsAtIt) {
    // Five rewards make each step worth 0.2. Below a reward the share climbs through three
    // quarters of the step, and reaching the reward jumps to its end. A score of 50 is halfway to
    // 100: 0.5 * 0.15 = 0.075. A score of 300 has two rewards behind it and is halfway from 200 to
    // 400: 0.4 + 0.075 = 0.475.
    const std::vector<StageFixRewardInfo> five{{100}, {200}, {400}, {400}, {1000}};
    // At 400 two rewards are reached at once, which gives 4 / 5 = 0.8. Beyond the last reward the
    // share stays at 1, even for the largest score.
    const std::pair<uint32_t, float> cases[] = {{0, 0},      {50, 0.075f},  {100, 0.2f}, {300, 0.475f},
                                                {400, 0.8f}, {700, 0.875f}, {1000, 1},   {UINT32_MAX, 1}};
    for (const auto& [score, share] : cases) EXPECT_FLOAT_EQ(ScoreProgress(five, score), share) << score;
    // With two rewards a step is worth 0.5. Without any reward the share is 0 whatever the score.
    EXPECT_FLOAT_EQ(ScoreProgress(std::span(five).first(2), 100), 0.5f);
    EXPECT_EQ(ScoreProgress({}, 100), 0);
}

TEST(RaisedScore, IsCutWithoutLosingAPointToFloats) {
    EXPECT_EQ(RaisedScore(10000, 0.25f), 12500);
    // The exact result is 4030, but 0.3 has no exact binary form. A product that landed just below
    // would be cut to 4029.
    EXPECT_EQ(RaisedScore(3100, 0.2f + 0.1f), 4030);
    // 112.9 is cut to 112, not rounded to 113.
    EXPECT_EQ(RaisedScore(100, 0.129f), 112);
}

TEST(DeckEditor, ChangesOneSlotAtATimeAndKnowsWhatDiffers) {
    using Groups = DeckEditor::Groups;
    // A 0 marks an empty place. Hero 2 stands in both decks, so a hero may be used once in each.
    const DeckEditor::Decks saved{{0, {1, 2, 3}}, {1, {0, 2, 0}}};
    DeckEditor editor(saved, 0);
    // All four are refused: deck 0 is full, hero 4 is not in it, and there is no deck 2 or -1. The
    // operands are joined with || so that a single success fails the check.
    EXPECT_FALSE(editor.Add(4) || editor.Remove(4) || editor.Show(2) || editor.Show(-1));
    // Removing leaves a hole and does not move the others up, so the remaining heroes keep their
    // places.
    EXPECT_TRUE(editor.Remove(1));
    EXPECT_EQ(editor.Shown(), (Groups{0, 2, 3}));
    // There is a free place, but hero 2 is already in this deck.
    EXPECT_FALSE(editor.Add(2));
    // The hero takes the first free place, here the old one, so the deck equals the saved one
    // again and no change is reported.
    EXPECT_TRUE(editor.Add(1));
    EXPECT_TRUE(editor.ChangesFrom(saved).empty());

    // Deck 1 goes from 0, 2, 0 to 4, 2, 0 and, after the swap of places 1 and 2, to 4, 0, 2. Deck
    // 0 is unchanged and must not appear among the changes.
    EXPECT_TRUE(editor.Show(1) && editor.Add(4) && editor.Swap(1, 2));
    const auto changes = editor.ChangesFrom(saved);
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_EQ(changes[0].Key, 1);
    EXPECT_EQ(changes[0].Value, (std::vector{4, 0, 2}));

    // There is no deck 7, so edits are refused and nothing is created for it.
    DeckEditor lost(saved, 7);
    EXPECT_FALSE(lost.Add(1) || lost.Swap(0, 1));
}

TEST(SortBench, PutsFavouritesFirstAndKeepsEqualsInOrder) {
    const auto sorted = [](std::optional<eSortType> order) {
        const auto hero = std::make_shared<CharacterInfo>();
        // The rows share one hero, so they differ only in power and in the favourite mark.
        std::vector<SquadRow> bench{{hero, 20},
                                    {.Info = hero, .BattlePoint = 30, .IsFavorite = true},
                                    {hero, 10},
                                    {.Info = hero, .BattlePoint = 40, .IsFavorite = true}};
        SortBench(bench, order);
        std::vector<int32_t> powers;
        for (const SquadRow& row : bench) powers.push_back(row.BattlePoint);
        return powers;
    };
    // Without an order only the favourites move to the front. Inside both groups the given order
    // stays: 30 before 40, 20 before 10.
    EXPECT_EQ(sorted({}), (std::vector{30, 40, 20, 10}));
    // BattlePointUp puts the strongest first and BattlePointDown the weakest. Both sort inside the
    // two groups, so a favourite with 30 still precedes a plain row with 20.
    EXPECT_EQ(sorted(eSortType::BattlePointUp), (std::vector{40, 30, 20, 10}));
    EXPECT_EQ(sorted(eSortType::BattlePointDown), (std::vector{30, 40, 10, 20}));
}

TEST(SquadExplain, SaysTrulyWhoBegins) {
    TestBattle test;
    const CommonStageData* const stages[] = {Service<StageTable>().Find(1),
                                             Service<StageTable>().Find(7),
                                             Service<StageTable>().Find(13),
                                             Service<StageTable>().Find(17),
                                             Service<StageTable>().Find(3001),
                                             Service<StageFarmingTable>().Find(1),
                                             Service<AbilityTestStageTable>().Find(1),
                                             Service<OlympiadTable>().Find(2)};
    for (const CommonStageData* stage : stages) {
        // The deck has three heroes, so the number that enters shows whether the battle begins
        // with one or with the whole squad.
        test.Start(MakeBattleFor(stage), {stage, test.DeckOf({10001, 10501, 12501})});
        const std::string explain = SquadExplainOf(*stage);
        // The text key must agree with the battle: UI_Deck_Explain stands for one hero at the
        // start, any other key for three.
        EXPECT_EQ(test->HeroInfos.size(), explain == "UI_Deck_Explain" ? 1u : 3u) << explain;
    }
}

TEST_F(Stages, TheListStartsAtTheNewestLessonUntilItIsAnnounced) {
    struct Case {
        int32_t Announced, Played;
        std::optional<int32_t> Start;
        int32_t Selected, Remembered;
    };
    // Lessons 1 and 2 are cleared, so 3 is the newest. Announced at 2, the list starts at 3 and
    // remembers it; once 3 is announced, it starts at the last one played. A lesson asked for wins
    // over both, but 9 is selected without being remembered. A remembered 99 has no row, so
    // nothing is selected and the setting stays.
    const Case cases[] = {
        {2, 1, {}, 3, 3}, {3, 1, {}, 1, 1}, {3, 1, 2, 2, 2}, {3, 1, 9, 9, 1}, {3, 99, {}, 0, 99}};
    for (const Case& given : cases) {
        Settings.Save(eLocalSettingType::LastOpenStage, given.Announced);
        Settings.Save(eLocalSettingType::LastPlayStoryStage, given.Played);
        const auto it = Seen<UIStoryStageModel>(given.Start);
        const auto* row = it->CellInfos.Selected();
        EXPECT_EQ(row ? row->Data->Index : 0, given.Selected);
        EXPECT_EQ(Settings.GetValue(eLocalSettingType::LastPlayStoryStage, 0), given.Remembered);
        // The start button shows only for a selected lesson up to 3, so lesson 9 can be looked at
        // but not begun.
        EXPECT_EQ(it->View->Part("ButtonBattleStart")->ActiveInTree(), row && given.Selected <= 3);
        it->Close();
    }
}

TEST_F(Stages, WhatAFieldLendsTheSquadIsNoSkillOfABoss) {
    constexpr int32_t defence = 7;
    const auto it = Seen<UIStoryStageModel>(defence);
    it->SkillCellInfos.Tap(it->SkillCellInfos[0]);
    UITooltipModel::Showing& tooltip = *Ui.Find<UITooltipModel>();
    Game->Seen(tooltip);
    EXPECT_EQ(tooltip.Header1, "Field effect");
}

TEST_F(Stages, TheRewardOfAScoreMayBringANewRank) {
    // The score has to be in place before the screen opens, so that its first reward can be
    // collected.
    Game->Player().Progress->SetupStageInfo(5, 9000, 1);
    Game->Server.Answer("Stage/StageGetFix", "StageGetFix",
                        R"({"PID":6,"StageIndex":5,"Fixed":3,"RewardInfos":[{"DataIndex":21,"Count":150}]})");
    const auto it = Seen<UIStoryStageLevelControlModel>(Lesson(5));
    it->ScoreRewardCellInfos.Tap(it->ScoreRewardCellInfos[0]);
    // The new rank is announced only after the reward popup has been closed, so the test has to
    // close it before waiting for the second one.
    ASSERT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UICommonReward"); }));
    Ui.Close("UICommonReward");
    EXPECT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UIAcademyRankLevelUpResult"); }));
}

TEST_F(Stages, ChoicesOfDifficultyKeepThePlacesOfTheirControls) {
    StageData lesson = *Lesson(5);
    // The copy is changed before the screen opens. It is also declared before the screen's handle,
    // so it outlives that handle.
    lesson.LevelControls = {1, 999, 7};  // the second has no row, the third two options
    Game->Player().Progress->SetupStageInfo(5, 0, 1);
    auto it = Seen<UIStoryStageLevelControlModel>(&lesson);
    // Captures the handle by reference, so the same helper works on the second opening further
    // down.
    const auto choose = [&it](size_t row, const char* place) {
        it->CellInfos.WhenPressed(it->CellInfos[row], place);
    };
    // A second press on the chosen option takes the choice back, which is why the first level is
    // saved as -1.
    choose(0, "Option2");
    choose(0, "Option2");
    // Control 999 gets no row, so row 1 on the screen is the third control. Its Option3 is refused
    // for now, the message is dismissed, and the earlier Option1 stands as level 0.
    choose(1, "Option1");
    choose(1, "Option3");
    Dismiss();
    Press(*it, "ButtonConfirm");
    // One level is saved for each control, not for each row. The control without a row keeps its
    // place as -1, so the 0 still belongs to control 7.
    EXPECT_EQ(LevelControl::SavedLevels(lesson, Game->Player(), Settings), (std::vector{-1, -1, 0}));
    EXPECT_EQ(SavedScorePercent(lesson, Game->Player(), Settings), 120);

    Game->Player().Progress->SetupStageInfo(5, uint8_t(3));
    it = Seen<UIStoryStageLevelControlModel>(&lesson);
    choose(1, "Option3");
    // With the new stage record the same press is accepted. In a row of two options, Option3 is
    // the second and gives index 1.
    EXPECT_EQ(it->CellInfos[1].Select, 1);
    // The reset is not confirmed, so closing leaves the saved choice and its 120 percent as they
    // were.
    Press(*it, "ButtonReset");
    Press(*it, "ButtonClose");
    EXPECT_EQ(SavedScorePercent(lesson, Game->Player(), Settings), 120);
}

TEST_F(Stages, WhoCannotPayIsLedToStamina) {
    // The lesson's own price can just be paid with the student's 5 stamina. One more, as below,
    // opens the stamina screen in place of the squad.
    ChooseSquadFor(*Lesson(1), &Lesson(1)->ReqItemInfo);
    EXPECT_TRUE(Ui.IsOpen("UIDeckSelect"));
    Ui.CloseAll();

    ItemInfo dearer = Lesson(1)->ReqItemInfo;
    dearer.Count++;
    ChooseSquadFor(*Lesson(1), &dearer);
    auto* it = Ui.Find<UILackStaminaModel>();
    ASSERT_TRUE(it && !Ui.IsOpen("UIDeckSelect"));
    Game->Seen(*it);
    EXPECT_EQ(it->CellInfos.Selected()->Info->DataIndex, ItemTable::DIA_INDEX);
    Press(*it, "Disable");
    Dismiss();
    // The press on the disabled button brings a message and sends nothing.
    EXPECT_TRUE(Game->Server.Asked().empty());
}

TEST_F(Stages, EachKindOfStageHasItsWayBack) {
    EXPECT_EQ(ContentOfStage(*Lesson(7)), eContentsType::StageStory);
    // Lesson 3001 comes from the same table as lesson 7, so the table alone does not tell the kind
    // of a stage.
    EXPECT_EQ(ContentOfStage(*Lesson(3001)), eContentsType::CoordiHouse);
    EXPECT_EQ(ContentOfStage(StageFarmingData()), eContentsType::Farming);
    EXPECT_EQ(ContentOfStage(AbilityTestStageData()), eContentsType::AbilityTest);
    const OlympiadData& olympiad = *Service<OlympiadTable>().begin();
    EXPECT_EQ(ContentOfStage(olympiad), eContentsType::Olympiad);
    EXPECT_EQ(RecommendedPowerOf(olympiad, Game->Player()), olympiad.Phase1RecommendBattlePoint);
}

TEST_F(Stages, NoBattleStartsBeforeItsSquadIsSavedOnce) {
    StageData lesson = *Lesson(2);
    // With a recommended power of 0, no squad can be below it.
    lesson.RecommendBattlePoint = 0;
    const auto it = Seen<UIDeckSelectModel>(&lesson);
    it->SwapSlotCell.Execute(0, 1);
    // Held answers keep the first save under way while the second press arrives. The refusal is
    // scripted before they are released.
    Game->Server.Holds = true;
    Press(*it, "ButtonBattleStart");
    Press(*it, "ButtonBattleStart");
    RefuseDecks();
    Game->Server.Holds = false;
    Dismiss();
    // Two presses sent a single save. After the refusal no battle starts and the screen is no
    // longer blocked, so the player can try again.
    EXPECT_EQ(Game->Server.Bodies(SetDecks), std::vector<std::string>{SwappedDeck});
    EXPECT_FALSE(Service<Battles>().IsChanging() || it->BlockReasons.Any());

    AcceptDecks();
    Press(*it, "ButtonBattleStart");
    ASSERT_TRUE(Game->WaitUntil([] { return Service<Battles>().IsChanging(); }));
    // Once the battle is on its way the screen stays blocked, so no further press gets through.
    EXPECT_TRUE(it->BlockReasons.Any());
    Service<Battles>().Quit();
    Ui.CloseAll();
}

// Its answer got lost, and the player goes on to the next one before the account has come.
TEST_F(Stages, ABattleWaitsUntilWhatTheLastOneCostIsKnown) {
    ChooseSquadFor(*Lesson(1), &Lesson(1)->ReqItemInfo);
    auto* it = Ui.Find<UIDeckSelectModel>();
    Game->Seen(*it);

    // The PID jumps from the login's 5 to 8. The gap tells the client that it has missed
    // something, and the account is in doubt until it is fetched again.
    Game->Server.Answer("Stage/StageFinish", "StageFinish", R"({"PID":8})");
    auto finish = Service<MainServerHandler>().Send(CS_StageFinish{.StageIndex = 1, .IsClear = true});
    Game->WaitUntil([&] { return finish.Done(); });
    ASSERT_TRUE(Service<MainServerHandler>().IsAccountInDoubt());
    // The fetched account has caught up to PID 8 and has no stamina left.
    Game->Server.Answer(
        "Account/Get", "AccountGet",
        ReplaceText(ReplaceText(Student, R"("PID":5)", R"("PID":8)"), "Stamina\":5", "Stamina\":0"));
    // The first press fetches the account and only says that it has changed. The second is judged
    // by the new stamina of 0 and leads to the stamina screen.
    Press(*it, "ButtonBattleStart");
    EXPECT_EQ(Answer(), TextTable::Get("UI_Account_Changed_Content"));
    Press(*it, "ButtonBattleStart");
    EXPECT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UILackStamina"); }));
    EXPECT_FALSE(Service<Battles>().IsChanging());
}

TEST_F(Stages, ALentSquadCannotBeChanged) {
    const auto it = Seen<UIDeckSelectModel>(Lesson(14));
    // Neither the swap nor the other deck's button has any effect: the lent hero stays in the
    // first place, the second stays empty, and the bench offers nobody.
    it->SwapSlotCell.Execute(0, 1);
    Press(*it, "ButtonDeck2");
    EXPECT_TRUE(it->DeckCellInfos[0].IsDummy && !it->DeckCellInfos[1].Info && it->ActorCellInfos.empty());
    // A lent squad does not count as lacking, although its second place is empty.
    EXPECT_FALSE(it->IsLack());
    Press(*it, "ButtonBack");
    EXPECT_TRUE(it->Closed() && Game->Server.Asked().empty());
}

TEST_F(Stages, TheArrowsLeadFromTheFirstSquadToTheLast) {
    const auto it = Seen<UIFormationModel>();
    const auto leads = [&it](std::string_view arrow) { return it->View->Part(arrow)->ActiveInTree(); };
    EXPECT_TRUE(!leads("ButtonLeft") && leads("ButtonRight"));
    // The screen opens on the first squad, so the last is reached after one press fewer than there
    // are squads.
    for (int next = 1; next < it->Decks.Count(); next++) Press(*it, "ButtonRight");
    EXPECT_TRUE(leads("ButtonLeft") && !leads("ButtonRight"));
}

TEST_F(Stages, WhoTapsTheBenchWhileNoSeatIsFreeIsTold) {
    const auto it = Seen<UIFormationModel>();
    // Three heroes fill the deck and the fourth is on the bench, so this tap only brings a
    // message.
    it->ActorCellInfos.WhenTapped(it->ActorCellInfos[0]);
    Dismiss();
    // The removed hero joins the bench, which then has two rows. Tapping the second fills the free
    // seat without a message.
    it->DeckCellInfos.WhenPressed(it->DeckCellInfos[1], "Remove");
    it->ActorCellInfos.WhenTapped(it->ActorCellInfos[1]);
    EXPECT_TRUE(it->DeckCellInfos[1].Info && !Ui.IsOpen("UIMessageBox"));
    it->Close();
}

TEST_F(Stages, ASlotShowsTheSkillThatItsHeroStartsWith) {
    CharacterInfo& leader = *Game->Player().Heroes->GetCharacterInfoByGroup(10001);
    // Only the first hero gets a start skill, so only slot 0 may show one.
    leader.StartSkill = leader.Data->AllSkillGroups.front();
    const auto it = Seen<UIFormationModel>();
    ASSERT_TRUE(it->DeckCellInfos[0].StartSkillData && !it->DeckCellInfos[1].StartSkillData);
    Game->ExpectReadable(*it->View);
    Press(*it, "StartSkillRoot");
    EXPECT_TRUE(Ui.IsOpen("UICharacterSkillLevelUp"));
}

TEST_F(Stages, AFormationThatIsNotSavedStaysAndCanBeLeftLater) {
    const auto it = Seen<UIFormationModel>();
    it->SwapSlotCell.Execute(0, 1);
    RefuseDecks();
    const auto refused = Ui.RequestCloseAsync(*it);
    Dismiss();
    // The request to close ends without closing the screen, so the unsaved order is not lost.
    EXPECT_TRUE(refused.Done() && !it->Closed());

    // The back key saves, and leaves nothing for the close.
    AcceptDecks();
    Ui.Escape();
    const auto closed = Ui.RequestCloseAsync(*it);
    ASSERT_TRUE(Game->WaitUntil([&it] { return it->Closed(); }));
    // One body belongs to the refused save and one to the back key. A third would mean that
    // closing had saved again.
    EXPECT_EQ(Game->Server.Bodies(SetDecks), std::vector<std::string>(2, SwappedDeck));
}

TEST_F(Stages, OnePressOfTheBackKeySavesTheFormationAndAsksWhetherToLeave) {
    Game->Seen(*Ui.Open("UILobbyHUD"));
    Seen<UIFormationModel>()->SwapSlotCell.Execute(0, 1);
    AcceptDecks();
    Ui.Escape();
    // Checked straight after the key, without waiting for the save, so the question must not
    // depend on the answer.
    EXPECT_TRUE(Ui.IsOpen("UIMessageBox"));
    EXPECT_TRUE(Game->WaitUntil([this] { return Game->Server.Bodies(SetDecks).size() == 1; }, 20));
}

// Three ways into a lost battle: alone, in a hero's own story, and with heroes whom the lesson has lent.
TEST_F(Stages, AfterADefeatTheGuideLeadsToWhoHasFoughtAndLeavesLentSquadsAlone) {
    PlayerDataManager& player = Game->Player();
    const auto story = player.Heroes->CreateDummyDeckInfo(), lent = player.Heroes->CreateDummyDeckInfo();
    story->ActorGroups[0] = 14501;
    lent->AddDummyCharacterInfo(0, player.Heroes->CreateDummyCharacterInfo(10001, 1, 30));
    const std::tuple<std::shared_ptr<const DeckInfo>, std::vector<int32_t>> cases[] = {
        {player.Heroes->GetDeckInfo(0), {10001, 10501, 12501}}, {story, {14501}}, {lent, {}}};
    Game->Server.Answer("IAPPurchase/ShowPackage", "Error", R"({"Error":17})");
    auto& battles = Service<Battles>();
    for (const auto& [deck, squad] : cases) {
        battles.Start({Lesson(1), deck});
        ASSERT_TRUE(Game->WaitUntil([&] { return bool(battles.Current()); }));
        battles.Close();
        ASSERT_TRUE(Game->WaitUntil([&] { return !battles.IsChanging(); }));
        Ui.CloseAll();
        // Set by hand after the battle has ended, so that the screen finds a defeat to deal with.
        battles.StageAfterAction = eStageAfterAction::Giveup;
        const auto screen = Seen<UIStoryStageModel>();
        Game->Life.Start(Service<AfterBattle>().ProcessStageAfterActionAsync(*screen));
        Dismiss();  // the shop has no offer
        const auto* guide = Ui.Find<UIBattleFailGuideModel>();
        // With a lent squad no guide is expected. A missing guide is compared as an empty list.
        EXPECT_EQ(guide ? guide->Squad : std::vector<int32_t>(), squad);
    }
}

TEST_F(Stages, TheHubAnnouncesALessonOnceAndForgetsADefeatWhenItCloses) {
    // The defeat is left over on purpose: closing the hub must clear it, or a later screen would
    // react to it.
    Service<Battles>().StageAfterAction = eStageAfterAction::Giveup;
    const auto hub = Seen<UIStageMainModel>();
    ASSERT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UIStoryStageOpen"); }));
    Game->Seen(*Ui.Find("UIStoryStageOpen"));
    Ui.CloseAll();
    EXPECT_EQ(Service<Battles>().StageAfterAction, eStageAfterAction::None);

    // A tab that is locked gives way to the lessons.
    const auto again = Seen<UIStageMainModel>(UIStageMainModel::eEventType::Tab_Farming);
    Dismiss();
    EXPECT_TRUE(again->IsOn(UIStageMainModel::eEventType::Tab_Story));
    EXPECT_FALSE(Ui.IsOpen("UIStoryStageOpen"));
}
