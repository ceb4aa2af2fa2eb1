/*
 * Fires the gun in its three modes at dummy enemies and checks where shots begin and point, when
 * the gun counts as in use and when a launch ends. Learn writes a skill as JSON around the fields
 * that a test passes in and attaches it to the hero. Its cooldown of 60 seconds outlasts the waits
 * here, so a further launch needs another Learn.
 */
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct WeaponModes : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero(*Service<ActorTable>().Find(10501));
    // Declared after Test and Hero, because members are initialised in this order and this one
    // uses both.
    WeaponView& Gun = *Hero.AttachWeapon("Gun", Test.Hold("Weapon_Gun"), true);

    // The fields are pasted in after a comma, so they must hold at least one JSON member and no
    // comma at either end.
    SkillLauncher& Learn(const std::string& kind, const std::string& fields) {
        // A missile made from this lasts half a second, which the waits in the tests are measured
        // against.
        Test.Hold("Shot", R"({"MissileExpressV2": {"Triggers": [{"is": "MTDelay", "Duration": 0.5}]}})");
        return Test.Attach(Hero, "{\"" + kind + R"(": {"CoolTimeUnit": {"PeriodTime": 60},
            "TriggerTimeUnit": {"IsCheckWeaponStatus": true},
            "SelectTargetUnit": {"SelectType": "ActorByOwnerNearest", "Distance": 9}, )" +
                                     fields + "}}");
    }
    const std::string Shots = R"("MissileUnit": {"MissileTemplate": "Shot"})";
    BattleUnitInfo& Dummy(Vec2 at) { return Test.Enemy(PlainActor(), at); }
};

TEST_F(WeaponModes, ABurstAimsEachShotAnewAndKeepsItsLastPoint) {
    const SkillLauncher& striker = Learn("ModeStrikerLauncher", Shots + R"(, "FireCount": 3)");
    Test.Run(1);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
    BattleUnitInfo &first = Dummy({4, 0}), &second = Dummy({-5, 0});
    // Killing each target after one shot makes the next shot look for another. The enemy at
    // distance 4 is nearer than the one at 5 and comes first; the third shot finds nobody and
    // keeps to the last point.
    for (BattleUnitInfo* target : {&first, &second}) {
        const size_t before = Test.Shots.size();
        ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() > before; }));
        EXPECT_TRUE(Test.Shots.back().From.Near(Hero.GetWeaponExtraPosition("Fire")));
        Test->Die(&Hero, *target, {.IsDropItem = false});
    }
    Test.Run(0.4);
    EXPECT_TRUE(striker.IsLaunching() && Gun.IsUse) << "the gun is still on its way back";
    Test.Run(0.2);
    EXPECT_FALSE(striker.IsLaunching() || Gun.IsUse);
    ASSERT_EQ(Test.Shots.size(), 3u);
    EXPECT_GT(Test.Shots[0].Direction.X, 0.9f);
    EXPECT_LT(Test.Shots[1].From.X, 0);
    EXPECT_LT(Test.Shots[2].Direction.X, -0.9f);
}

TEST_F(WeaponModes, WhoStandsNearerThanTheMuzzleIsNotShotAtBackwards) {
    Learn("ModeStrikerLauncher", Shots);
    // Seen from the muzzle this enemy lies backwards, towards the hero, yet the shot has to go
    // forwards.
    Dummy({0.9f, 0});
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    EXPECT_GT(Test.Shots[0].Direction.X, 0.9f);
}

TEST_F(WeaponModes, TheSprayKeepsItsDirectionAndTheGunToItself) {
    BattleUnitInfo& enemy = Dummy({0, 6});
    const SkillLauncher& igniter = Learn("ModeIgniterLauncher", Shots + R"(, "FireUnit": {"FireDuration": 0.9})");
    // Learned second, so the spray already has the gun and this one must wait for it.
    const SkillLauncher& striker = Learn("ModeStrikerLauncher", Shots);
    Test.Run(0.1);
    // From straight above to the right, which a spray that aimed anew would follow.
    enemy.WhenTeleport({6, 0});
    Test.Run(0.96);
    ASSERT_EQ(Test.Shots.size(), 4u);
    for (const auto& shot : Test.Shots) EXPECT_GT(shot.Direction.Y, 0.99f);
    EXPECT_TRUE(igniter.IsLaunching() && !striker.IsLaunching());
    // About 1.22 seconds have now passed: the spray of 0.9 is over and the burst has taken the
    // gun.
    Test.Run(0.16);
    EXPECT_TRUE(!igniter.IsLaunching() && striker.IsLaunching());
}

