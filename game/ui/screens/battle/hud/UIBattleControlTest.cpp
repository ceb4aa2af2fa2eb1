/*
 * Tests the HUD on a running battle: fingers and arrows are fed in as input, or a cell is tapped,
 * the battle runs for a moment, and then the showing, the view and the battle are compared with
 * what is expected. The fixture opens the HUD over two heroes for each test and closes it
 * afterwards. The last two tests do without it: one checks figures alone, the other builds a
 * scripted battle of its own.
 */
#include "engine/platform/App.h"
#include "game/core/TimeController.h"
#include "game/testing/TestBattle.h"
#include "game/ui/screens/battle/hud/UIBattleBossCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleControlView.h"
#include "game/ui/screens/battle/hud/UIBattleDefenseStartModel.h"
#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"
#include "game/ui/screens/battle/hud/UIBattleWaveEndModel.h"
#include "game/ui/screens/battle/result/DamageShares.h"

namespace {

// The order of the members matters: the battle comes first, then the heroes, then the HUD that
// lists them, and last the view that belongs to the HUD.
struct BattleHud : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Leader = Test.Hero(*Service<ActorTable>().Find(10001));
    BattleHeroInfo& Second = Test.Hero(*Service<ActorTable>().Find(12501), {-2, 0});
    const std::shared_ptr<UIBattleControlModel::Showing> Hud =
        Test.Game.Ui().Open<UIBattleControlModel>(Test->shared_from_this());
    UIBattleControlView& View = static_cast<UIBattleControlView&>(Test.Game.Seen(*Hud));

    void SetUp() override { Test.Run(0.3); }
    void TearDown() override { Hud->Close(); }
    // In units from the middle of the screen.
    void Finger(ePointer what, Vec2 place, int pointer) {
        // Places are converted through the touch pad's own rectangle. The short run afterwards
        // lets the event take effect before the test goes on.
        Service<App>().Input.Feed(PointerEvent{what, pointer, View.TouchPadObject->Rectangle().ToPixels(place)});
        Test.Run(0.02);
    }
    // Calls the cell's handler directly, without a pointer event.
    void Tap(size_t hero) { View.Cell("RectTSlotCellContainer", hero)->Get<SlotCellBase>()->OnClickSlotCell(); }
};

}  // namespace

TEST_F(BattleHud, OneFingerAtATimeHoldsTheStick) {
    const UIRect& ring = *View.TouchPadObject->BeginObject;
    const Vec2 home = ring.At;
    Finger(ePointer::Down, {50, 50}, 1);
    EXPECT_NE(ring.At, home);
    Finger(ePointer::Up, {50, 50}, 1);
    EXPECT_TRUE(ring.Object().ActiveSelf() && ring.At == home)
        << "a tap hasn't used it: it still shows where it is";

    Finger(ePointer::Down, {0, 0}, 1);
    Finger(ePointer::Move, {200, 0}, 1);
    // The finger is 200 units away, but the knob stops at 60 from where the finger came down.
    EXPECT_LT((View.TouchPadObject->DraggingObject->At - Vec2(60, 0)).Length(), 0.1f);
    // A second finger that comes down, moves and lifts while the first one holds the stick must
    // change nothing, so the direction stays to the right.
    Finger(ePointer::Down, {0, 100}, 2);
    Finger(ePointer::Move, {0, 300}, 2);
    Finger(ePointer::Up, {0, 300}, 2);
    EXPECT_EQ(Hud->DragDir.Value(), Vec2(1, 0));
    EXPECT_GT(Leader.Position().X, 0);

    Finger(ePointer::Cancelled, {200, 0}, 1);  // as when the app pauses
    EXPECT_FALSE(Test->IsTouch || Hud->DragDir.Value() != Vec2());
    // Once the first finger is cancelled the stick is free, and the second one, dragged upwards,
    // takes it.
    Finger(ePointer::Down, {0, 100}, 2);
    Finger(ePointer::Move, {0, 300}, 2);
    EXPECT_EQ(Hud->DragDir.Value(), Vec2(0, 1));
}

