/*
 * Plays whole battles of each mode against a test server and checks waves, clocks, scores and what
 * is sent. The fixture builds stages, starts them through MakeBattleFor, sets the server's replies
 * and presses the buttons of message boxes. Tests mostly set the battle's state directly, finish
 * it with CallFinishUI or by kills, and then read the screens' result or the request body. A reply
 * must be set before the request that it answers goes out.
 */
#include "game/battle/modes/BattleModes.h"

#include "engine/scene/Stage.h"
#include "game/battle/modes/AbilityTestBattleController.h"
#include "game/battle/modes/BossRushBattleController.h"
#include "game/battle/modes/CostumeBattleController.h"
#include "game/battle/modes/DefenseBattleController.h"
#include "game/battle/modes/FarmingBattleController.h"
#include "game/battle/modes/OlympiadBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/core/TimeController.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/testing/TestLesson.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

using enum eBattleWaveWinCondition;

struct Modes : LessonTest {
    void Begin(const CommonStageData& stage, int heroes = 1) {
        // Several tests begin more than one battle; without the reset, the result of the one
        // before would pass for the new one's.
        Screens.Result.reset();
        Start(MakeBattleFor(&stage), {&stage, DeckOf(Squad(heroes))});
    }
    void Begin(eStageType type, std::vector<Wave> waves, int heroes = 1, StageDefenseData defense = {}) {
        StageData stage = StageOf(std::move(waves));
        stage.StageType = type;
        stage.DefenseData = defense;
        // Only a boss rush starts with drops, and its test counts on these two coming again with
        // the next wave.
        stage.StartDropItemCount = type == eStageType::BossRush ? 2 : 0;
        // This mission asks for at least 50 percent of the bell's health; the defense tests below
        // lean on it.
        stage.MissionDatas[0] = {eStageMissionType::DefenseBattleRemainHPRate, 50};
        Begin(Add(stage), heroes);
    }
    void Defend(float seconds, std::vector<Wave> waves = {{}}) {
        ActorData bell = HeroRow();
        bell.Address = "Object_SchoolBell";
        Begin(eStageType::Defense, std::move(waves), 1, {seconds, Add(bell).Index, 3000});
    }
    BattleUnitInfo& Bell() { return *Battle().GetDefenseObject(); }

    // A wave with a single boss that is won by that boss's death. Its own time limit is the only
    // thing that varies.
    Wave BossWave(float limit = 0) {
        ActorData row = EnemyRow();
        row.ActorGrade = eActorGrade::Boss;
        const SpotRegenData once{
            .TotalRegenCount = 1, .DueTime = 0.1f, .PeriodTime = 1, .ActorIndex = Add(row).Index};
        return {{.LimitTime = limit, .BattleWaveWinCondition = BossDie}, {Spawner(eEnemyRegenType::Boss, once)}};
    }
    BattleUnitInfo& AwaitBoss() {
        // A boss in the list isn't enough: the battle must be in play too, or a kill would come
        // during the wave's opening.
        EXPECT_TRUE(RunUntil([this] { return !Battle().Bosses.BossInfos.empty() && Battle().IsInPlay(); }, 20));
        return **Battle().Bosses.BossInfos.begin();
    }

    std::string Sent(const std::string& request) { return Game.Server.Bodies("Stage/" + request).back(); }
    void Reply(const std::string& request, const std::string& reply) {
        Game.Server.Answer("Stage/" + request, request, reply);
    }
    // Waits for a message box, presses a button and gives back the title it had. Without a box it
    // returns a text that matches no expected title, so the comparison fails instead of the test
    // crashing.
    std::string Answer(const char* button = "Button1") {
        Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }, 20);
        const auto* box = Game.Ui().Find<UIMessageBoxModel>();
        if (!box) return "no box";
        // Copied before the press, which may close the box and take its model along.
        const std::string title = box->Box.Title;
        Game.Seen(*box).OnClickEvent(button);
        // Gives the press time to take effect, so that a request sent again is on its way before
        // the test goes on.
        Run(0.1);
        return title;
    }
};

