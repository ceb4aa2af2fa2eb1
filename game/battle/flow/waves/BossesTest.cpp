/*
 * Plays boss fights from the spawner's firing to the result sent to the server, and sets entries
 * and falls against picks, pauses, rebirths and each other. BossRow and BossWave build the
 * content, AwaitBoss runs until a boss has finished its entry, and Kill fells it. ExpectPlayGoesOn
 * then checks that the shows have let go of everything, or ExpectResult that the battle is
 * decided. A last boss dies in a show of its own, so a test must let time run after the kill. The
 * last tests use a plain battle for creatures that heroes and enemies summon.
 */
#include <gtest/gtest.h>

#include "engine/platform/App.h"
#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestLesson.h"

namespace {

struct BossLessons : LessonTest {
    EnemyRegenData BossRow() {
        ActorData row = EnemyRow();
        row.ActorGrade = eActorGrade::Boss;
        // One boss in all, but the row can fire again every 0.1 seconds while the first is still
        // entering. SpawnBoss has to turn those firings away, or more bosses would queue up.
        SpotRegenData how{.TotalRegenCount = 1, .DueTime = 0.1f, .PeriodTime = 0.1f};  // far shorter than an entry
        how.ActorIndex = Add(row).Index;
        how.RegenCount = 1;
        return Spawner(eEnemyRegenType::Boss, how);
    }
    static Wave BossWave(std::vector<EnemyRegenData> spawners) {
        return {{.LimitTime = 60, .BattleWaveWinCondition = eBattleWaveWinCondition::BossDie},
                std::move(spawners)};
    }
    // Bosses are listed at the end of their entry, so the one returned is past it and can be
    // fought. It throws when none comes within 20 seconds, as there would be nothing to refer to.
    BattleUnitInfo& AwaitBoss(size_t count = 1) {
        if (!RunUntil([&] { return Battle().Bosses.BossInfos.size() >= count; }, 20))
            throw std::runtime_error("no boss has come");
        return *Battle().Bosses.BossInfos[count - 1];
    }
    // Shows stop time, block moving and pause launchers through separate guards. Checking them one
    // by one tells which was not released.
    void ExpectPlayGoesOn() {
        EXPECT_TRUE(Battle().IsInPlay());
        EXPECT_EQ(FrameLoop::Current().TimeScale, 1);
        EXPECT_FALSE(Battle().IsMoveBlocked());
        EXPECT_FALSE(Leader().AreLaunchersPaused());
        EXPECT_FALSE(Battle().FieldOwner->AreLaunchersPaused());
        EXPECT_FALSE(Battle().Bosses.IsLastBossDie);
    }
    void ExpectResult(bool isWon) {
        ASSERT_TRUE(AwaitResult());
        EXPECT_EQ(Screens.Result->IsBattleResult, isWon);
        // The finish must reach the server exactly once, also when victory and defeat fall close
        // together.
        EXPECT_EQ(Game.Server.Bodies("Stage/StageFinish").size(), 1u);
    }
};

TEST_F(BossLessons, ABossWaitsForAnOpenPickAndTheNextPickForTheBoss) {
    EnemyRegenData row = BossRow();
    // The row is kept from firing by itself, so that the test can fire it by hand while a pick is
    // open.
    row.StartTime = 999;
    Play({BossWave({row})});
    Screens.StaysAtPick = true;
    // Enough for two levels at once, 175 for the first and 300 for the second, so a second pick is
    // due as soon as the first is closed.
    Battle().LevelUps.GainExp(175 + 300);
    Run(0.02);
    ASSERT_EQ(Screens.Picks.size(), 1u);
    SpawnRunner runner(row, [](SpawnRunner&) {}, Battle().Fight);
    Battle().Bosses.SpawnBoss(runner);
    Run(10);
    EXPECT_TRUE(Battle().Bosses.BossInfos.empty());

    Screens.StaysAtPick = false;
    // The first pick is closed and the boss's entry has taken the turn. The second pick is due but
    // must not be offered yet, so the count stays at one.
    Run(0.5);
    EXPECT_EQ(Screens.Picks.size(), 1u);
    ASSERT_TRUE(RunUntil([this] { return Battle().LevelUps.ExpLevel == 2; }, 20));
    EXPECT_EQ(Battle().Bosses.BossInfos.size(), 1u);
    ExpectPlayGoesOn();
    Close();  // before the runner goes
}

TEST_F(BossLessons, ABossClearsTheFieldAsItEntersAndItsFallWins) {
    Wave wave = BossWave({BossRow(), Ring(3)});
    // The two rates differ widely to show which one the boss takes: 1500 health comes from the
    // 0.5, while the ordinary enemies' 9 would give 27000.
    wave.Row.BossMaxHPRateCorrectFactor = 0.5f;
    wave.Row.MaxHPRateCorrectFactor = 9;
    Play({wave});
    ASSERT_TRUE(AwaitEnemies(3));
    EXPECT_TRUE(Battle().IsMoveBlocked());
    EXPECT_TRUE(Leader().AreLaunchersPaused());

    BattleUnitInfo& boss = AwaitBoss();
    // The full 60 seconds are left: the wave's clock stood still during the entry.
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime.Value(), 60);
    EXPECT_EQ(boss.UnitType, eUnitType::EnemyBoss);
    EXPECT_EQ(boss.MaxHp.Value(), 1500);
    EXPECT_NEAR((boss.Position() - Leader().Position()).Length(), 4, 0.01);
    Run(5);
    // The one enemy left is the boss itself; the ring of three went during its entry.
    EXPECT_EQ(Battle().EnemyInfos.size(), 1u);
    ExpectPlayGoesOn();