TEST_F(BattleHud, TheHeroAnswersInTheFrameOfTheTouchAndWalksEvenly) {
    constexpr double frame = 1 / 60.0;
    Input& input = Service<App>().Input;
    for (int i = 0; i < 6; i++) {  // one of them has no physics step
        // Turns the hero round in each frame, left when i is even and right when it is odd. A run
        // of one frame must be enough for him to face that way.
        input.Arrows = {i % 2 ? 1.f : -1.f, 0};
        Test.Run(frame, frame);
        EXPECT_EQ(Leader.IsLeftDirection, i % 2 == 0) << i;
    }
    EXPECT_FALSE(View.TouchPadObject->BeginObject->Object().ActiveSelf());

    // The last arrow, to the right, is still held, so he keeps walking through both runs.
    Test.Run(2.5, frame);
    std::vector<float> ways;
    Scope watching;
    const auto watch = [&, before = 0.f]() mutable {
        // Notes the way covered between two drawn frames. The first entry is measured from 0 and
        // not from the frame before, which is why it is dropped below.
        ways.push_back(Leader.Position().X - before);
        before = Leader.Position().X;
    };
    EachFrame(Phase::Draw, watch, watching);
    Test.Run(0.5, frame);
    const auto [least, most] = std::ranges::minmax(ways | std::views::drop(1));
    // The shortest way must be within one percent of the longest, or the walk would be seen to
    // jerk.
    EXPECT_GT(least, 0.99f * most);
}

TEST_F(BattleHud, NoticesMakeWayForAShowAndComeBack) {
    UIController& ui = Test.Game.Ui();
    const auto isShown = [](const CallUIEvent& notice) { return notice.View->MainCanvas->Enabled(); };
    const auto boss = ui.Open<UIBattleBossCutSceneModel>(Service<ActorTable>().Find(20001));
    Test.Game.Seen(*boss);
    {
        // Game time stands too, since the boss's banner counts in it and would otherwise get
        // closer to closing. The second notice is opened in the middle of the show and has to be
        // hidden as well.
        const Guard show = Test->HideControls(), stands = Test->Game.Time.AddScale(0);
        const auto crowd = ui.Open<UIBattleMonsterLimiterModel>(1, "Begins");
        Test.Run(0.3);
        EXPECT_FALSE(isShown(*boss) || isShown(*crowd));
    }
    EXPECT_TRUE(isShown(*boss) && isShown(*ui.Find("UIBattleMonsterLimiter")));
    Test.Run(2.1);
}

TEST_F(BattleHud, APeriodsEndIsAnnouncedAfterTheShowThatBroughtIt) {
    UIController& ui = Test.Game.Ui();
    Guard show = Test->HideControls();
    ui.Open<UIBattleWaveEndModel>(2);
    // Five seconds pass under the show, yet the notice is still open half a second after it and
    // gone two seconds later. The time it spends hidden must not use it up.
    Test.Run(5);
    show.Drop();
    Test.Run(0.5);
    EXPECT_TRUE(ui.IsOpen("UIBattleWaveEnd"));
    Test.Run(2);
    EXPECT_FALSE(ui.IsOpen("UIBattleWaveEnd"));
}

TEST_F(BattleHud, AThumbThatCameDownDuringAShowSteersAfterIt) {
    for (const bool hidesControls : {true, false}) {  // as an ultimate does, or a boss's entry
        Guard show = hidesControls ? Test->HideControls() : Test->Control.BlockMove();
        Test.Run(0.02);
        Finger(ePointer::Down, {0, 0}, 1);
        Finger(ePointer::Move, {60, 0}, 1);
        // While the show lasts the thumb has no effect, although it has come down and moved.
        EXPECT_EQ(Hud->DragDir.Value(), Vec2());
        show.Drop();
        Test.Run(0.04);
        EXPECT_EQ(Hud->DragDir.Value(), Vec2(1, 0)) << "though it lies still; " << hidesControls;
        // Only the first round lifts the finger. After the second it is still down, for the part
        // with the key below.
        if (hidesControls) Finger(ePointer::Up, {60, 0}, 1);
    }

    // The arrow takes over from the resting thumb because it has changed. When the thumb lifts,
    // the arrow that is still held must set the direction again.
    Service<App>().Input.Arrows = {0, 1};
    Test.Run(0.02);
    Finger(ePointer::Up, {60, 0}, 1);
    Test.Run(0.02);
    EXPECT_EQ(Hud->DragDir.Value(), Vec2(0, 1)) << "a key that is held goes on";
}

