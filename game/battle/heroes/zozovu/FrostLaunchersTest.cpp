/*
 * Runs the staff and dragon launchers in a simulated battle and checks who holds the weapon, where
 * shots start and when a launch is over. Some tests take a row of the skill table by its group;
 * others write the launcher as JSON with just the fields they need.
 */
#include "game/battle/core/bases/WeaponView.h"
#include "game/testing/TestBattle.h"

namespace {

struct FrostSkills : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Zozovu = Test.Hero(*Service<ActorTable>().Find(10001));

    // Alters its own copy of the common enemy row, with health enough to outlast the skills.
    BattleUnitInfo& Dummy(Vec2 at) {
        ActorData row = TestBattle::EnemyRow();
        row.MaxHp = 1'000'000;
        return Test.Enemy(row, at);
    }
};

}  // namespace

TEST_F(FrostSkills, ASwingThatIsCutShortLeavesTheWeaponToTheNext) {
    Zozovu.AttachWeapon("Staff", Test.Hold("Weapon_Staff"), true);
    // Two launchers share one staff and differ only in when they are due, so the second starts 0.1
    // seconds in and cuts the first swing short. With a period of 9 neither comes round again
    // during the test.
    for (const char* due : {"0", "0.1"})
        Test.Attach(Zozovu, std::string(R"({"FrostCreviceLauncher": {"WeaponAnmUnit": {"AnimationName": "Slam"},
            "CoolTimeUnit": {"PeriodTime": 9, "DueTime": )") +
                                due + "}}}");
    Test.Run(0.2);
    // The second swing must still hold the staff here, although the first has already let go.
    EXPECT_TRUE(Zozovu.GetUseWeaponStatus());
    Test.Run(2);
    EXPECT_FALSE(Zozovu.GetUseWeaponStatus());
}

TEST_F(FrostSkills, TheTempestWaitsForATargetAndLandsWhereThatStandsAtTheStrike) {
    Test.Attach(Zozovu, *Service<SkillTable>().FirstOfGroup(10051));
    Test.Run(2);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
    BattleUnitInfo& enemy = Dummy({3, 0});
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Count(eBattleEvent::AttackSkillFire) > 0; }));
    // Moves the target after the launch has begun but before the dragon strikes.
    enemy.WhenTeleport({-4, 2});
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    EXPECT_EQ(Test.Shots[0].From, Vec2(-4, 2));
}

TEST_F(FrostSkills, TheWrathHailsAfterItsFirstMissileAndTheDragonServesOneSkillAtATime) {
    Test.Hold("Weapon_ZozovuDragon");
    Test.Hold("Missile_IceLance");
    // Both skills check the same dragon before they trigger, so one has to wait for the other. The
    // period of 60 lets each fire just once here. The last two braces close the launcher and the
    // object that the callers open.
    const std::string withDragon = R"("CoolTimeUnit": {"PeriodTime": 60},
        "TriggerTimeUnit": {"IsCheckExtraWeaponStatus": true, "ExtraWeaponAddress": "Weapon_ZozovuDragon"},
        "ExtraWeaponUnit": {"WeaponAddress": "Weapon_ZozovuDragon"}, "MissileUnit": {"MissileTemplate": "Missile_IceLance"},
        "ZozovuDragonAnmUnit": {"ZozovuDragonAddress": "Weapon_ZozovuDragon"}}})";
    SkillLauncher& wrath = Test.Attach(Zozovu, R"({"WrathofFrostdragonLauncher": {"FireCount": 20,
        "MissileUnit2": {"MissileTemplate": "Missile_IceLance"},)" +
                                                   withDragon);
    SkillLauncher& roar = Test.Attach(Zozovu, R"({"RoarofFrostDargonLauncher": {)" + withDragon);
    Test.Run(0.1);
    EXPECT_TRUE(wrath.IsLaunching() && !roar.IsLaunching());

    Test.Run(5);
    EXPECT_FALSE(wrath.IsLaunching() || roar.IsLaunching());
    // One missile that goes up, 20 hailstones, and one shot of the roar.
    ASSERT_EQ(Test.Shots.size(), 1u + 20 + 1);
    for (const auto& shot : Test.Shots) {
        const Vec2 way = shot.From - Zozovu.PositionCenter();
        EXPECT_LE(std::max(std::abs(way.X), std::abs(way.Y)), 5);
    }
}

TEST_F(FrostSkills, HailThatAPauseCutsShortCostsNoCooldown) {
    const SkillLauncher& hail = *Test.Attach(Zozovu, *Service<SkillTable>().FirstOfGroup(70011));
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() > 3; }));
    // Held to the end of the test, so the launcher can't start again before the checks.
    const Guard pause = Zozovu.PauseLaunchers();
    Test.Run(0.5);
    EXPECT_FALSE(hail.IsLaunching());
    // A value of 1 stands for a skill that has no cooldown left to wait out.
    EXPECT_EQ(hail.Cooldown(), 1.f);
}

TEST_F(FrostSkills, TheDragonIsHiddenWithHerThoughItHangsOnNothing) {
    const WeaponView* dragon = Zozovu.AttachWeapon("Dragon", Test.Hold("Weapon_ZozovuDragon"), false);
    // Hides and then shows her, since the dragon has to follow both ways.
    for (const bool isHidden : {true, false}) {
        Zozovu.WhenHide(isHidden);
        EXPECT_EQ(dragon->IsHidden, isHidden);
    }
}