struct Finish {
    const char* Request;
    // A function and not a row, because these values are built outside the test's body; the table
    // is asked only once the test runs.
    const CommonStageData* (*Stage)();
    const char* Body;  // how it ends
    bool HasScore, IsFinish, IsRetry;
};
// GoogleTest finds this by its name and prints the request instead of the raw bytes of the struct.
void PrintTo(const Finish& it, std::ostream* to) { *to << it.Request; }

// With the index as a template argument this is a plain function, which fits the pointer in
// Finish.
template <class Table, int32_t Index>
const CommonStageData* RowOf() {
    return Service<Table>().Find(Index);
}

struct Finishes : Modes, testing::WithParamInterface<Finish> {};

}  // namespace

// The bodies follow from the state that the test sets: two cleared waves and a kill score of 100.
// The three flags after each body are HasScore, IsFinish and IsRetry.
INSTANTIATE_TEST_SUITE_P(, Finishes,
                         testing::Values(Finish{"StageFarmingFinish", RowOf<StageFarmingTable, 1>,
                                                R"("ClearWaveCount":2,"IsClear":false})", false, true, true},
                                         Finish{"StageAbilityTestFinish", RowOf<AbilityTestStageTable, 1>,
                                                R"("Score":100,"IsClear":false})", true, true, false},
                                         Finish{"StageOlympiadFinish", RowOf<OlympiadTable, 2>,
                                                R"("Score":300,"IsClear":false})", true, false, false},
                                         Finish{"StageCostumeFinish", RowOf<StageTable, 3001>,
                                                R"("ClearWaveCount":2})", false, true, true}));

// The result goes unanswered, then is refused, and is taken in the end. Each press of the button
// sends it again, and no result may reach the screens before the server accepts it.
TEST_P(Finishes, AResultThatIsNotAnsweredOrRefusedCanBeSentAgain) {
    const Finish& it = GetParam();
    Begin(*it.Stage());
    Battle().Waves.ClearWave = 2;
    Battle().Deaths.KillScore = 100;
    Battle().Waves.BattleWaveLimitRemainTime = 2;  // counts for a win alone
    Battle().CallFinishUI(false);

    Answer();  // this server doesn't know the request yet
    Reply(it.Request, R"({"Error":1})");
    EXPECT_EQ(Answer(), "Result not handed in");
    Answer();
    EXPECT_FALSE(Screens.Result);
    Reply(it.Request, R"({"PID":1})");
    EXPECT_EQ(Answer(), "Result not handed in");
    ASSERT_TRUE(AwaitResult());
    Errors.clear();

    const auto sent = Game.Server.Bodies(std::string("Stage/") + it.Request);
    // Compares every body with the first one: however often a result is sent, it must stay word
    // for word the same.
    EXPECT_EQ(sent, std::vector(sent.size(), sent.at(0)));
    EXPECT_TRUE(sent[0].ends_with(it.Body)) << sent[0];
    EXPECT_EQ(Screens.Result->BattleScore.has_value(), it.HasScore);
    EXPECT_EQ(Screens.Result->IsBattleFinish, it.IsFinish);
    EXPECT_EQ(Screens.Result->IsEnableRetry, it.IsRetry);
    // The costume stage alone shows a win here, although the battle was finished with false.
    EXPECT_EQ(Screens.Result->IsBattleResult, it.Request == std::string("StageCostumeFinish"));
    EXPECT_EQ(Service<Battles>().StageAfterAction, eStageAfterAction::Giveup);
}

TEST_F(Modes, EachKindOfStageStartsItsOwnMode) {
    const std::pair<const CommonStageData*, const std::type_info&> cases[] = {
        {RowOf<StageTable, 1>(), typeid(BattleController)},
        {RowOf<StageTable, 7>(), typeid(DefenseBattleController)},
        {RowOf<StageTable, 13>(), typeid(BossRushBattleController)},  // destroy
        {RowOf<StageTable, 17>(), typeid(BossRushBattleController)},
        {RowOf<StageTable, 3001>(), typeid(CostumeBattleController)},
        {RowOf<StageFarmingTable, 1>(), typeid(FarmingBattleController)},
        {RowOf<AbilityTestStageTable, 1>(), typeid(AbilityTestBattleController)},
        {RowOf<OlympiadTable, 2>(), typeid(OlympiadBattleController)},
    };
    for (const auto& [stage, mode] : cases) {
        Begin(*stage);
        // typeid gives the real class through a reference to a polymorphic base, so a derived
        // controller where the plain one is due would fail as well.
        const BattleController& battle = Battle();
        EXPECT_STREQ(typeid(battle).name(), mode.name());
    }
}