// It waits for a tap, so it is one great button, and goes by itself in the end.
TEST_F(BattleHud, AThumbThatCameDownOnWhatExplainsTheBellSteersAfterIt) {
    const StageData& stage = *Service<StageTable>().Find(7);
    const auto sheet = Test.Game.Ui().Open<UIBattleDefenseStartModel>(&stage);
    Test.Game.Seen(*sheet);
    Test.Run(0.5);
    Finger(ePointer::Down, {0, 0}, 1);
    Finger(ePointer::Move, {60, 0}, 1);
    // The finger is dragged and never taps, so the sheet has to close by itself within five
    // seconds. Otherwise the rest would prove nothing, hence the assert.
    ASSERT_TRUE(Test.RunUntil([&] { return sheet->Closed(); }, 5));
    Test.Run(0.04);
    EXPECT_EQ(Hud->DragDir.Value(), Vec2(1, 0));
}

TEST_F(BattleHud, ATapChangesTheLeadOrIsRefusedAndDoesNothingDuringAShow) {
    int refused = 0;
    Hud->WhenShake.Subscribe([&](BattleHeroInfo*) { refused++; }, Hud->Life);
    // While movement is blocked a tap must neither change the lead nor count as refused.
    Guard show = Test->Control.BlockMove();
    Tap(1);
    EXPECT_EQ(std::pair(Test->HeroInfo.Value(), refused), std::pair(&Leader, 0));
    show.Drop();
    // The first tap hands the lead to the second hero. The other asks for it back at once and is
    // refused, which gives the single shake.
    Tap(1);
    Tap(0);
    EXPECT_EQ(std::pair(Test->HeroInfo.Value(), refused), std::pair(&Second, 1));
    Test.Run(1);
    // A second after the change, the cell of the former leader shows the time that is left.
    EXPECT_EQ(View.Cell("RectTSlotCellContainer", 0)->Get<UIBattleTopSlotCell>()->TextCoolTime->Text, "14.0");
}

TEST_F(BattleHud, BossesShareOneBarAndLowHealthRaisesTheAlarm) {
    BattleUnitInfo &first = Test.Enemy({9, 0}), &second = Test.Enemy({9, 3});
    for (BattleUnitInfo* boss : {&first, &second}) Test->Bosses.BossInfos.Add(boss);
    // One of two equal bosses is dead but still counts towards the maximum, so the shared bar
    // stands at half. The leader is put exactly on the alarm's limit here and just below it
    // afterwards.
    first.Hp = 0;
    Leader.MaxHp = 1000;
    Leader.Hp = 150;
    Test.Run(0.02);
    EXPECT_FLOAT_EQ(View.BossHPSlider->NormalizedValue(), 0.5f);
    EXPECT_FALSE(Hud->IsMainHeroHPAlert);

    second.Hp = 0;
    Leader.Hp = 149;
    Test.Run(0.02);
    EXPECT_FALSE(View.RectTBossInfoRoot->ActiveSelf());
    EXPECT_TRUE(Hud->IsMainHeroHPAlert);
}

