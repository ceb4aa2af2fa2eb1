/*
 * Tests the attacks of monsters and bosses one use at a time. A launcher is built from JSON and
 * attached to an enemy, Use starts it in the life of the battle, and simulated time then runs on.
 * The tests compare the recorded shots, the warning marks on the field and the duration of the use
 * with times worked out from the fields. Between steps they move the hero or remove the attacker,
 * to show at which moment an attack fixes its aim and what survives its end.
 */
#include <gtest/gtest.h>

#include "engine/base/math/Directions.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattle.h"

namespace {

// A hero at the origin, and an enemy whose attack the test uses in place of an AI.
struct MonsterAttack : testing::Test, TestBattle {
    using TestBattle::Run;
    BattleHeroInfo& Leader = Hero();
    BattleUnitInfo& Monster = Enemy({6, 0});
    Ref<SkillLauncher> Launcher;
    double Began = 0;
    std::optional<double> Took;

    MonsterAttack() {
        Hold("Pellet", R"({"MissileExpressV2": {"Triggers": [{"is": "MTMoveTargetBody", "Duration": 0.1}]}})");
    }
    void Give(const std::string& kind, const std::string& fields) {
        // The skill has no effects, so what these tests observe is shots, marks, movement and
        // times.
        Launcher = Attach(Monster, "{\"" + kind + "\": {" + fields + "}}", Skill({}, false));
    }
    // The missile's field ends in a comma, so the caller has to pass at least one more field,
    // without a comma in front.
    void GiveShooter(const std::string& kind, const std::string& fields) {
        Give(kind, R"("MissileUnit": {"MissileTemplate": "Pellet"}, )" + fields);
    }
    void GiveShelling(const std::string& kind, const std::string& fields) {
        GiveShooter(kind, R"("SelectTargetUnit": {"SelectType": "MainHero"}, )" + fields);
    }
    static double Now() { return FrameLoop::Current().Now(Clock::Game); }
    Task<> UseAsync() {
        Began = Now();
        // Took is written only when the use reports true, and it then holds game seconds since the
        // latest Use.
        if (co_await Launcher->ManualUseAsync(Battle().Life)) Took = Now() - Began;
    }
    void Use() { Battle().Life.Start(UseAsync()); }
    template <class Mark = IndicatorBase>
    auto Marks() {
        return Battle().Root().GetAllBelow<Mark>();
    }
    // A shot's time counts from the start of the battle but Began is a reading of the game clock,
    // so the battle's start has to be added first.
    double SinceUse(const Shot& shot) { return Battle().BattleStartTime + shot.Time - Began; }
    double SecondsBetween(size_t first, size_t second) { return Shots.at(second).Time - Shots.at(first).Time; }
};

// From (6, 0) the hero at the origin lies at 180 degrees. Three shots 15 degrees apart would span
// 30, so MaxAngle narrows them to 20 in all: 170, 180 and 190. The second fan adds 30 to the same
// aim, although the hero has moved by then. The delays of 0.2 and 0.5 s add up to a use of 0.7 s.
TEST_F(MonsterAttack, FansKeepTheirAimAndTheirTimes) {
    GiveShelling("NormalEnemyMissileLauncher", R"("FireCount": 3, "FireUnit": {"Angle": 15, "MaxAngle": 20},
        "RepeatCountList": [{"Delay": 0.2}, {"Delay": 0.5, "AngleOffset": 30}])");
    Use();
    Run(0.1);
    Leader.WhenTeleport({6, 6});
    Run(1);

    const float angles[] = {170, 180, 190, 200, 210, 220};
    ASSERT_EQ(Shots.size(), 6u);
    for (size_t i = 0; i < 6; i++)
        EXPECT_NEAR(AngleOf(Shots[i].Target.Position() - Monster.PositionCenter()), angles[i], 0.1) << i;
    EXPECT_NEAR(SecondsBetween(0, 3), 0.2, 0.03);
    EXPECT_NEAR(Took.value_or(0), 0.7, 0.05);
}

// The first use fires at once and is ended at 0.5 s, before its second shot is due at 1 s. The new
// use fires both of its own, which makes three shots and not four.
TEST_F(MonsterAttack, ASecondUseEndsTheFirst) {
    GiveShelling("NormalEnemyMissileLauncher", R"("RepeatCountList": [{"Delay": 1}, {"Delay": 1}])");
    Use();
    Run(0.5);
    Use();
    Run(3);
    EXPECT_EQ(Shots.size(), 3u);
    EXPECT_FALSE(Launcher->IsLaunching());
}

// At a distance of 6 the hero is beyond the range of 4, and at 3 he is within it. After the shot
// the launcher is still cooling down at 1.9 s and ready again at 2.1 s.
TEST_F(MonsterAttack, TheSimpleShotHasItsRangeAndItsCooldown) {
    Give("EnemyNormalMissileLauncher", R"("MissileAddress": "Pellet", "Distance": 4, "CoolTime": 2)");
    EXPECT_FALSE(Launcher->IsManualUsable());
    Monster.WhenTeleport({3, 0});
    Run(0.1);
    ASSERT_TRUE(Launcher->IsManualUsable());
    Use();
    Run(1.9);
    ASSERT_EQ(Shots.size(), 1u);
    EXPECT_EQ(Shots[0].Target.Unit(), &Leader);
    EXPECT_FALSE(Launcher->IsManualUsable());
    Run(0.2);
    EXPECT_TRUE(Launcher->IsManualUsable());
}

TEST_F(MonsterAttack, CirclesWarnAndFireAtTheirTime) {
    // A delay of 0.009 s puts all five marks down at once, while 0.3 s leaves one at first and
    // lengthens the use by 5 * 0.3 s, from 2 to 3.5 s. A FireActionTiming of 7 s does not hold the
    // shot back that long: it comes after 1 s. Without a warning the shots come at once, but the
    // use still takes its 2 s.
    const struct {
        const char *Kind, *Fields;
        size_t MarksAtOnce;
        double FirstShot, Takes;
    } cases[] = {
        {"BossCircleMissileLauncher", R"("shotRepeatDelay": 0.009)", 5, 0.25, 2},
        {"BossCircleMissileLauncher", R"("shotRepeatDelay": 0.3)", 1, 0.25, 3.5},
        {"BossDirectMissileLauncher", R"("IndicatorUnit": {"FireActionTiming": 7})", 5, 1, 2},
        {"BossDirectMissileLauncher", R"("IndicatorUnit": {"Warns": false})", 0, 0, 2},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Fields);
        GiveShelling(it.Kind, std::string(R"("FireCount": 5, )") + it.Fields);
        Shots.clear();
        Use();
        // No time has run since Use, so this counts the marks laid down before the attack first
        // waits.
        EXPECT_EQ(Marks().size(), it.MarksAtOnce);
        ASSERT_TRUE(RunUntil([this] { return !Shots.empty(); }, 5));
        EXPECT_NEAR(Now() - Began, it.FirstShot, 0.05);
        Run(4);

        EXPECT_NEAR(Took.value_or(0), it.Takes, 0.05);
        EXPECT_TRUE(Marks().empty());
        EXPECT_EQ(Shots.size(), 5u);
        // This accepts targets between 0.5 and 3 units from the hero.
        for (const Shot& shot : Shots)
            EXPECT_NEAR((shot.Target.Position() - Leader.PositionCenter()).Length(), 1.75, 1.25);
    }
}