TEST_F(Modes, AFieldTripBeginsWithTheWholeDeckAndKeepsItsOwnAutoPlay) {
    Begin(*Service<StageFarmingTable>().Find(1), 3);
    // All three heroes are there as soon as the battle begins.
    EXPECT_EQ(Battle().HeroInfos.size(), 3u);
    EXPECT_FALSE(Battle().Control.IsEnableAutoMode());
    Battle().Control.SetAutoMode(true);
    // The switch is kept under the farming setting, and the story's own setting must stay
    // untouched.
    EXPECT_TRUE(Battle().Game.Settings.GetValue(eLocalSettingType::BattleAutoFarming, false));
    EXPECT_FALSE(Battle().Game.Settings.GetValue(eLocalSettingType::BattleAutoStory, false));
}

TEST_F(Modes, TheAbilityTestPlaysTheWavesOfTheGrade) {
    const AbilityTestStageData& stage = *Service<AbilityTestStageTable>().Find(1);
    for (const auto& [grade, waves] : {std::pair(eAbilityTestGrade::None, stage.BattleWave1),
                                       std::pair(eAbilityTestGrade::Elite, stage.BattleWave5)}) {
        // The grade must be set before Begin, since the controller reads it in its constructor and
        // never again.
        Game.Player().Data.AbilityTestInfo.CurrentGrade = grade;
        Begin(stage);
        EXPECT_EQ(Battle().GetBattleWaves(), waves);
    }
}

TEST_F(Modes, TheOlympiadKeepsThePhaseThatItBeganIn) {
    const OlympiadData& olympiad = *Service<OlympiadTable>().Find(2);
    const auto win = [this](uint32_t times) {
        Game.Player().Missions->AddAchievementValueByClientSide(eAchievementMissionType::OlympiadPhaseClear,
                                                                times);
    };
    // Two clears put the player in phase 3, where the battle begins. Five more during the battle
    // bring the player to phase 4, but the battle keeps the waves of phase 3.
    win(2);
    Begin(olympiad);
    win(5);
    EXPECT_EQ(OlympiadPhaseOf(Game.Player(), olympiad), 4);
    EXPECT_EQ(Battle().GetBattleWaves(), olympiad.Phase3BattleWaves);

    // The time left counts towards a win's score, so it is pinned at 20 for the 12000 below to
    // come out.
    Battle().Waves.BattleWaveLimitRemainTime = 20;
    Reply("StageOlympiadFinish", R"({"PID":1})");
    Battle().CallFinishUI(true);
    ASSERT_TRUE(AwaitResult());
    EXPECT_EQ(Screens.Result->BattleScore, 12000);
    const LocalSettingsController& settings = Battle().Game.Settings;
    // The time is noted for phase 4, where the player stands by now, though the battle was fought
    // with the waves of phase 3.
    EXPECT_NE(settings.GetValue(eLocalSettingType::Client_OnTimeClearOlympiadPhase4, std::string()), "");
    EXPECT_EQ(settings.GetValue(eLocalSettingType::Client_OnTimeClearOlympiadPhase3, std::string()), "");
}

TEST_F(Modes, AContestThatHasEndedMeanwhileLeadsToTheLobby) {
    const std::tuple<const CommonStageData*, const char*, const char*> cases[] = {
        {RowOf<OlympiadTable, 2>(), "StageOlympiadFinish", R"({"Error":184})"},
        {RowOf<AbilityTestStageTable, 1>(), "StageAbilityTestFinish", R"({"Error":185})"}};
    for (const auto& [stage, request, reply] : cases) {
        Begin(*stage);
        // Set before the battle finishes, so the very first sending already meets the ended
        // season.
        Reply(request, reply);
        Battle().CallFinishUI(true);
        EXPECT_EQ(Answer(), "A new season");
        EXPECT_TRUE(Game.WaitUntil([] { return Stage::Current().Scene().Name() == "Lobby"; }, 20));
        // The player is led away without a result screen, as the reply was never accepted.
        EXPECT_FALSE(Screens.Result);
        Service<IScenes>().OpenBattle();  // nobody has logged in to see the lobby
        // Clears what the lobby left open, so the second contest starts as the first did.
        Game.Ui().CloseAll();
    }
}

