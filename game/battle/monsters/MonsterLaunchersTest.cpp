#include <gtest/gtest.h>

#include "engine/base/Directions.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/view/fx/Indicators.h"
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
        Launcher = Attach(Monster, "{\"" + kind + "\": {" + fields + "}}", Skill({}, false));
    }
    void GiveShooter(const std::string& kind, const std::string& fields) {
        Give(kind, R"("MissileUnit": {"MissileTemplate": "Pellet"}, )" + fields);
    }
    void GiveShelling(const std::string& kind, const std::string& fields) {
        GiveShooter(kind, R"("SelectTargetUnit": {"SelectType": "MainHero"}, )" + fields);
    }
    static double Now() { return FrameLoop::Current().Now(Clock::Game); }
    Task<> UseAsync() {
        Began = Now();
        if (co_await Launcher->ManualUseAsync(Battle().Life)) Took = Now() - Began;
    }
    void Use() { Battle().Life.Start(UseAsync()); }
    template <class Mark = IndicatorBase>
    auto Marks() {
        return Battle().Root().GetAllBelow<Mark>();
    }
    double SecondsBetween(size_t first, size_t second) { return Shots.at(second).Time - Shots.at(first).Time; }
};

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

TEST_F(MonsterAttack, ASecondUseEndsTheFirst) {
    GiveShelling("NormalEnemyMissileLauncher", R"("RepeatCountList": [{"Delay": 1}, {"Delay": 1}])");
    Use();
    Run(0.5);
    Use();
    Run(3);
    EXPECT_EQ(Shots.size(), 3u);
    EXPECT_FALSE(Launcher->IsLaunching());
}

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
    const struct {
        const char *Kind, *Fields;
        size_t MarksAtOnce;
        double FirstShot, Takes;
    } cases[] = {
        {"BossCircleMissileLauncher", R"("shotRepeatDelay": 0.009)", 5, 0.25, 2},
        {"BossCircleMissileLauncher", R"("shotRepeatDelay": 0.3)", 1, 0.25, 3.5},
        {"BossDirectMissileLauncher", R"("IndicatorUnit": {"FireActionTiming": 7})", 5, 1, 2},
        {"BossDirectMissileLauncher", R"("IndicatorUnit": {"IndicatorAddressCount": 0})", 0, 0, 2},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Fields);
        GiveShelling(it.Kind, std::string(R"("FireCount": 5, )") + it.Fields);
        Shots.clear();
        Use();
        EXPECT_EQ(Marks().size(), it.MarksAtOnce);
        ASSERT_TRUE(RunUntil([this] { return !Shots.empty(); }, 5));
        EXPECT_NEAR(Now() - Began, it.FirstShot, 0.05);
        Run(4);

        EXPECT_NEAR(Took.value_or(0), it.Takes, 0.05);
        EXPECT_TRUE(Marks().empty());
        EXPECT_EQ(Shots.size(), 5u);
        for (const Shot& shot : Shots)
            EXPECT_NEAR((shot.Target.Position() - Leader.PositionCenter()).Length(), 1.75, 1.25);
    }
}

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

TEST_F(MonsterAttack, APullEndsWithItsMark) {
    GiveShelling("BossDirectMissileLauncher", R"("MinDist": 2, "MaxDist": 2, "IndicatorUnit":
        {"IndicatorRadius": 3, "IndicatorDuration": 5, "IsBlackHoleOn": true, "BlackHoleMovePower": 10})");
    Use();
    IndicatorBase& mark = *Marks().at(0);
    const Vec2 center = mark.Object().Position().XY();
    Run(0.5);
    EXPECT_GT(Leader.Position().Length(), 0.2);
    EXPECT_TRUE(Leader.Position().Normalized().Near(center.Normalized()));

    mark.Object().Destroy();
    Run(2);
    const Vec2 rest = Leader.Position();
    Run(1);
    EXPECT_NEAR((Leader.Position() - rest).Length(), 0, 0.01);
}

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

    const Vec2 aim = Leader.PositionCenter();
    Run(0.6);
    Leader.WhenTeleport({0, 0});
    Run(1);
    ASSERT_EQ(Shots.size(), 3u);
    for (const Shot& shot : Shots) EXPECT_EQ(shot.Target.Position(), aim);
    EXPECT_NEAR(Took.value_or(0), 1.6, 0.05);
}

}  // namespace