// The boss dies at 0.1 s, before a circle's first shot would come at 0.25 s. Both marks are still
// there at 0.6 s and have run out by 1.6 s.
TEST_F(MonsterAttack, AWarningOutlastsItsBossButFiresNothing) {
    GiveShelling("BossCircleMissileLauncher", R"("FireCount": 2)");
    Use();
    Run(0.1);
    Battle().Die(nullptr, Monster, {});
    Run(0.5);
    EXPECT_EQ(Marks().size(), 2u);
    Run(1);
    EXPECT_TRUE(Marks().empty());
    EXPECT_TRUE(Shots.empty());
}

// Equal distances put the mark exactly 2 units off, and its radius of 3 therefore covers the hero.
// He must be drawn along the line from the origin to its centre.
TEST_F(MonsterAttack, APullEndsWithItsMark) {
    GiveShelling("BossDirectMissileLauncher", R"("MinDist": 2, "MaxDist": 2, "IndicatorUnit":
        {"IndicatorRadius": 3, "IndicatorDuration": 5, "IsBlackHoleOn": true, "BlackHoleMovePower": 10})");
    Use();
    IndicatorBase& mark = *Marks().at(0);
    const Vec2 center = mark.Object().Position().XY();
    Run(0.5);
    EXPECT_GT(Leader.Position().Length(), 0.2);
    EXPECT_TRUE(Leader.Position().Normalized().Near(center.Normalized()));

    // The mark would last 5 s by itself, and the test ends after 3.5 s, so it is the destruction
    // that stops the pull. The 2 s let the hero come to rest before he is measured.
    mark.Object().Destroy();
    Run(2);
    const Vec2 rest = Leader.Position();
    Run(1);
    EXPECT_NEAR((Leader.Position() - rest).Length(), 0, 0.01);
}