    Kill(boss);
    // After one second time stands still and the boss is still whole. After two it is hidden but
    // not yet disposed of, because it is removed only when the effect has ended and the camera is
    // back.
    Run(1);
    EXPECT_EQ(FrameLoop::Current().TimeScale, 0);
    EXPECT_EQ(boss.View->Object().LocalScale(), Vec3(1, 1, 1));
    Run(1);
    ASSERT_FALSE(boss.IsDisposed());
    EXPECT_EQ(boss.View->Object().LocalScale(), Vec3()) << "it has burst";
    ExpectResult(true);
    EXPECT_TRUE(Battle().Bosses.IsLastBossDie);
    EXPECT_EQ(Battle().Deaths.KillScore, 5500);
    // The three ordinary enemies swept away by the entry are not counted as kills.
    EXPECT_EQ(Count(eBattleEvent::Kill), 1);
}

// Who left from there would lose a battle that is won.
TEST_F(BossLessons, ThereIsNoBreakOnceTheLastBossHasFallen) {
    Screens.StaysPaused = true;
    Play({BossWave({BossRow()}), BossWave({BossRow()})});
    // Asks for a break and tells whether one has begun a frame or so later. It is used for both
    // ways to ask, the button and the app going to the background.
    const auto pauses = [this](const std::function<void()>& ask) {
        ask();
        Run(0.02);
        return Battle().IsPauseBattle();
    };
    const std::function<void()> app = [] {
        Service<App>().Pause();
        Service<App>().Resume();
    };
    const std::function<void()> button = [this] { Battle().PauseBattle(); };
    Kill(AwaitBoss());
    EXPECT_TRUE(pauses(button)) << "another wave comes";
    // The open break would hold the battle up, so it is let go until the first boss is gone and
    // then made to stay again for the second.
    Screens.StaysPaused = false;
    ASSERT_TRUE(RunUntil([this] { return Battle().Bosses.BossInfos.empty(); }, 10));
    Screens.StaysPaused = true;

    BattleUnitInfo& last = AwaitBoss();
    Run(1);
    // The request comes before the blow but within the same frame, and must be dropped once the
    // boss has fallen.
    Battle().PauseBattle();  // in the frame of the deadly blow
    Kill(last);
    Run(0.02);
    EXPECT_FALSE(Battle().IsPauseBattle());
    // Even rounds press the button and odd ones send the app away, every 0.12 seconds until the
    // result is up, so that no moment of the death show lets a break through.
    for (int i = 0; i < 100 && !Screens.Result; i++) {
        EXPECT_FALSE(pauses(i % 2 ? app : button)) << i;
        Run(0.1);
    }
    ExpectResult(true);
}

