/*
 * Plays the battle guides in whole battles and watches what they do to time, windows and the
 * cleared state. The fixture starts a battle, kills an enemy to set off a guide and obeys its
 * steps by tapping. The tests cut guides off at different points as well as finishing them,
 * because a guide that was cut off must not count as cleared and must come again.
 */
#include "engine/platform/App.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/modes/BattleModes.h"
#include "game/core/TimeController.h"
#include "game/data/AcademyTables.h"
#include "game/data/CommonTable.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestGuide.h"
#include "game/testing/TestLesson.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialRun.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"

namespace {

using enum eTutorialType;

// Installs the full list of scripts; two tests replace it with a single script of their own. The
// destructor closes the windows while the base fixture and its battle still exist, since a derived
// destructor runs first.
struct BattleGuides : LessonTest {
    BattleGuides() { Tutor.Scripts = TutorialScripts(); }
    ~BattleGuides() override { Game.Ui().CloseAll(); }

    // Starts a battle of the given type with three enemies. The bell's row is added first because
    // the stage refers to it by index, and it is filled in for every type, also where nothing is
    // defended. A failed ASSERT leaves only this helper, so the calling test goes on.
    void Begin(eStageType type) {
        StageData stage = StageOf({Crowd(3)});
        ActorData bell = HeroRow();
        bell.Address = "Object_SchoolBell";
        stage.StageType = type;
        stage.DefenseData = {90, Add(bell).Index, 3000};
        const StageData& row = Add(stage);
        Start(MakeBattleFor(&row), {&row, DeckOf(Squad())});
        ASSERT_TRUE(AwaitEnemies(3));
    }
    void KillOne() {
        Kill(**Battle().EnemyInfos.begin());
        // Gives the battle a few frames to react to the kill.
        Run(0.1);
    }
    // True once a step is shown that has not ended yet. A step that is already tapped does not
    // count, so Follow cannot tap it twice.
    bool AwaitStep() {
        return Game.WaitUntil([] { return GuideStep() && !GuideStep()->Ended.IsSet(); }, 5);
    }
    // Taps as often as that, or until the guide has said all.
    int Follow(int taps) {
        // The count is tested first, so Follow(0) neither waits nor taps. A result below the
        // wanted number means that no further step came within the wait or that a step could not
        // be obeyed.
        int tapped = 0;
        while (tapped < taps && AwaitStep() && ObeyGuide()) tapped++;
        return tapped;
    }
    // Waits first, since the guide still has work to do after the last tap, such as sending its
    // clear.
    void ExpectOver(eTutorialType type, bool isCleared) {
        EXPECT_TRUE(Game.WaitUntil([this] { return !Tutor.IsPlayingClientTutorial(); }, 5));
        EXPECT_FALSE(Game.Ui().IsOpen("UIGuide"));
        EXPECT_EQ(Tutor.IsCleared(type), isCleared);
    }

    TutorialController& Tutor = Service<TutorialController>();
};

}  // namespace

// Cuts each guide off after 0, 1 and 2 taps and finishes it with the third, which makes four
// battles for each mode. Every battle that was cut off leaves the guide uncleared, and that is why
// it starts again in the next one.
TEST_F(BattleGuides, TheFirstKillStopsTimeUntilTheGuideHasSpokenOrTheBattleCloses) {
    for (const auto& [mode, type, taps] :
         {std::tuple(eStageType::Defense, BattleDefense, 3), {eStageType::Destroy, BattleDestroy, 3}}) {
        for (int stopped = 0; stopped < taps; stopped++) {
            Begin(mode);
            KillOne();
            ASSERT_EQ(Tutor.CurrentOnDevice, type);
            // Asking for a pause while the guide speaks must have no effect.
            Battle().PauseBattle();
            EXPECT_FALSE(Battle().IsPauseBattle()) << "the popup would lie below the guide";
            EXPECT_EQ(Follow(stopped), stopped);
            EXPECT_EQ(FrameLoop::Current().TimeScale, 0);
            // Closes the battle under the guide. The run's life ends with it, and the held time
            // scale is given back.
            Close();
            ExpectOver(type, false);
        }
        Begin(mode);
        KillOne();
        EXPECT_EQ(Follow(taps), taps);
        ExpectOver(type, true);
        EXPECT_EQ(FrameLoop::Current().TimeScale, 1);
        // A second kill in the same battle must stay silent, now that the guide is cleared.
        KillOne();
        EXPECT_FALSE(Tutor.IsPlayingClientTutorial());
    }
}

TEST_F(BattleGuides, ABattleThatBeginsBehindAnotherWindowLetsItsGuideSpeakFirst) {
    // This script does nothing but wait one real second, so it is surely still running when the
    // checks below are made.
    Tutor.Scripts = {
        {BattleAutoMode, [](TutorialRun& run) -> Task<> { co_await Delay(1, Clock::Real, run.Life); }}};
    Service<App>().HasFocus = false;
    Start(Add(StageOf({Crowd(1)})), Squad());
    EXPECT_TRUE(Tutor.IsPlayingClientTutorial());
    EXPECT_FALSE(Battle().IsPauseBattle());
}