// The lane is 8 long and points from (6, 0) straight up at the moved hero, so its middle lies at
// (6, 4). It is half full after 0.5 s and full after 1 s, well before the TargetingDuration of 5 s
// has passed.
TEST_F(MonsterAttack, TheLaneFollowsTheHeroUntilItIsFull) {
    GiveShooter("BossFollowHeroMissileLauncher", R"("TargetingDuration": 5, "FireCount": 3, "MissileDelay": 0.2,
        "IndicatorUnit": {"IndicatorLength": [8, 1]})");
    Use();
    Leader.WhenTeleport({6, 5});
    Run(0.5);
    IndicatorRect& lane = *Marks<IndicatorRect>().at(0);
    const Vec2 way = lane.ScaleObject->GetAllBelow<SpriteRenderer>().at(0)->Object().Position().XY();
    EXPECT_NEAR((way - Vec2{6, 4}).Length(), 0, 0.01);
    EXPECT_NEAR(lane.FillRect->LocalScale().X, 0.5, 0.03);
    EXPECT_TRUE(Shots.empty());

    // The hero leaves at 1.1 s, when the lane is already full, so the shots that follow must still
    // go to the place taken here. Three delays of 0.2 s after the first second give 1.6 s.
    const Vec2 aim = Leader.PositionCenter();
    Run(0.6);
    Leader.WhenTeleport({0, 0});
    Run(1);
    ASSERT_EQ(Shots.size(), 3u);
    for (const Shot& shot : Shots) EXPECT_EQ(shot.Target.Position(), aim);
    EXPECT_NEAR(Took.value_or(0), 1.6, 0.05);
}

// A wave fires 1 s after its mark. The first one holds the next back by 0.5 s; the second has no
// IsDelay, so its 9 s are ignored and the third comes along with it, both firing at 1.5 s. The
// next pattern begins only then and fires at 2.5 s.
TEST_F(MonsterAttack, WavesRunAlongTheMapPatternByPattern) {
    GiveShooter("BossFieldWaveLauncher", R"("patternGroup": [
        {"wavePattern": [{"StartPositionRate": [-0.2, 1.5], "EndPositionRate": [1, 0.5], "IsDelay": true, "DelayTime": 0.5},
                         {"DelayTime": 9}, {}]},
        {"wavePattern": [{}]}])");
    Use();
    EXPECT_EQ(Marks().size(), 1u);
    Run(3);
    ASSERT_EQ(Shots.size(), 4u);
    // The end rates 1 and 0.5 stand for the right edge of the map, at 50, and the middle of its
    // height, at 0.
    EXPECT_EQ(Shots[0].Target.Position(), Vec2(50, 0));
    const double times[] = {1, 1.5, 1.5, 2.5};
    for (size_t i = 0; i < 4; i++) EXPECT_NEAR(SinceUse(Shots[i]), times[i], 0.07) << i;
    EXPECT_NEAR(Took.value_or(0), 2.5, 0.07);
}

// The second use comes at 0.5 s, while the first still warns. Two shots mean that the first use
// fired all the same, and one means that the new use took its place. In the second half the
// launcher itself is destroyed during the warning, and the count must not grow for any of the
// kinds.
TEST_F(MonsterAttack, WhichWarnedShotsOutlastANewUseAndNoneTheBoss) {
    const struct {
        const char *Kind, *Fields;
        size_t Shots;
    } cases[] = {
        {"BossFieldWaveLauncher", R"("patternGroup": [{"wavePattern": [{"EndPositionRate": [1, 1]}]}])", 2},
        {"BossGiantSnakeLauncher", R"("IndicatorUnit": {"FireActionTiming": 1})", 2},
        {"MachinaLaserLauncher", R"("IndicatorUnit": {"IndicatorLength": [5, 1]})", 1},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Kind);
        GiveShooter(it.Kind, it.Fields);
        Shots.clear();
        Use();
        Run(0.5);
        Use();
        Run(3);
        EXPECT_EQ(Shots.size(), it.Shots);

        Use();
        Run(0.5);
        Launcher->Object().Destroy();
        Run(3);
        EXPECT_EQ(Shots.size(), it.Shots);
    }
}