TEST_F(BossLessons, TheTimeToBeatABossIsThatOfTheWavesClock) {
    StageData stage = StageOf({BossWave({BossRow()})});
    stage.MissionDatas = {{eStageMissionType::BossKillTime, 2}, {eStageMissionType::BossKillTime, 1}};
    Start(Add(stage), Squad());
    BattleUnitInfo& boss = AwaitBoss();
    // At 58 of 60 the boss has taken two seconds. That meets the first mission's limit of 2 and
    // misses the second's limit of 1, so just the lowest bit is set. The entry costs nothing, as
    // the clock stands during it.
    ASSERT_TRUE(RunUntil([this] { return Battle().Waves.BattleWaveLimitRemainTime.Value() == 58; }));
    Kill(boss);
    ExpectResult(true);
    EXPECT_EQ(Battle().Missions.WonBits(), 0b01);
}

TEST_F(BossLessons, NothingIsSeenOfAnUltimateInABosssLastSceneNorAfterTheBattlesEnd) {
    Play({BossWave({BossRow()}), BossWave({BossRow()})});
    SkillData row = Skill();
    row.IsSpecialSkill = true;
    const SkillContext& ultimate = Attach(Leader(), R"({"AttachSkillLauncher": {}})", Add(row)).Context;
    const auto isSeen = [&] { return Battle().EffectAlphaOf(ultimate, {}) > 0; };
    // The first boss leaves another wave to play, so the ultimate must come back after its scene.
    // After the second the battle is over and it stays hidden.
    for (const bool isLast : {false, true}) {
        BattleUnitInfo& boss = AwaitBoss();
        EXPECT_TRUE(isSeen());
        Kill(boss);
        Run(1);
        EXPECT_FALSE(isSeen());
        ASSERT_TRUE(RunUntil([&] { return boss.IsDisposed(); }, 10));
        Run(0.5);
        EXPECT_EQ(isSeen(), !isLast) << "the result comes up over the same field";
    }
}

TEST_F(BossLessons, AnUltimateIsSeenAgainAfterARebirthThatTookLongerThanTheScene) {
    Play({BossWave({BossRow()}), BossWave({BossRow()})});
    SkillData row = Skill();
    row.IsSpecialSkill = true;
    const SkillContext& ultimate = Attach(Leader(), R"({"AttachSkillLauncher": {}})", Add(row)).Context;
    BattleUnitInfo& boss = AwaitBoss();
    Kill(boss);
    Run(1);
    // The state is set by hand so that the scene ends during a rebirth. The effect must return
    // with play even though the battle was not in the Playing state when the scene ended.
    Battle().State = eBattleState::Rebirth;
    ASSERT_TRUE(RunUntil([&] { return boss.IsDisposed(); }, 10));
    Battle().State = eBattleState::Playing;
    EXPECT_GT(Battle().EffectAlphaOf(ultimate, {}), 0);
}

TEST_F(BossLessons, TheSquadsEffectsAreFainterOverABoss) {
    Play({BossWave({BossRow()})});
    const SkillContext plain = Attach(Leader(), R"({"AttachSkillLauncher": {}})").Context;
    const Vec2 place = AwaitBoss().PositionCenter();
    const auto alphaAt = [&](float away) { return Battle().EffectAlphaOf(plain, place + Vec2{away, 0}); };
    // Half strength right over the boss, full strength nine units away. An enemy's own effect at
    // the same spot stays at full strength.
    EXPECT_EQ(alphaAt(0), 0.5f);
    EXPECT_EQ(alphaAt(9), 1);
    EXPECT_EQ(Battle().EffectAlphaOf({&Battle(), &Enemy({5, 5})}, place), 1) << "his warnings are not";
}

