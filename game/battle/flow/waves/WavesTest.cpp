/*
 * Plays small made-up stages, and bare spawn runners, to pin down when enemies come, where they
 * stand, how a wave ends and what the server is told of it. Play or Start begins a battle, the Run
 * and Await calls let its time pass, and the checks then read Battle(), the recorded Screens or
 * the request bodies. The order of steps counts: what is set right after Play is in place before
 * spawners with a DueTime of a second fire.
 */
#include "game/core/LocalSettingsController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/testing/TestLesson.h"

using WavesTest = LessonTest;

TEST_F(WavesTest, RunnersFireAtTheirTimesUntilTheirCountIsIn) {
    struct Case {
        SpotRegenData Row;
        std::vector<double> Times;
    };
    // The first firing comes at StartTime plus DueTime, or plus PeriodTime where no DueTime is
    // given: 2 + 5 = 7, but 1 + 0.5 = 1.5. PeriodTime then spaces the rest, as in 1.5, 3.5, 5.5.
    const Case cases[] = {
        {{.StartTime = 2, .TotalRegenCount = 2, .PeriodTime = 5}, {7, 12}},
        {{.StartTime = 1, .TotalRegenCount = 3, .DueTime = 0.5f, .PeriodTime = 2}, {1.5, 3.5, 5.5}},
        {{.DueTime = 1, .PeriodTime = 6}, {1, 7, 13}},  // without a total it never ends
    };
    for (const auto& [timing, times] : cases) {
        const EnemyRegenData row{timing};
        std::vector<double> fired;
        const double start = FrameLoop::Current().Now(Clock::Game);
        const auto fire = [&](SpawnRunner& runner) {
            fired.push_back(FrameLoop::Current().Now(Clock::Game) - start);
            // The callback itself reports what it has spawned, and the total is measured against
            // these reports.
            runner.AddRegenCount(1);
        };
        const SpawnRunner runner(row, fire, Battle().Life);
        // Long enough to show the stop: without their totals the first row would fire again at 17,
        // but the second already at 7.5. The endless row's next turn would be at 19.
        Run(15);
        ASSERT_EQ(fired.size(), times.size());
        for (size_t i = 0; i < times.size(); i++) EXPECT_NEAR(fired[i], times[i], 0.03);
        EXPECT_EQ(runner.IsDisposed(), timing.TotalRegenCount > 0);
    }
}

TEST_F(WavesTest, LeadFromOneToTheNextAndToTheVictory) {
    Play({Crowd(4), Crowd(2)});
    ASSERT_TRUE(AwaitEnemies(4));
    // Quarter turns round (0, 0.5) with a radius of 3, beginning at the top: 0.5 + 3 = 3.5 and 0.5
    // - 3 = -2.5.
    const Vec2 ring[] = {{0, 3.5f}, {3, 0.5f}, {0, -2.5f}, {-3, 0.5f}};
    for (size_t i = 0; i < 4; i++) EXPECT_LT((Battle().EnemyInfos[i]->SetupPosition - ring[i]).Length(), 0.01f);

    KillAll();
    Run(0.9);
    EXPECT_EQ(Screens.WaveEnds, std::vector{2});
    // Waves count from zero, so this is the second.
    EXPECT_EQ(Battle().Waves.CurrentWave(), 1);
    ASSERT_TRUE(AwaitEnemies(2));
    // The first wave publishes the event too, hence two of them for a single change of wave.
    EXPECT_EQ(Count(eBattleEvent::NextWave), 2);

    KillAll();
    ASSERT_TRUE(AwaitResult());
    EXPECT_TRUE(Screens.Result->IsBattleResult);
    // The last wave leads to the result instead, so it adds no wave end of its own.
    EXPECT_EQ(Screens.WaveEnds.size(), 1u);
    EXPECT_TRUE(
        Game.Server.Bodies("Stage/StageFinish").at(0).contains(R"("Score":66,"ClearWaveCount":2,"IsClear":true)"));
}

TEST_F(WavesTest, EndAsTheirConditionAndTheirClockSay) {
    using enum eBattleWaveWinCondition;
    struct Case {
        const char* What;
        Wave It;
        bool IsWon;
    };
    // Equal ends of the range leave one radius, 90, so no place on the ring is inside the map. The
    // wave must still end, not wait for its two enemies.
    const auto outside =
        Spawner(eEnemyRegenType::HeroCircle,
                {.TotalRegenCount = 2, .DueTime = 1, .RangeMin = 90, .RangeMax = 90, .RegenCount = 2});
    // In "to the last second" the limit and the time to hold out both end at 2, and the win must
    // take precedence. "no boss comes" shows that a BossDie wave isn't won merely because there is
    // no boss to kill.
    const Case cases[] = {
        {"no spawners", {{.BattleWaveWinCondition = AllDie}}, true},
        {"a ring outside the map", {{.BattleWaveWinCondition = AllDie}, {outside}}, true},
        {"out of time", {{.LimitTime = 2, .BattleWaveWinCondition = AllDie}, {Ring(1)}}, false},
        {"held out", {{.BattleWaveWinCondition = Time, .BattleWaveWinConditionValue1 = 2}, {Ring(1)}}, true},
        {"to the last second",
         {{.LimitTime = 2, .BattleWaveWinCondition = Time, .BattleWaveWinConditionValue1 = 2}},
         true},
        {"no boss comes", {{.LimitTime = 2, .BattleWaveWinCondition = BossDie}}, false},
    };
    for (const auto& [what, wave, isWon] : cases) {
        Play({wave});
        // The clocks in these rows end at 2 seconds, so 6 leave room for the battle to finish.
        ASSERT_TRUE(RunUntil([this] { return Battle().State == eBattleState::Finished; }, 6)) << what;
        EXPECT_EQ(Battle().Result.IsBattleResult, isWon) << what;
        // Running out of time is a defeat without the offer of a rebirth.
        EXPECT_TRUE(Screens.Rebirths.empty()) << what;
    }
}