// With 0.3 s between them, the last of four lasers comes three delays after the first, at 1.9 s,
// and the use takes four delays more than its 2 s. A delay of 0.005 s counts for nothing here.
// Without a warning the lasers fire at once, yet the use stays at 2 s.
TEST_F(MonsterAttack, LasersKeepToTheirAnglesAndTimes) {
    const struct {
        const char* Fields;
        double FirstShot, LastShot, Takes;
    } cases[] = {
        {R"("shotRepeatDelay": 0.005)", 1, 1, 2},
        {R"("shotRepeatDelay": 0.3)", 1, 1.9, 3.2},
        {R"("IndicatorUnit": {"Warns": false})", 0, 0, 2},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Fields);
        GiveShooter("MachinaLaserLauncher", std::string(R"("FireCount": 4, )") + it.Fields);
        Shots.clear();
        Use();
        Run(4);
        ASSERT_EQ(Shots.size(), 4u);
        EXPECT_NEAR(SinceUse(Shots[0]), it.FirstShot, 0.07);
        EXPECT_NEAR(SinceUse(Shots[3]), it.LastShot, 0.07);
        EXPECT_NEAR(Took.value_or(0), it.Takes, 0.07);
        // The lasers point level or downwards, whatever their angle.
        for (const Shot& shot : Shots) EXPECT_LE(shot.Target.Position().Y, Monster.PositionCenter().Y);
    }
}

// The hero goes straight above the boss while it still turns, and far to the left at 0.7 s, after
// the 0.5 s of turning. The dash must still go up, with X unchanged. At a speed of 3 for 0.5 s it
// covers about 1.5 units, and the use ends at 1.5 s.
TEST_F(MonsterAttack, TheDashKeepsTheDirectionThatItHadWhenItStoppedTurning) {
    Give("VartaDashLauncher", R"("SelectTargetUnit": {"SelectType": "MainHero"}, "TargetingDuration": 0.5,
        "DashSpeed": 3, "DashDuration": 0.5)");
    Use();
    Leader.WhenTeleport({6, 30});
    Run(0.7);
    Leader.WhenTeleport({-20, 0});
    EXPECT_EQ(Monster.Position(), Vec2(6, 0));
    ASSERT_TRUE(RunUntil([this] { return Took.has_value(); }, 2));
    EXPECT_NEAR(*Took, 1.5, 0.05);
    const Vec2 end = Monster.Position();
    EXPECT_NEAR(end.X, 6, 0.01);
    EXPECT_GT(end.Y, 1);
    Run(1);
    EXPECT_LT(Monster.Position().Y, end.Y + 1.5);  // it only slides out
}

// Two shots 20 degrees apart lie 10 to either side of the offset: 10 and 30 around 20, then 110
// and 130 around 120. The offsets count from angle 0, not from the hero, and do not add up from
// fan to fan.
TEST_F(MonsterAttack, TurningFansComeFromABossThatFollowsUntilTheLast) {
    Give("BossRotateMissileLauncher", R"("FireCount": 2, "FireUnit": {"Angle": 20},
        "MissileUnit": {"MissileTemplate": "Pellet", "MissileSetType": "Direction"}, "FollowTargetUnit": {"IsFollow": true},
        "RepeatCountList": [{"Delay": 0.5, "AngleOffset": 20}, {"Delay": 0.5, "AngleOffset": 120}])");
    Use();
    Run(2);
    const float angles[] = {10, 30, 110, 130};
    ASSERT_EQ(Shots.size(), 4u);
    for (size_t i = 0; i < 4; i++) EXPECT_NEAR(AngleOf(Shots[i].Direction), angles[i], 0.1) << i;
    EXPECT_LT(Shots[2].Target.Position().X, Shots[0].Target.Position().X - 2);
    EXPECT_NEAR(Took.value_or(0), 1, 0.05);
    // The use ended after two delays of 0.5 s, so a second later the boss must not have walked any
    // farther.
    const float rest = Monster.Position().X;
    Run(1);
    EXPECT_NEAR(Monster.Position().X, rest, 0.01);
}

