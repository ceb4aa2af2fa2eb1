/*
 * Plays hits, deaths and defeats in a running battle and checks the events, scores and screens
 * that come of them. The fixture supplies heroes with 1000 Hp, a list of published events and
 * screens that record what they were asked to show. Time is stepped on with Run, so the seconds
 * given there depend on the pauses of the last scene in Defeat.
 */
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/core/TimeController.h"
#include "game/testing/TestLesson.h"

using DeathsTest = LessonTest;

// Kills three enemies, where the last hit decides about overkill: 249 * 4 falls short of 1000 Hp,
// 250 * 4 reaches it and adds a tenth to the score.
TEST_F(DeathsTest, AKillIsToldBeforeItsHitAndCreditedToTheHero) {
    struct Case {
        eActorGrade Grade;
        int64_t LastHit;
        float Score;
    };
    BattleHeroInfo& hero = Hero();
    for (const auto [grade, lastHit, score] : {Case{eActorGrade::None, 249, 10}, Case{eActorGrade::None, 250, 11},
                                               Case{eActorGrade::Elite, 250, 550}}) {
        ActorData row = EnemyRow();
        row.ActorGrade = grade;
        BattleUnitInfo& enemy = Enemy(row, {2, 0});
        Battle().Deaths.KillScore = 0;
        Battle().Attack(&hero, enemy, {1000 - lastHit});
        Events.clear();
        Battle().Attack(&hero, enemy, {lastHit});
        // The enemy is gone by now, so this adds neither an event nor damage; the sum of 3000
        // below depends on it.
        Battle().Attack(&hero, enemy, {1});

        using enum eBattleEvent;
        EXPECT_TRUE(std::ranges::equal(Events, std::array{AttackStart, Kill, Damaged}, {}, &BattleEvent::Kind));
        EXPECT_EQ(Battle().Deaths.KillScore, score);
        EXPECT_TRUE(enemy.IsDisposed() && Battle().EnemyInfos.empty());
    }
    EXPECT_EQ(hero.KillCount, 3);
    EXPECT_EQ(hero.Damage, 3000);
    EXPECT_EQ(hero.Mana.Value(), 30);
}

TEST_F(DeathsTest, AHookChangesAHitOrCancelsItUntold) {
    BattleHeroInfo& hero = Hero();
    // Of 100 nothing remains, so that hit ends before AttackStart; of 130 there are 30 left, which
    // take 1000 Hp to 970.
    Battle().AssignProcAttackDamage([](auto*, auto&, DamageInfo hit) { return hit.Damage - 100; }, Battle().Life);
    Battle().Attack(nullptr, hero, {100});
    EXPECT_EQ(Count(eBattleEvent::AttackStart), 0);
    Battle().Attack(nullptr, hero, {130});
    EXPECT_EQ(hero.Hp.Value(), 970);
    EXPECT_EQ(Events.back().Damage.Damage, 30);
}

TEST_F(DeathsTest, OneRebirthRaisesAllWhoFellTogetherAndTheNextDeathLoses) {
    BattleHeroInfo &leader = Hero(), &follower = HeroAt({2, 0});
    Screens.TakesRebirth = true;
    Kill(follower);
    // The offer for the follower is still open, so this death is counted but opens no second one.
    Kill(leader);
    EXPECT_TRUE(Battle().IsMoveBlocked() && Service<TimeController>().HoldsPlay());
    Run(0.1);
    EXPECT_EQ(Screens.Rebirths, std::vector{eBattleRebirthType::Ad});
    EXPECT_FALSE(Battle().IsMoveBlocked() || Service<TimeController>().HoldsPlay());

    Kill(leader);  // nothing reaches it for three seconds
    EXPECT_EQ(leader.Hp + follower.Hp, 2000);
    Run(3);
    // The one paid offer is spent, so this fall goes straight to Lose, and the leader is disposed
    // along with the follower when the scene ends.
    Kill(follower);
    ASSERT_TRUE(AwaitResult());
    EXPECT_FALSE(Screens.Result->IsBattleResult);
    EXPECT_EQ(Screens.Rebirths.size(), 1u);
    EXPECT_TRUE(leader.IsDisposed());
}

TEST_F(DeathsTest, NothingIsSeenOfAnUltimateInTheLastSceneOfADefeat) {
    SkillData row = Skill();
    row.IsSpecialSkill = true;
    const SkillContext& ultimate = Attach(Hero(), R"({"AttachSkillLauncher": {}})", Add(row)).Context;
    Kill(*ultimate.Owner);
    Run(0.1);
    EXPECT_EQ(Battle().EffectAlphaOf(ultimate, {}), 0);
}

TEST_F(DeathsTest, AFallenSquadLeavesNothingBehindButTheNamesOfItsSkills) {
    BattleHeroInfo &leader = Hero(), &called = HeroAt({2, 0}), &teacher = HeroAt({-2, 0});
    Battle().HeroInfos.Remove(&called);
    Battle().HeroSummonInfos.Add(&called);
    Battle().HeroInfos.Remove(&teacher);
    Battle().TeacherInfos.Add(&teacher);
    const Ref begun = Attach(leader, R"({"AttachSkillLauncher": {}})");
    const Ref monitor = Attach(*Battle().FieldOwner, *Service<SkillTable>().Find(MonsterLimiter::PenaltySkill));
    const Ref warning = Battle().Make<IndicatorCircle>(Hold("IndicatorCircle"));
    warning->Setup({}, 1, 60, 60);
    Kill(leader);
    Run(0.1);
    EXPECT_FALSE(warning);
    EXPECT_TRUE(begun && monitor) << "while the last words are said";
    // With one hero in HeroInfos the field is left after 0.2 + 1 seconds and the leader disposed a
    // second later; 1.7 seconds fall between the two.
    Run(1.6);
    EXPECT_FALSE(begun || monitor);
    for (const BattleHeroInfo* gone : {&leader, &called, &teacher})
        EXPECT_EQ(gone->View->Object().LocalScale(), Vec3());
    EXPECT_EQ(leader.SkillLaunchers.size(), 1u);
}

TEST_F(DeathsTest, ALateKillTurnsNoDefeatIntoAVictory) {
    Play({Crowd(1)});
    ASSERT_TRUE(AwaitEnemies(1));
    Run(0.1);
    Kill(Leader());
    KillAll();
    ASSERT_TRUE(AwaitResult());
    EXPECT_FALSE(Screens.Result->IsBattleResult);
    EXPECT_EQ(Service<Battles>().StageAfterAction, eStageAfterAction::Giveup);
}

TEST_F(DeathsTest, AWinScoresForTheTimeLeftUpToAShareOfTheClearScore) {
    StageData stage = StageOf({{{.LimitTime = 40}}});
    // The clear reward caps the bonus at 15 % of 1000, so a win makes 520 + 150 = 670; the reward
    // of 300 has no say in it.
    stage.StageFixRewards = {{.Score = 300}, {.Score = 1000, .IsClear = true}};
    Start(Add(stage), Squad());
    Battle().Deaths.KillScore = 520;
    EXPECT_EQ(Battle().CalcBattleScore(), 520) << "of a defeat";
    Battle().Result.IsBattleResult = true;
    EXPECT_EQ(Battle().CalcBattleScore(), 670);
    Run(38.5);
    // So little time is left that the bonus, now 100, lies under its cap.
    EXPECT_EQ(Battle().CalcBattleScore(), 620);
}