TEST_F(WavesTest, ShapesKeepInsideTheMap) {
    using enum eEnemyRegenType;
    const SpotRegenData around{.TotalRegenCount = 8,
                               .DueTime = 1,
                               .PeriodTime = 3,
                               .RangeMin = 4,
                               .RangeMax = 5,
                               .AngleMax = 360,
                               .RegenCount = 8};
    const SpotRegenData block{.TotalRegenCount = 12, .DueTime = 1, .PeriodTime = 30, .RangeMin = 3, .RangeMax = 4};
    // Two spots close to opposite edges, so that much of each shape would fall outside if it
    // weren't corrected.
    for (const Vec2 corner : {Vec2{49.5f, 49}, {50.1f, -50}}) {
        Play({{{}, {Spawner(HeroAround, around), Spawner(MapBox, block)}}});
        // The spawners wait for a DueTime of 1, so the leader already stands in the corner when
        // they choose their places.
        Leader().WhenTeleport(corner);
        // 8 from the ring and 12 from the block.
        ASSERT_TRUE(AwaitEnemies(20));
        for (const BattleUnitInfo* enemy : Battle().EnemyInfos) {
            EXPECT_TRUE(Battle().IsMapInsidePos(enemy->SetupPosition));
            // Moving a place inside the map must not put the enemy on top of the leader.
            EXPECT_GT((enemy->SetupPosition - Leader().PositionCenter()).Length(), 3.4f);
        }
    }
}

TEST_F(WavesTest, TheLevelControlRaisesWhatTheWaveMakesOfAnEnemyAndTheScore) {
    using enum eStageLevelControlType;
    const auto& controls = Service<StageLevelControlTable>().Values();
    const auto& moreHp =
        *std::ranges::find(controls, IncreaseNormalEmemyHpRate, &StageLevelControlData::LevelControlType);
    const auto& faster =
        *std::ranges::find(controls, IncreaseNormalEmemyMovePowerRate, &StageLevelControlData::LevelControlType);
    Wave wave = Crowd(1);
    wave.Row.MaxHPRateCorrectFactor = 0.5f;
    StageData row = StageOf({wave});
    // The saved choice lists its levels in this order: speed first, then health.
    row.LevelControls = {faster.Index, moreHp.Index};
    const StageData& stage = Add(row);

    auto& settings = Service<LocalSettingsController>();
    auto& player = Service<PlayerDataManager>();
    // The stage, then one level for each control: -1 leaves the speed alone, and 1 is the second
    // level of health, as levels count from zero. That is why Value2 and ScoreFactor2 are expected
    // below.
    const std::string choice = std::to_string(stage.Index) + ",-1,1";
    settings.Save(eLocalSettingType::StageLevelControl, choice);
    EXPECT_TRUE(LevelControl::SavedLevels(stage, player, settings).empty()) << "it has not been won";
    player.Progress->SetupStageInfo(stage.Index, 0, 1);
    // One choice is saved for stage 1 instead of this one, and the other has a level that is no
    // number.
    for (const std::string& ignored : {std::string("1,0,0"), Format("{0},x", stage.Index)}) {
        settings.Save(eLocalSettingType::StageLevelControl, ignored);
        EXPECT_TRUE(LevelControl::SavedLevels(stage, player, settings).empty()) << ignored;
    }
    settings.Save(eLocalSettingType::StageLevelControl, choice);
    Start(stage, Squad());
    ASSERT_TRUE(AwaitEnemies(1));
    // 1500 is the health with the wave's own factor of 0.5 applied; the level control multiplies
    // that result.
    EXPECT_EQ(Battle().EnemyInfos[0]->MaxHp.Value(), (Decimal(1500) * (1 + Decimal(moreHp.Value2))).To());
    EXPECT_EQ(Battle().EnemyInfos[0]->GetAbilityValue(eAbilityType::MovePower), EnemyRow().MovePower);
    Battle().Deaths.KillScore = 1000;
    EXPECT_NEAR(Battle().CalcBattleScore(), 1000 * (1 + moreHp.ScoreFactor2), 1);
}

TEST_F(WavesTest, StraysComeBackThirtyAtATime) {
    Hero();
    std::vector<BattleUnitInfo*> strays;
    // All stand at least 40 away from the origin, well beyond the 17 that counts as near.
    for (int i = 0; i < 30; i++) strays.push_back(&Enemy({float(i), 40}));
    const auto isNear = [](const BattleUnitInfo* it) { return it->Position().Length() < 17; };
    for (BattleUnitInfo* stray : strays) {
        // If the repeated request for the first stray counted, each pass would add two and the
        // thirty would be reached after 15 passes, so this check would fail on the 16th.
        EXPECT_EQ(std::ranges::count_if(strays, isNear), 0);
        Battle().RequestReposition(*strays.front());  // counts once
        Battle().RequestReposition(*stray);
    }
    // The thirtieth different stray releases the whole batch at once, with no frame run in
    // between.
    EXPECT_EQ(std::ranges::count_if(strays, isNear), 30);
}