TEST_F(MonsterAttack, WhoWalkedForAnAttackStandsStillAfterIt) {
    ActorData row = EnemyRow();
    row.Address = "Monster_Hailbrute";
    // At a distance of 9 he still has a way to go after 0.5 s, when the test looks for his run.
    BattleUnitInfo& brute = Enemy(row, {0, 9});
    Launcher = Attach(brute, R"({"BossRotateMissileLauncher": {"MissileUnit": {"MissileTemplate": "Pellet"},
        "FollowTargetUnit": {"IsFollow": true}, "RepeatCountList": [{"Delay": 1}]}})",
                      Skill({}, false));
    Use();
    Run(0.5);
    EXPECT_EQ(brute.View->GetAnimator()->Get("IsRun"), 1);
    ASSERT_TRUE(RunUntil([this] { return Took.has_value(); }, 5));
    EXPECT_EQ(brute.View->GetAnimator()->Get("IsRun"), 0);
}

// Hailbrute's clip "Skill" hits after 0.78 s; his "Touch" has no hit, and ends after 1.3 s.
TEST_F(MonsterAttack, StrikesComeWithTheHitOfTheClipOrAtItsEnd) {
    ActorData row = EnemyRow();
    row.Address = "Monster_Hailbrute";
    BattleUnitInfo& brute = Enemy(row, {0, 9});
    // Times here build on the hit at 0.78 s. The snake adds its timing of 0.5 s and fires at 1.28
    // s, and the confusion adds its mark of 1.5 s and fires at 2.28 s. The rock spin ends its use
    // at once and leaves the clip to strike later, while the summoning waits for the strike and
    // ends with it.
    const struct {
        std::string Kind, Fields;
        size_t Shots;
        double FirstShot, Takes;
    } cases[] = {
        {"BossRockSpinLauncher", R"("FireCount": 5)", 5, 0.78, 0},
        {"BossRockSpinLauncher", R"("AnmPlayUnit": {"AnimationName": "Touch"})", 1, 1.3, 0},
        {"BossGiantSnakeLauncher", R"("IndicatorUnit": {"FireActionTiming": 0.5})", 1, 1.28, 0.88},
        {"IraConfusionLauncher", R"("IndicatorUnit": {"IndicatorDuration": 1.5})", 1, 2.28, 2.28},
        {"BarbarossaSummonLauncher", R"("FireCount": 3)", 3, 0.78, 0.78},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Kind + it.Fields);
        const std::string fields = R"("MissileUnit": {"MissileTemplate": "Pellet"}, )" + it.Fields;
        Launcher = Attach(brute, "{\"" + it.Kind + "\": {" + fields + "}}", Skill({}, false));
        Shots.clear();
        Use();
        Run(4);
        ASSERT_EQ(Shots.size(), it.Shots);
        EXPECT_NEAR(SinceUse(Shots[0]), it.FirstShot, 0.08);
        // Two cases expect a duration of 0, so the default is 9: with 0, a first use that never
        // finished would pass.
        EXPECT_NEAR(Took.value_or(9), it.Takes, 0.08);
    }
}

// The same slow is put on the hero by skills of the groups 8 and 7. The skill that removes it is
// another row of group 7, so neither the effect nor the skill itself can tell which to take off;
// the group has to.
TEST_F(MonsterAttack, OneSkillTakesOffWhatAnotherOfItsGroupPutOn) {
    const EffectData& slow = Add(EffectData{.EffectType = eSkillEffectType::CorrectAbilityRateUpkeepEffect,
                                            .EffectFactor = 2,
                                            .EffectFactor2 = -0.1f,
                                            .UpkeepTime = -1});
    const auto inGroup = [&](int32_t group) -> const SkillData& {
        SkillData row = Skill({slow.Index});
        row.Index = 0;
        row.Group = group;
        return Add(row);
    };
    const SkillData& theirs = inGroup(8);
    Apply(Monster, Leader, slow, &theirs);
    // This begins in the middle of a name: it completes both BossUpkeepEffectActive and
    // BossUpkeepEffectDisable to the kind's full name and closes the JSON.
    const std::string atLeader = R"(Launcher": {"SelectTargetUnit": {"SelectType": "MainHero"}}})";
    Launcher = Attach(Monster, "{\"BossUpkeepEffectActive" + atLeader, inGroup(7));
    Use();
    EXPECT_EQ(Leader.UpkeepEffects().size(), 2u);
    Launcher = Attach(Monster, "{\"BossUpkeepEffectDisable" + atLeader, inGroup(7));
    Use();
    EXPECT_FALSE(Launcher->IsLaunching());
    ASSERT_EQ(Leader.UpkeepEffects().size(), 1u);
    EXPECT_EQ(Leader.UpkeepEffects()[0]->Context.Skill, &theirs);
}

}  // namespace