TEST_F(BattleHud, MissionsMakeWayForABossFromItsBannerOn) {
    const SceneObject& missions = View.ContainerMission->Object();
    EXPECT_TRUE(missions.ActiveSelf());
    // The banner lasts two seconds, so after one it is still up. Movement isn't blocked at that
    // moment, which shows that the boss's coming alone hides the missions.
    Test.Screens.BossBannerSeconds = 2;
    EnemyRegenData row{{.RegenCount = 1}};
    row.ActorIndex = Test.Add(TestBattle::EnemyRow()).Index;
    SpawnRunner runner(row, [](SpawnRunner&) {}, Test->Fight);
    Test->Bosses.SpawnBoss(runner);
    Test.Run(1);
    EXPECT_FALSE(Test->IsMoveBlocked() || missions.ActiveSelf());
    ASSERT_TRUE(Test.RunUntil([&] { return !Test->Bosses.BossInfos.empty(); }, 20));
    Test.Run(0.02);
    EXPECT_TRUE(missions.ActiveSelf());
}

TEST(BattleFigures, AreWrittenAsPlayersReadThem) {
    EXPECT_EQ(WaveTimerText(3725.4f), "02:05");
    EXPECT_EQ(WaveTimerText(0), "");
    // The percentages must add up to 100 unless all amounts are 0. What rounding leaves over goes
    // to the first amount above 0: 1 and 2 become 34 and 66, not 33 and 67. The last case has
    // amounts too large for 32 bits.
    const std::pair<std::vector<int64_t>, std::vector<int32_t>> shares[] = {
        {{1, 1, 1}, {34, 33, 33}},
        {{0, 1, 2}, {0, 34, 66}},
        {{0, 0}, {0, 0}},
        {{6'000'000'000, 2'000'000'000}, {75, 25}}};
    for (const auto& [amounts, percents] : shares) EXPECT_EQ(PercentsOf(amounts), percents);
}

TEST(ScriptedHud, AppearsPieceByPieceAndAsksToExitInPlaceOfAPause) {
    struct Scripted : BattleController {
        using BattleController::BattleController;
        // The profile points at the member below, so setting Step moves the HUD's script on.
        BattleHudProfile HudProfile() const override { return {.ScriptStep = &Step}; }
        void CreateDefaultCharacters() override { Party.CreateWholeDeck(); }
        ReactiveProperty<int32_t> Step{0};
    };
    TestBattle test;
    test.Start<Scripted>(*Service<StageTable>().Find(1), {10001, 12501});
    auto& step = static_cast<Scripted&>(test.Battle()).Step;
    const auto hud = test.Game.Ui().Open<UIBattleControlModel>(test->shared_from_this());
    const auto& view = static_cast<UIBattleControlView&>(test.Game.Seen(*hud));
    const auto shown = [&] {
        // Counts no heroes while their container is hidden, because the row is filled at step 0,
        // before it is shown.
        return std::tuple(view.RectTSlotCellContainer->ActiveSelf() ? hud->Heroes.size() : 0,
                          view.TouchPadObject->Object().ActiveSelf(), view.LevelRow->Object().ActiveSelf());
    };
    EXPECT_FALSE(view.ButtonPause->ActiveSelf() || view.RectTWaveInfoRoot->ActiveSelf());
    // Mixes the numbers of both scripts. Step 10 shows nothing, 11 brings the row with the main
    // hero alone though the deck has two, 2 adds the stick and 13 the level, and what came earlier
    // stays.
    for (const auto& [next, heroes, hasStick, hasLevel] :
         {std::tuple(10, 0u, false, false), {11, 1, false, false}, {2, 1, true, false}, {13, 1, true, true}}) {
        step = next;
        EXPECT_EQ(shown(), std::tuple(heroes, hasStick, hasLevel)) << next;
    }

    // The battle isn't paused; the question stops the game through the time scale instead. Closing
    // the box ends the question, and with it the scale of 0.
    Service<UIBattleControlModel>().OnEscape(*hud);
    EXPECT_FALSE(test->IsPauseBattle());
    EXPECT_EQ(FrameLoop::Current().TimeScale, 0);
    test.Game.Ui().Close("UIMessageBox");
    test.Run(0.1);
    EXPECT_EQ(FrameLoop::Current().TimeScale, 1);
    hud->Close();
}
