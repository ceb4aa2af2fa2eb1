/*
 * Runs whole trees in a test battle. Each test writes a template as text, attaches it to a hero,
 * publishes events or lets time pass with Test.Run, and then reads flags, shots, errors or the
 * state of a weapon. Many count runs through the flag "Runs", which CountRun raises. A trigger
 * hears only what comes after its Setup, so the tree has to be attached before the events are
 * published.
 */
#include "game/battle/launcher/tree/LauncherExpress.h"

#include "game/battle/core/bases/WeaponView.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct Trees : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.HeroAt({0, -0.5f});  // its centre is the zero point
    const EffectData& Hit =
        Test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 0.01});

    // The missile "Still" waits for half a second, and the times in the test of firings build on
    // that.
    Trees() { Test.Hold("Still", R"({"MissileExpressV2": {"Triggers": [{"is": "MTDelay", "Duration": 0.5}]}})"); }
    // Entry 0 of the MissileSet fires "Still" and entry 1 is empty. The text in fields goes in
    // front of "MissileSet", so it must end with a comma.
    LauncherExpress& Tree(const std::string& nodes, const std::string& fields = "") {
        return static_cast<LauncherExpress&>(Test.Attach(Hero,
                                                         R"({"LauncherExpress": {)" + fields + R"("MissileSet": [
            {"MissileTemplate": "Still", "MissileSetType": "Direction", "MissileStartPositionType": "Owner"}, {}], "Nodes": [)" +
                                                             nodes + "]}}",
                                                         Test.Skill({Hit.Index})));
    }
    // IsAsync is off, so the reactions run in order and one that fails keeps the later ones from
    // running. As in Tree, the text in fields must end with a comma.
    static std::string Set(const std::string& triggers, const std::string& reactions,
                           const std::string& fields = "") {
        return R"({"is": "LauncherActionSet", "IsAsync": false, )" + fields + R"("Triggers": [)" + triggers +
               R"(], "Childs": [)" + reactions + "]}";
    }
    // With no triggers the walk answers with its least count, 1, so the reactions run a single
    // time.
    static std::string Once(const std::string& reactions) {
        return Set("", reactions, R"("PlayTiming": "PlayAtOnce", )");
    }
    // Only the kind and the two units are filled in; the damage keeps its defaults, which is why
    // the case that asks for "Critical" counts none.
    void Tell(eBattleEvent kind, int times, BattleUnitInfo* attacker, BattleUnitInfo* target) {
        for (int i = 0; i < times; i++)
            Test->PublishBattleEvent({.Kind = kind, .Owner = attacker, .Target = target});
    }
    void Remove(LauncherExpress& tree) { Test->DetachSkill(Hero, *tree.Context.Skill); }
};

// The flag doesn't exist before the first run, hence the value_or(0) where a test may see no run
// at all.
const std::string CountRun = R"({"is": "LNRSetFlag", "SetType": "Add", "Key": "Runs", "Value": 1})";
const std::string OwnHits = R"({"is": "LNTDamageCheck", "AttackerType": "SkillOwner"})";

}  // namespace

TEST_F(Trees, TriggersSayHowOftenTheReactionsRun) {
    BattleUnitInfo& enemy = Test.Enemy({3, 0});
    Test->SetFlag(nullptr, "Three", 3);
    // Each case has its triggers and the runs they should give. The hero deals 3 hits and takes 2
    // without an attacker, so OwnHits gives 3 and an open check 5. Both in one list give the
    // larger, 5, and a forced count replaces either.
    const std::pair<std::string, int> cases[] = {
        {OwnHits, 3},
        {R"({"is": "LNTDamageCheck"})", 5},
        {R"({"is": "LNTDamageCheck", "DamageFlag": "Critical"})", 0},
        {OwnHits + R"(, {"is": "LNTDamageCheck"})", 5},
        {OwnHits + R"(, {"is": "LNTForceCount"})", 1},
        {R"({"is": "LNTDamageCheck", "Childs": [{"is": "LNTForceCount", "Count": 2}]})", 2},
        {R"({"is": "LNTLockOn"})", 1},
        {OwnHits +
             R"(, {"is": "LNTRandomChance"}, {"is": "LNTOwnerIsMainHero"}, {"is": "LNTMainWeaponUsingState"})",
         3},
        {OwnHits + R"(, {"is": "LNTOwnerIsMainHero", "IsMainHero": false})", 0},
        {OwnHits + R"(, {"is": "LNTExWeaponUsingState"})", 0},
        {OwnHits + R"(, {"is": "LNTBattleSkillLevelCheck", "CompareType": "GreaterthanEqual"})", 0},
        {OwnHits + R"(, {"is": "LNTFlagCheck", "Key": "None", "CompareType": "Diff"})", 3},
        {OwnHits + R"(, {"is": "LNTFlagCheck", "Key": "None", "CompareType": "GreaterthanEqual"})", 0},
        {OwnHits + R"(, {"is": "LNTGlobalFlagCheck", "Key": "Three", "CheckValue": 3})", 3},
        {OwnHits +
             R"(, {"is": "LNTMainHeroRemainHPRateCheck", "CompareType": "LessthanEqual", "CheckValue": 0.3})",
         0},
    };
    for (const auto& [triggers, runs] : cases) {
        // A fresh tree for each case starts without flags or gathered events, and removing it at
        // the end keeps it from hearing those of the next case.
        LauncherExpress& tree = Tree(Set(triggers, CountRun));
        Tell(eBattleEvent::Damaged, 3, &Hero, &enemy);
        Tell(eBattleEvent::Damaged, 2, nullptr, &Hero);
        Tell(eBattleEvent::Damaged, 1, &Hero, &Hero);  // the heat, which counts for none
        Tell(eBattleEvent::LockOnUpkeepEffect, 3, &Hero, &enemy);
        // Publishing only gathers the events; the triggers are asked as the frames run.
        Test.Run(0.2);
        EXPECT_EQ(tree.GetFlag("Runs").value_or(0), runs) << triggers;
        Remove(tree);
    }
}