TEST_F(Modes, ABossRushBreathesBeforeEachWaveAndDropsAnew) {
    Begin(eStageType::BossRush, {Crowd(1), Crowd(1)}, 3);
    EXPECT_EQ(Battle().HeroInfos.size(), 3u);
    // After 0.8 seconds there is no wave yet, and after 1.1 there is one: the pause lies in
    // between.
    Run(0.8);
    EXPECT_FALSE(Battle().Waves.CurrentBattleWaveData);
    Run(0.3);
    ASSERT_TRUE(Battle().Waves.CurrentBattleWaveData);

    const size_t drops = Battle().DropItemInfos.size();
    // Drops the events of the first wave, so that the counts below concern the second alone.
    Events.clear();
    Battle().Waves.FinishWave();
    // At 1.9 seconds the wave number and the two new drops are there, but the wave is announced
    // only by 2.1.
    Run(1.9);
    EXPECT_EQ(Battle().Waves.CurrentWaveRx, 1);
    EXPECT_EQ(Battle().DropItemInfos.size(), drops + 2);
    EXPECT_EQ(Count(eBattleEvent::NextWave), 0);
    Run(0.2);
    EXPECT_EQ(Count(eBattleEvent::NextWave), 2);
}

TEST_F(Modes, TheDestroyTutorialsCameraFliesToTheBossAndBack) {
    Begin(eStageType::Destroy, {BossWave()});
    const BattleUnitInfo& boss = AwaitBoss();
    Run(3);
    // The cast holds because a Destroy stage gets this controller.
    auto& battle = static_cast<BossRushBattleController&>(Battle());
    const float size = battle.GetCameraOrthoSize();
    // Game time stands still from here to the end of the test, so the camera's flights must get by
    // without it.
    const Guard frozen = battle.Game.Time.AddScale(0);
    Game.Wait(battle.StartTutorialBattleDestroy1Async(Game.Life));
    Run(0.05);
    EXPECT_LT((battle.Seen().Center() - boss.PositionCenter()).Length(), 0.1f);
    EXPECT_FLOAT_EQ(battle.GetCameraOrthoSize(), 10);
    Game.Wait(battle.StartTutorialBattleDestroy2Async(Game.Life));
    // The way back restores the size that was noted before the first flight, not some fixed one.
    EXPECT_NEAR(battle.GetCameraOrthoSize(), size, 0.05f);
}

TEST_F(Modes, TheDressingRoomsBossRisesWhereItFellUnderOneClock) {
    // The later limits of 99 are there to be ignored: were a wave to start its own clock, 99 would
    // show up in the checks below.
    Begin(eStageType::Costume, {BossWave(30), BossWave(60), BossWave(99), BossWave(99)});
    Kill(AwaitBoss());
    ASSERT_TRUE(RunUntil([this] { return Battle().Waves.CurrentWaveRx == 1; }));
    // The second wave still brings its own 60 seconds; from then on the time left is carried over.
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime, 60);

    // Of the time left, 42 seconds stay 42, while half a second is raised to 1.
    for (const auto& [left, next] : {std::pair(42.f, 42.f), std::pair(0.5f, 1.f)}) {
        BattleUnitInfo& boss = AwaitBoss();
        EXPECT_FALSE(Battle().Control.IsHideControls);
        // Each round uses a spot of its own, (4.2, -7) and then (0.05, -7), so the next boss can't
        // pass by rising at the place before.
        boss.WhenTeleport({left / 10, -7});
        Battle().Waves.BattleWaveLimitRemainTime = left;
        Kill(boss);
        EXPECT_TRUE(Battle().Control.IsHideControls);
        ASSERT_TRUE(RunUntil([&] { return boss.IsDisposed(); }));
        Run(0.1);
        EXPECT_EQ(FrameLoop::Current().TimeScale, 0);
        EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime, next);
        EXPECT_EQ(AwaitBoss().SetupPosition, Vec2(left / 10, -7));
    }

    Reply("StageCostumeFinish", R"({"PID":1})");
    Kill(AwaitBoss());
    ASSERT_TRUE(AwaitResult());
    // All four waves count as cleared, while the four kills add nothing to the kill score.
    EXPECT_TRUE(Sent("StageCostumeFinish").ends_with(R"("ClearWaveCount":4})"));
    EXPECT_EQ(Battle().Deaths.KillScore, 0);
}