TEST_F(BattleGuides, ARewardOfTheLobbyWaitsUntilTheBattleIsOver) {
    // A script that clears at once, so that only the reward in the server's answer is left to
    // watch.
    Tutor.Scripts = {{Gacha, [](TutorialRun& run) { return run.SendTutorialClear(); }}};
    Game.Server.Answer("Tutorial/Clear", "TutorialClear",
                       R"({"PID":1,"Tutorial2":[1],"RewardInfos":[{"DataIndex":1,"Count":10}]})");
    Begin(eStageType::Normal);
    Game.Life.Start(Tutor.StartTutorial(Gacha));
    EXPECT_TRUE(Game.WaitUntil([this] { return Tutor.IsCleared(Gacha) && !Tutor.IsPlaying(); }, 5));
    // Leaves a reward that comes too early the time to show itself before the check.
    Run(1);
    EXPECT_FALSE(Game.Ui().IsOpen("UICommonReward"));
    Close();
    Run(0.1);
    EXPECT_TRUE(Game.Ui().IsOpen("UICommonReward"));
}

TEST_F(BattleGuides, TheClapperWaitsForSlowMotionAndStaysWhileItIsExplained) {
    Begin(eStageType::Defense);
    BattleUnitInfo& bell = *Battle().GetDefenseObject();
    // Lowered so that the healing at the end can be seen as a value above 500.
    bell.Hp = 500;
    Guard slow = Battle().Game.Time.AddScale(0.5f);
    // Two kills in slow motion, and neither may start the guide; it begins only after the guard is
    // dropped.
    KillOne();
    KillOne();
    EXPECT_FALSE(Tutor.IsPlayingClientTutorial());
    slow.Drop();
    ASSERT_TRUE(AwaitStep());
    Battle().Drops.Attract(Leader(), 99);  // somebody takes it before the guide has pointed at it
    Run(1);
    // A second after the attraction the clapper still lies there, and there is just one in spite
    // of two kills.
    ASSERT_EQ(Battle().DropItemInfos.size(), 1u);
    const auto* layer = (*Battle().DropItemInfos.begin())->View->Get<SortingGroup>();
    // The layer is looked at before each of the three taps, so the clapper must stay on top
    // through the whole guide.
    for (int tap = 0; tap < 3; tap++) {
        EXPECT_EQ(layer->SortingLayer, eSortingLayer::WorldTop) << tap;
        Follow(1);
    }
    // Once time runs again the attraction takes effect and the bell is healed.
    EXPECT_TRUE(RunUntil([&bell] { return bell.Hp > 500; }, 5));
}

TEST_F(BattleGuides, APickIsExplainedWhenItBringsATeacherAndAutoPlayWaits) {
    auto& rules = const_cast<CommonData&>(CommonTable::Data());
    // The chances are set in the shared table to make the draw certain: at 0 the first pick brings
    // no teacher, at 1 the later ones do.
    rules.BattleExtraHeroChance = rules.BattleCombineTeacherChance = 0;
    for (const ClassData& row : Service<ClassTable>())
        (Game.Player().Data.ClassInfos[row.Index] = std::make_shared<ClassInfo>())->Data = &row;
    Start(Add(StageOf({Crowd(1)})), {10001, 10501, 12501});
    // Auto play closes a pick without any tap, as the plain one shows. Only a running guide may
    // hold it open.
    Battle().IsActiveAuto = true;
    const auto open = [this] { return Game.Ui().Open<UIBattleAttachSkillModel>(Battle().shared_from_this()); };

    const auto plain = open();
    Game.Seen(*plain);
    EXPECT_FALSE(Tutor.IsPlayingClientTutorial());
    EXPECT_TRUE(Game.WaitUntil([&] { return plain->Closed(); }, 5));

    rules.BattleCombineTeacherChance = 1;
    const auto cutOff = open();
    ASSERT_TRUE(AwaitStep());
    // Closing the popup ends the guide uncleared, so the next pick explains itself again.
    cutOff->Close();
    ExpectOver(BattleTeacherCombineStack, false);

    const auto explained = open();
    ASSERT_TRUE(AwaitStep());
    Run(3);
    EXPECT_FALSE(explained->Closed());
    Follow(4);
    ExpectOver(BattleTeacherCombineStack, true);
    EXPECT_TRUE(Game.WaitUntil([&] { return explained->Closed(); }, 5));

    const TeacherData& teacher = *Service<TeacherTable>().Find(1);
    // The guide refuses a result without a skill, so the teacher arrives with the first level of
    // its own.
    const CombineTeacherSkillInfo arrival{&teacher, Battle().Game.Skills.OfLevel(teacher.CombineSkillGroup, 1)};
    const auto result = Game.Ui().Open<UIBattleCombineTeacherSkillResultModel>(arrival, true);
    EXPECT_EQ(Follow(4), 4);
    ExpectOver(BattleTeacherCombineActive, true);
    EXPECT_TRUE(Game.WaitUntil([&] { return result->Closed(); }, 5));
}