TEST_F(Trees, EventsAreKeptThroughAPauseAndWhileTheCooldownIsAwaited) {
    LauncherExpress& tree =
        Tree(Set(OwnHits + R"(, {"is": "LNTMainCooltime"})", CountRun + R"(, {"is": "LNRSetMainCooltime"})"),
             R"("MainCooltime": {"DueTime": 2, "PeriodTime": 4}, )");
    {
        // The pause lasts until the closing brace. Triggers answer 0 meanwhile, but the two hits
        // are gathered.
        const Guard paused = Hero.PauseLaunchers();
        Tell(eBattleEvent::Damaged, 2, &Hero, &Test.Enemy({3, 0}));
        Test.Run(0.5);
    }
    Test.Run(0.5);
    EXPECT_NEAR(*tree.Cooldown(), 0.5, 0.02);
    // The list has counted the hits and now waits at LNTMainCooltime, so nothing has run yet.
    EXPECT_FALSE(tree.GetFlag("Runs"));
    // Takes off more than is left, so that the wait ends.
    tree.CorrectCooltime(-5);
    Test.Run(0.1);
    // 2 and not 1 or 0: the count has outlasted both the pause and the wait.
    EXPECT_EQ(tree.GetFlag("Runs"), 2);
    EXPECT_LT(*tree.Cooldown(), 0.1);
}

TEST_F(Trees, OneSetHearsTheFlagsOfAnotherAndASetBelowIsAnIf) {
    BattleUnitInfo& enemy = Test.Enemy({3, 0});
    // Three nodes share "Stack": the first sets it to 1, the second adds 1 for each hit, and the
    // third wakes when it changes. The set inside the third fails unless "Stack" is 3, and as its
    // group goes one by one, CountRun is then not reached.
    LauncherExpress& tree =
        Tree(R"({"is": "LNRSetFlag", "Key": "Stack", "Value": 1},)" +
             Set(OwnHits, R"({"is": "LNRSetFlag", "SetType": "Add", "Key": "Stack", "Value": 1})") + "," +
             Set(R"({"is": "LNTChangeLauncherFlag", "Key": "Stack"})",
                 Set(R"({"is": "LNTFlagCheck", "Key": "Stack", "CheckValue": 3})",
                     R"({"is": "LNRRemoveFlag", "Key": "Stack"})", R"("PlayTiming": "PlayAtOnce", )") +
                     "," + CountRun));
    // From 1 the first hit makes 2 and the second 3, which gives a run and removes the flag. The
    // next three hits count 1, 2 and 3 again, so the second run comes with the fifth. The removal
    // is itself a change, but the third set isn't waiting at that moment.
    for (const int runs : {0, 1, 1, 1, 2}) {
        Test.Run(0.1);
        Tell(eBattleEvent::Damaged, 1, &Hero, &enemy);
        Test.Run(0.1);
        EXPECT_EQ(tree.GetFlag("Runs").value_or(0), runs);
    }
}