TEST_F(BossLessons, AfterABossThatIsNotTheLastTheBattleGoesOn) {
    Wave holdOut = BossWave({BossRow()});
    // This last wave is won by lasting 12 seconds, not by the boss's death. Its boss therefore
    // falls as the last one without ending the battle, and IsLastBossDie has to be taken back
    // after the show.
    holdOut.Row.BattleWaveWinCondition = eBattleWaveWinCondition::Time;
    holdOut.Row.BattleWaveWinConditionValue1 = 12;
    Play({BossWave({BossRow()}), holdOut});
    for (int wave = 1; wave <= 2; wave++) {
        BattleUnitInfo& boss = AwaitBoss();
        EXPECT_EQ(Battle().Waves.CurrentWave(), wave);
        Kill(boss);
        ASSERT_TRUE(RunUntil([&] { return boss.IsDisposed(); }, 10));
        Run(0.5);
        ExpectPlayGoesOn();
    }
    ExpectResult(true);
}

TEST_F(BossLessons, TwoAtOnceEnterInTurnAndBothMustFall) {
    Play({BossWave({BossRow(), BossRow()})});
    // Waits for both to be listed. The second is felled while the first still stands, so the
    // battle must neither end nor stay frozen.
    BattleUnitInfo& second = AwaitBoss(2);
    Kill(second);
    Run(5);
    EXPECT_EQ(Battle().Bosses.BossInfos.size(), 1u);
    ExpectPlayGoesOn();
    Kill(AwaitBoss());
    ExpectResult(true);
}

TEST_F(BossLessons, NoVictoryWhileTheNextBossEnters) {
    Play({BossWave({BossRow(), BossRow()})});
    // The other boss is still on its way in, which makes TakeLastBossDie refuse this one: it dies
    // like an ordinary enemy, and the wave waits for the other.
    Kill(AwaitBoss());
    Run(8);
    ExpectPlayGoesOn();
    Kill(AwaitBoss());
    ExpectResult(true);
}

TEST_F(BossLessons, ABossMayFallInItsOwnEntry) {
    struct SlowEntry final : BattleController {
        using BattleController::BattleController;
        Task<> ShowBossCutSceneUIAsync(BattleUnitInfo& boss, Scope&) override {
            // Kept here because WaitForBossSpawnAsync is not told which boss is entering.
            Entering = &boss;
            co_return;
        }
        Task<> WaitForBossSpawnAsync(Scope& scope) override {
            // A blow for all its health while the entry's show still runs. The death has to wait
            // out the further second, and the kill must still go to the hero.
            Attack(HeroInfo.Value(), *Entering, {Entering->Hp});
            co_await Delay(1, Clock::Game, scope);
        }
        BattleUnitInfo* Entering = nullptr;
    };
    Start<SlowEntry>(Add(StageOf({BossWave({BossRow()})})), Squad());
    ExpectResult(true);
    EXPECT_EQ(Leader().KillCount, 1);
}

TEST_F(BossLessons, AFallWaitsForThePickThatIsOpen) {
    Screens.StaysAtPick = true;
    Play({BossWave({BossRow()})});
    BattleUnitInfo& boss = AwaitBoss();
    Battle().LevelUps.GainExp(LevelUps::GetMaxExpByLevel(0));
    Run(0.1);
    Kill(boss);
    // Five seconds would be ample for the death show, but the open pick holds it back. Closing the
    // pick lets it run and win the battle.
    Run(5);
    EXPECT_FALSE(boss.IsDisposed());
    Screens.StaysAtPick = false;
    ExpectResult(true);
}

TEST_F(BossLessons, TheHeroMayFallDuringTheEntry) {
    Play({BossWave({BossRow()})});
    Run(1);
    // One second in, the entry is still playing. The defeat ends the fight in the middle of it, so
    // the entry must be cleared and the boss must not reach the field.
    Battle().Attack(nullptr, Leader(), {Leader().Hp});
    ExpectResult(false);
    EXPECT_FALSE(Battle().Bosses.IsSpawningBoss());
    EXPECT_TRUE(Battle().EnemyInfos.empty());
}