TEST_F(WeaponModes, TheGunComesToRestOnTheSideThatHeFaces) {
    // Straight above, so that the target itself favours neither side.
    Dummy({0, 6});
    for (const float side : {1.f, -1.f}) {
        Hero.LookAt({side * 5, 0});
        Test.Run(0.1);
        const Vec2 rest = Hero.GetWeaponExtraPosition("Fire");
        EXPECT_GT(rest.X * side, 0.5f);
        const SkillLauncher& striker = Learn("ModeStrikerLauncher", Shots);
        Test.Run(0.4);
        EXPECT_GT(Hero.GetWeaponExtraPosition("Fire").X * side, 0.5f) << "shortly before it is back";
        ASSERT_TRUE(Test.RunUntil([&] { return !striker.IsLaunching(); }));
        Test.Run(0.1);
        EXPECT_LT((Hero.GetWeaponExtraPosition("Fire") - rest).Length(), 0.01f);
    }
}

TEST_F(WeaponModes, TheGunTurnsBackTheShorterWay) {
    // Takes the gun, turns it to the target and back and lets it go, so that the rule is also
    // tested for a launcher built from nodes.
    const std::string lob = R"({"LauncherExpress": {
        "MainCooltime": {"PeriodTime": 60},
        "Nodes": [{"is": "LauncherActionSet", "IsAsync": false, "Triggers": [{"is": "LNTMainCooltime"}], "Childs": [
            {"is": "LNRMissileSetTarget_OwnerNearestActor", "Distance": 9},
            {"is": "LNRSetMainCooltime"},
            {"is": "LNRSetMainWeaponUseState", "State": true},
            {"is": "LNRSetRotateMainWeapon2Target"},
            {"is": "LNRSetRotateMainWeapon2Origin"},
            {"is": "LNRSetMainWeaponUseState"}]}]}})";
    for (const float side : {1.f, -1.f}) {
        Hero.LookAt({side * 5, 0});
        Test.Run(0.1);
        // Seen from the origin this is about 21 degrees below the horizontal. On the left that
        // lies just past the half turn, where an angle may change its sign, and a plain blend back
        // to rest could swing the gun some 339 degrees through the other side.
        BattleUnitInfo& enemy = Dummy({side * 4, -1.5f});
        for (const bool isLob : {false, true}) {
            if (isLob)
                Test.Attach(Hero, lob);
            else
                Learn("ModeStrikerLauncher", Shots);
            const auto pointsAway = [&] { return Hero.GetWeaponExtraPosition("Fire").X * side < 0; };
            // False is the good result: the full 0.8 seconds went by and the muzzle did not cross
            // over.
            EXPECT_FALSE(Test.RunUntil(pointsAway, 0.8)) << (isLob ? "after a lob, " : "after a burst, ") << side;
        }
        Test->Die(&Hero, enemy, {.IsDropItem = false});
    }
}

TEST_F(WeaponModes, TheSniperLeavesTheGunFreeAndCoolsDownAfterItsMissile) {
    const BattleUnitInfo& enemy = Dummy({4, 0});
    for (const std::string start : {"Target", "Owner"}) {
        const SkillLauncher& sniper =
            Learn("ModeSniperLauncher",
                  R"("MissileUnit": {"MissileTemplate": "Shot", "MissileStartPositionType": ")" + start + "\"}");
        // After 0.4 seconds the missile is still there, and after 0.6 it is over and the launch
        // with it.
        Test.Run(0.4);
        EXPECT_TRUE(sniper.IsLaunching() && !Gun.IsUse);
        EXPECT_EQ(Test.Shots.back().From, start == "Owner" ? Hero.PositionCenter() : enemy.PositionCenter());
        Test.Run(0.2);
        EXPECT_FALSE(sniper.IsLaunching());
    }
}

TEST_F(WeaponModes, EndWithoutMissilesToo) {
    Dummy({4, 0});
    for (const char* kind : {"ModeIgniterLauncher", "ModeSniperLauncher", "ModeStrikerLauncher"}) {
        // There is no missile to wait for, yet the launch must end and leave the gun free for the
        // next kind.
        const SkillLauncher& launcher = Learn(kind, R"("MissileUnit": {})");
        Test.Run(0.6);
        EXPECT_FALSE(launcher.IsLaunching() || Gun.IsUse) << kind;
        EXPECT_LT(launcher.Cooldown(), 0.1f) << kind;
    }
}

}  // namespace