TEST_F(Trees, TargetsAreWhereTheyShouldBe) {
    ActorData elite = TestBattle::EnemyRow();
    elite.ActorGrade = eActorGrade::Elite;
    // A unit's centre lies 0.5 above its position, so the centres of the two enemies are at {0, 2}
    // and {4, 0}, as the cases expect them.
    Test.Enemy({0, 1.5f});
    Test.Enemy(elite, {4, -0.5f});
    const std::string nearest =
        R"({"is": "LNRMissileSetTarget_OwnerNearestActor", "Distance": 9, "IsSetStartPositionFromTarget": false})";
    // Each case has the targeting nodes and the centres of the targets that should be shot at, in
    // order. With a Distance of 1 the nearest enemy, 2 away, is out of reach and there is no shot.
    // The strongest is the elite, although it stands further off. The saved direction outlasts the
    // reset of the targets and still points up, to {0, 5}.
    const std::pair<std::string, std::vector<Vec2>> cases[] = {
        {nearest, {{0, 2}}},
        {R"({"is": "LNRMissileSetTarget_OwnerNearestActorPosition", "Distance": 1})", {}},
        {R"({"is": "LNRMissileSetTarget_OwnerStrongestActor", "Distance": 9})", {{4, 0}}},
        {R"({"is": "LNRMissileSetTarget_OwnerDistanceInner", "Distance": 9})", {{0, 2}, {4, 0}}},
        {R"({"is": "LNRMissileSetTarget_OwnerDir", "Distance": 2})", {{2, -0.5f}}},
        {nearest +
             R"(, {"is": "LNRSetDir", "IsStartNTargetDir": true}, {"is": "LNRMissileResetTarget"}, {"is": "LNRMissileSetTarget_SaveDir", "Distance": 5})",
         {{0, 5}}},
        {nearest + R"(, {"is": "LNRMissileSettarget_SpreadAngle", "Count": 5, "Angle": 100})",
         {{0, -1}, {1, 0}, {0, 1}, {-1, 0}, {0, -1}}},
        {R"({"is": "LNRMissileSetTarget_MultiPosition", "DirType": "OwnerNearestDir", "Distance": 9, "LineCount": 2, "LineAngle": 90, "PositionInfos": [{"Position": [2, 0]}]})",
         {{2, 0}, {0, 2}}},
    };
    for (const auto& [targeting, places] : cases) {
        SCOPED_TRACE(targeting);
        Test.Shots.clear();
        // The trees of earlier cases stay attached, but each fires only once, so they add nothing
        // to the shots of this one.
        Tree(Once(R"({"is": "LNRMissileSetStartPosition"},)" + targeting + R"(, {"is": "LNRMissileFire"})"));
        Test.Run(0.6);
        // Must stop the test on a mismatch, as the loop below reads Shots by the index of places.
        ASSERT_EQ(Test.Shots.size(), places.size());
        for (size_t i = 0; i < places.size(); i++)
            EXPECT_LT((Test.Shots[i].Target.PositionCenter() - places[i]).Length(), 0.01f);
    }
}

TEST_F(Trees, AFiringLastsUntilItsLastMissileIsOverAndWhatIsDelayedGoesWithTheSkill) {
    const std::string three =
        R"({"is": "LNRMissileSetTarget_OwnerRandomPosition", "DistanceMax": 2, "TargetCount": 3, "CountDelay": 0.5}, {"is": "LNRMissileFire"})";
    const std::string firing =
        Once(R"({"is": "LNReactionGroup", "IsLauncherFlag": true, "Childs": [)" + three + "]}");
    LauncherExpress& tree = Tree(firing);
    // The shots leave at about 0, 0.5 and 1 seconds and each missile lasts 0.5, so the firing is
    // over at about 1.5: still on at 1.4, and done at 1.6.
    Test.Run(1.4);
    EXPECT_EQ(Test.Shots.size(), 3u);
    EXPECT_TRUE(tree.IsLaunching());
    Test.Run(0.2);
    EXPECT_FALSE(tree.IsLaunching());
    // The battle is told once for the firing and not for each of the three missiles.
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 1);

    LauncherExpress& second = Tree(firing);
    Test.Run(0.2);
    // After 0.2 seconds one shot of this tree is out. The two still delayed go with it, so the
    // total is 3 + 1 = 4.
    Remove(second);
    Test.Run(2);
    EXPECT_EQ(Test.Shots.size(), 4u);
}

TEST_F(Trees, NeitherAnErrorNorAnEmptyFieldEndsTheSkill) {
    const std::string strike =
        R"({"is": "LNRMissileSetTarget_OwnerNearestActor", "Distance": 9}, {"is": "LNRMissileFire", "MissileIndex": 1}, {"is": "LNRDelay", "Duration": 1})";
    // IsAsync keeps its default here, so the children start together and the bad index 7 doesn't
    // stop the strike. LNRDelay makes each run last a second before the set goes round again.
    LauncherExpress& tree = Tree(
        R"({"is": "LauncherActionSet", "IsLauncherFlag": true, "Childs": [{"is": "LNRMissileFire", "MissileIndex": 7},)" +
        strike + "]}");
    // The wrong index is found from the template alone, before any time has passed.
    EXPECT_EQ(tree.Faults(), std::vector<std::string>{"LNRMissileFire: the MissileSet has no entry 7"});
    Test.Run(0.5);
    Test.Enemy({3, 0});
    Test.Run(1);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1) << "an entry without missiles hits at once";
    // The first run finds no enemy and the second, after about a second, hits the new one. Each
    // run has tried index 7 once, which makes two errors.
    EXPECT_EQ(std::exchange(Test.Errors, {}).size(), 2u);
}