TEST_F(Modes, TheDefenseHasOneClockThroughAllItsWaves) {
    // Each of these waves lasts 3 seconds but has a limit of 2. If that limit counted, the battle
    // would be over long before the ten seconds of the defense.
    const Wave hurried{{.LimitTime = 2, .BattleWaveWinCondition = Time, .BattleWaveWinConditionValue1 = 3}};
    Defend(10, {hurried, hurried, {}});
    Run(9.5);
    // Half a second is left, and the clock shows it as 1.
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime, 1);
    EXPECT_EQ(Battle().Waves.ClearWave, 3);
    ASSERT_EQ(Battle().State, eBattleState::Playing);

    // This passes the ten seconds, at 10.1. The hits that follow come after the end and must not
    // turn the win into a loss.
    Run(0.6);
    Battle().Attack(nullptr, Leader(), {Leader().Hp});  // too late
    Battle().Attack(nullptr, Bell(), {500});
    ASSERT_TRUE(AwaitResult());
    EXPECT_TRUE(Sent("StageFinish").ends_with(R"("Score":3000,"ClearWaveCount":4,"IsClear":true,"Mission":1})"))
        << Sent("StageFinish");
}

TEST_F(Modes, EnemiesGoForTheBellWhoseFallLosesWithoutAScore) {
    ActorData besieger = EnemyRow();
    besieger.MovePower = 30;
    besieger.Skills = {90121, 90031};
    // Equal bounds leave no spread in the physical attack.
    besieger.AttackPhysicsMin = besieger.AttackPhysicsMax = 300;
    SpotRegenData ring{.DueTime = 0.1f, .PeriodTime = 60, .RangeMin = 6, .RangeMax = 6, .RegenCount = 4};
    ring.ActorIndex = Add(besieger).Index;
    Defend(0.5f, {{{}, {Spawner(eEnemyRegenType::DefenseObjectCircle, ring)}}});
    // The clock already reads 0 here, and still the battle goes on until the bell falls.
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime, 0);
    // Takes the hero far away from the ring of enemies, which stands 6 from its centre, so that
    // the bell is what they go for.
    Leader().WhenTeleport({40, 40});

    ASSERT_TRUE(AwaitResult());
    EXPECT_TRUE(Bell().IsDisposed());
    EXPECT_TRUE(Sent("StageFinish").contains(R"("Score":3000,"ClearWaveCount":1,"IsClear":false)"));
    const auto isItsFall = [this](const BattleEvent& it) {
        return it.Kind == eBattleEvent::Kill && it.Target == &Bell();
    };
    // Four enemies strike at the bell, but its fall may be told only once.
    EXPECT_EQ(std::ranges::count_if(Events, isItsFall), 1);
}

TEST_F(Modes, AHealAimedAtAnyHeroMendsTheBell) {
    Defend(60);
    const EffectData& heal = *Service<EffectTable>().Find(9005);  // a tenth
    // The bell has 1000 health, so a tenth is 100: 950 stops at the full 1000, and 400 becomes
    // 500, which just meets the mission's 50 percent. 399 ends at 499 and misses it.
    for (const auto& [before, after, isMet] : {std::tuple(950, 1000, true), {400, 500, true}, {399, 499, false}}) {
        Bell().Hp = before;
        // Aimed at an enemy, the heal must leave the bell alone; if both heals reached it, 400
        // would become 600.
        Apply(Leader(), &Enemy({5, 5}), heal);
        Apply(Leader(), &Leader(), heal);
        EXPECT_EQ(Bell().Hp, after);
        Battle().UpdateMissionInfos(true);
        EXPECT_EQ(Battle().Missions.WonBits(), isMet);
    }
}