struct BothFall : BossLessons, testing::WithParamInterface<std::tuple<bool, bool>> {};
// Four cases: either one falls first, with the rebirth taken or refused.
INSTANTIATE_TEST_SUITE_P(InOneFrame, BothFall, testing::Combine(testing::Bool(), testing::Bool()));

TEST_P(BothFall, AndTheRebirthDecides) {
    const auto [isBossFirst, takesRebirth] = GetParam();
    Screens.TakesRebirth = takesRebirth;
    Play({BossWave({BossRow()})});
    BattleUnitInfo& boss = AwaitBoss();
    Run(0.5);
    if (isBossFirst) Kill(boss);
    Battle().Attack(&boss, Leader(), {Leader().Hp});
    if (!isBossFirst) Kill(boss);
    // The order of the two deaths does not matter. With the rebirth the fallen boss counts as a
    // victory; without it the battle is lost although the boss is down.
    ExpectResult(takesRebirth);
}

// --- Summons ---

struct Summoning : testing::Test, TestBattle {
    using TestBattle::Run;
    void Summon(BattleUnitInfo& caller, eSkillEffectType type, Vec2 place = {5, 5}) {
        // EffectFactor carries the index of the actor to summon, so that actor has to be added to
        // the tables first. The creature stays for the 2 seconds of UpkeepTime.
        EffectData effect{.EffectType = type, .EffectFactor = Add(EnemyRow()).Index};
        effect.EffectFactor3 = 0.5f;
        effect.UpkeepTime = 2;
        Apply(caller, BattleTarget::At(place), Add(effect));
    }
};

TEST_F(Summoning, AHerosCreatureLendsItsNumbersForItsTime) {
    BattleHeroInfo& hero = Hero();
    Summon(hero, eSkillEffectType::SummonActor);
    ASSERT_EQ(Battle().HeroSummonInfos.size(), 1u);
    BattleHeroSummonInfo& summon = *Battle().HeroSummonInfos[0]->AsSummon();
    EXPECT_EQ(summon.Position(), Vec2(5, 5));
    EXPECT_EQ(summon.MaxHp.Value(), hero.MaxHp.Value());
    EXPECT_EQ(summon.AttackFactor, Decimal(1.5f));
    Battle().Attack(&summon, Enemy({3, 0}), {30});
    EXPECT_EQ(hero.Damage, 30) << "what it deals is its master's";
    Run(2.1);
    EXPECT_TRUE(Battle().HeroSummonInfos.empty());
}

TEST_F(Summoning, AnEnemyIsNeverCalledBeyondTheMap) {
    Hero();
    // X = 70 lies beyond the map. The creature must still come, but at a place inside.
    Summon(Enemy({3, 0}), eSkillEffectType::SummonActor, {70, 5});
    Run(2);
    ASSERT_EQ(Battle().EnemyInfos.size(), 2u);
    EXPECT_TRUE(Battle().IsMapInsidePos(Battle().EnemyInfos[1]->Position()));
}

TEST_F(Summoning, NobodyComesWhoseCallerIsGoneMeanwhile) {
    Hero();
    // The second round, with both callers alive, proves that 3 seconds are enough for a creature
    // to come, so the empty lists of the first round mean something. The first round leaves nobody
    // behind to disturb the counts.
    for (const bool staysAlive : {false, true}) {
        BattleUnitInfo &hero = HeroAt({-3, 0}), &enemy = Enemy({3, 0});
        Summon(hero, eSkillEffectType::SummonActorHero);
        Summon(enemy, eSkillEffectType::SummonActor);
        // Long enough for the summoning to begin and too short for anyone to have come, so the
        // callers go in between.
        Run(0.1);
        if (!staysAlive) {
            hero.Dispose();
            Battle().Die(nullptr, enemy, {});
        }
        Run(3);
        EXPECT_EQ(Battle().HeroSummonInfos.size(), staysAlive ? 1u : 0u);
        // Two are the caller and its creature.
        EXPECT_EQ(Battle().EnemyInfos.size(), staysAlive ? 2u : 0u);
    }
}

}  // namespace