TEST_F(Trees, AnAIWaitsForTheRunThatItAskedForAndNotForOneThatNeverComes) {
    const std::string slowly = R"({"is": "LNRDelay", "Duration": 2},)" + CountRun;
    LauncherExpress& willing = Tree(Set(R"({"is": "LNTManualSkill"})", slowly, R"("IsLauncherFlag": true, )"));
    // The forced 0 ends the list before LNTManualSkill is asked, so the request to this tree is
    // never taken.
    LauncherExpress& never = Tree(Set(R"({"is": "LNTForceCount", "Count": 0}, {"is": "LNTManualSkill"})", slowly));
    Task<bool> used = willing.ManualUseAsync(Test->Life), refused = never.ManualUseAsync(Test->Life);
    // Past the one second that ManualUseAsync waits for an answer, but short of the two that the
    // accepted run takes.
    Test.Run(1.5);
    EXPECT_TRUE(refused.Done());
    // The willing tree is still launching, so its caller waits on and it can't be used again yet.
    EXPECT_FALSE(used.Done() || willing.IsManualUsable());
    Test.Run(0.7);
    EXPECT_TRUE(used.Done());
    EXPECT_EQ(willing.GetFlag("Runs"), 1);
}

TEST_F(Trees, ASwingRunsItsNodesAtTheHitAndHoldsTheWeaponNoLongerThanTheSkillLasts) {
    const ActorData& row = *Service<ActorTable>().Find(10001);
    BattleHeroInfo& zozovu = Test.Hero(row, {5, 0});
    zozovu.AttachWeapon(row.WeaponAddress, Test.Hold(row.WeaponAddress), true);
    // The reactions go one by one: the swing with its event nodes, a delay of a second, and then a
    // node that takes the weapon and keeps it.
    auto& tree = static_cast<LauncherExpress&>(Test.Attach(
        zozovu,
        R"({"LauncherExpress": {"Nodes": [)" +
            Once(
                R"({"is": "LNRPlayWeaponAnm", "AnimationName": "Slam", "IsUseWeaponStatus": true, "AnmEventNodes": [)" +
                CountRun +
                R"(]}, {"is": "LNRDelay", "Duration": 1}, {"is": "LNRSetMainWeaponUseState", "State": true})") +
            "]}}"));
    EXPECT_FALSE(tree.GetFlag("Runs"));
    // CountRun stands among the event nodes, so the flag shows the moment of the hit, when the
    // swing still holds the weapon.
    ASSERT_TRUE(Test.RunUntil([&] { return tree.GetFlag("Runs").has_value(); }, 2));
    EXPECT_TRUE(zozovu.GetUseWeaponStatus());
    // Free once the swing is over, and then taken again by the last node after the delay. Both
    // waits stop the test if the state doesn't come within 2 seconds.
    ASSERT_TRUE(Test.RunUntil([&] { return !zozovu.GetUseWeaponStatus(); }, 2));
    ASSERT_TRUE(Test.RunUntil([&] { return zozovu.GetUseWeaponStatus(); }, 2));
    // Detached while it still holds the weapon, which has to come free with the skill.
    Test->DetachSkill(zozovu, *tree.Context.Skill);
    EXPECT_FALSE(zozovu.GetUseWeaponStatus());
}

TEST_F(Trees, AWeaponThatItHasLetGoIsFreeAgainAfterTheNextSwing) {
    const ActorData& row = *Service<ActorTable>().Find(10001);
    BattleHeroInfo& zozovu = Test.Hero(row, {5, 0});
    WeaponView& weapon = *zozovu.AttachWeapon(row.WeaponAddress, Test.Hold(row.WeaponAddress), true);
    // The second node leaves State out, and its default gives the weapon back.
    const std::string takeAndLetGo =
        R"({"is": "LNRSetMainWeaponUseState", "State": true}, {"is": "LNRSetMainWeaponUseState"})";
    Test.Attach(zozovu, R"({"LauncherExpress": {"Nodes": [)" + Once(takeAndLetGo) + "]}}");
    // Another use begins and ends at once. The weapon must be free after it, with nothing left
    // over from the tree that took it before.
    weapon.Use().Drop();
    EXPECT_FALSE(weapon.IsUse);
}
