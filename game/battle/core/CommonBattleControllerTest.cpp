/*
 * Builds small battles and checks through the controller's public calls who counts as a target,
 * how shared flags change, how many missiles may be under way, and how launchers are attached,
 * paused and removed. Each test has a TestBattle of its own, so no units or flags pass from one to
 * the next. The launcher tests share a fixture whose launcher writes the calls it gets into a
 * string, which lets a test compare their order as plain text.
 */
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

TEST(Targets, AreTheLivingOfTheOtherSideWithoutFollowers) {
    TestBattle test;
    CommonBattleController& battle = test.Battle();
    BattleUnitInfo &leader = test.Hero(PlainActor()), &follower = test.Hero(PlainActor(), {3, 1});
    BattleUnitInfo& dead = test.Enemy(PlainActor(), {1, 0});
    BattleUnitInfo &first = test.Enemy(PlainActor(), {3, 0}), &second = test.Enemy(PlainActor(), {-3, 0});
    test.Enemy(PlainActor(), {0, 9});
    // At distance 1 this would be the leader's nearest target if the dead counted.
    dead.Hp = 0;

    EXPECT_EQ(battle.GetNearestTarget(leader, 100), &first);
    EXPECT_EQ(battle.GetNearestTarget(leader, 2.9f), nullptr);
    // The follower is only 1 away from this enemy and the leader 3, yet the leader is found,
    // because the search skips followers.
    EXPECT_EQ(battle.GetNearestTarget(first, 100), &leader);
    EXPECT_EQ(battle.GetNearestTarget(*battle.FieldOwner, 100), &leader);
    // Both stand exactly 3 away, so the limit is inclusive and equal distances keep the order of
    // the list. The enemy at distance 9 is left out.
    EXPECT_TRUE(std::ranges::equal(battle.GetTargetsByDistance(leader, 3), UnitList{&first, &second}));

    EXPECT_FALSE(battle.IsValidBattleTarget(leader, follower));
    // A follower is skipped by the searches, but remains a valid target for whoever names it
    // directly.
    EXPECT_TRUE(battle.IsValidBattleTarget(first, follower));
    EXPECT_TRUE(battle.IsValidBattleTarget(first, battle.FieldOwner));
    // A target made from a place is valid through the unit it carries; with a place alone, as in
    // the next line, it is not.
    EXPECT_TRUE(battle.IsValidBattleTarget(leader, BattleTarget::At({}, &first)));
    EXPECT_FALSE(battle.IsValidBattleTarget(BattleTarget::At({})));
}

// The factor is 1 + 0.5, so setting 3 gives 4.5, which is stored as 5. Adding 3 takes it to 8
// without the factor. No setter means no factor, and "Moons" has none, so both give a plain 3.
TEST(Flags, AHerosFactorCountsWhenItSetsButNotWhenItAdds) {
    TestBattle test;
    CommonBattleController& battle = test.Battle();
    BattleUnitInfo& hero = test.Hero(PlainActor());
    Give(hero, [](auto&, AbilityBuild& to) { to.AddGlobalFlagFactor("Stars", 0.5f); });
    std::vector<int32_t> heard;
    // Reads the flag inside the handler, which shows that the new value is already in place when
    // the change is told. -1 stands for a flag that is gone.
    const auto hear = [&](const std::string& key) { heard.push_back(battle.GetFlag(key).value_or(-1)); };
    battle.WhenChangeFlag.Subscribe(hear, battle.Life);

    battle.SetFlag(&hero, "Stars", 3);
    battle.SetFlagAdd("Stars", 3);
    battle.SetFlag(nullptr, "Stars", 3);
    battle.SetFlag(&hero, "Moons", 3);
    battle.RemoveFlag("Stars");
    EXPECT_EQ(heard, (std::vector{5, 8, 3, 3, -1}));
}

TEST(Missiles, OnlyThoseThatWerePreparedAreUnderWay) {
    TestBattle test;
    CommonBattleController& battle = test.Battle();
    std::vector<std::string> faults;
    const auto missile = Template::Read("Missile", "{}", {}, faults);
    EXPECT_FALSE(battle.ClaimMissile(*missile));
    battle.PrepareMissiles(*missile, 2);
    // Asks for room for two more while two places are still free, so the total stays at 2 and the
    // third claim below fails.
    battle.PrepareMissiles(*missile, 2);
    Guard first = battle.ClaimMissile(*missile), second = battle.ClaimMissile(*missile);
    EXPECT_TRUE(first && second);
    EXPECT_FALSE(battle.ClaimMissile(*missile));
    first.Drop();
    // Dropping the first guard has freed one place. The guard claimed here is a temporary and
    // gives it back at the end of the statement.
    EXPECT_TRUE(battle.ClaimMissile(*missile));
}

// Writes down what it is told.
struct NotingLauncher final : SkillLauncher {
    std::string Notes;
    void Setup(const SkillContext& it) override {
        // Lets a test make the setup fail by the name of the row alone.
        if (it.Skill->Name == "Broken") throw Cancelled();
    }
    void StartLauncher(const SkillContext&) override { Notes += "start "; }
    void PauseLauncher(const SkillContext&) override { Notes += "pause "; }
    void RestartLauncher(const SkillContext&) override { Notes += "restart "; }
    void CorrectCooltime(float seconds) override { Notes += std::to_string(int(seconds)) + " "; }
};

struct Launchers : testing::Test {
    Launchers() { Use(Bare<NotingLauncher>("None")); }
    void Use(LauncherKind kind) {
        // Static, so that the span handed over below points at storage that outlives this call.
        // The next call overwrites it.
        static LauncherKind used;
        used = kind;
        AddLauncherKinds({&used, 1});
    }
    // The cast holds as long as each kind passed to Use makes a NotingLauncher. A null result
    // passes through unchanged.
    NotingLauncher* Attach(const SkillData& skill) {
        return static_cast<NotingLauncher*>(Battle.AttachSkill(Hero, skill));
    }

    // The rows are declared before the battle and so destroyed after it, as its launchers refer to
    // them. Battle and Hero are initialised from Field and must follow it.
    SkillData Skill, Other;
    TestBattle Field;
    CommonBattleController& Battle = Field.Battle();
    BattleHeroInfo& Hero = Field.Hero(PlainActor([](ActorData& row) { row.OnFieldSkillGroup = 7; }), {2, 3});
};

TEST_F(Launchers, StandWhereTheirKindSays) {
    std::vector<std::string> faults;
    Battle.HoldTemplate("Noting", Template::Read("Noting", R"({"None": {}, "position": [1, 1, 0]})", {}, faults));
    Skill.Address = Other.Address = "Noting";
    // The kind is looked up when a skill is attached, so each Use has to come before the Attach
    // that it is meant for.
    Use(OnBody<NotingLauncher>("None"));
    const Ref onBody = Attach(Skill);
    Use(InWorld<NotingLauncher>("None"));
    const Ref inWorld = Attach(Other);
    // The launcher on the body moves along to (4, 5), while the one in the world keeps the (1, 1)
    // of its template.
    Hero.WhenTeleport({4, 5});
    EXPECT_EQ(onBody->Object().Position(), Vec3(4, 5));
    EXPECT_EQ(inWorld->Object().Position(), Vec3(1, 1));
    EXPECT_TRUE(onBody->Active() && inWorld->Active());

    EXPECT_EQ(Attach(Skill), nullptr);
    EXPECT_TRUE(Battle.DetachSkill(Hero, Skill));
    // The second detach finds nothing to remove, and the Ref reads as empty because the launcher
    // was destroyed.
    EXPECT_FALSE(Battle.DetachSkill(Hero, Skill) || onBody);
    // The launcher in the world does not hang on the hero's body, but still ends with its unit.
    Hero.Dispose();
    EXPECT_FALSE(inWorld);
}

TEST_F(Launchers, OneThatCannotBeSetUpIsNotKept) {
    Skill.Name = "Broken";
    EXPECT_EQ(Attach(Skill), nullptr);
    EXPECT_TRUE(Hero.SkillLaunchers.empty());
}

// Two guards overlap, so dropping the first changes nothing and the second brings the restart. The
// second pause adds no note to the early launcher, and the second StartLaunchers does not start it
// again. The late one joins a paused unit and therefore notes its pause before its start.
TEST_F(Launchers, RestAsLongAsAnybodyPausesTheirUnit) {
    NotingLauncher* early = Attach(Skill);
    Hero.StartLaunchers();
    Guard first = Hero.PauseLaunchers(), second = Hero.PauseLaunchers();
    NotingLauncher* late = Attach(Other);
    Hero.StartLaunchers();
    first.Drop();
    EXPECT_TRUE(early->IsStopLauncher() && late->IsStopLauncher());
    second.Drop();
    EXPECT_EQ(early->Notes, "start pause restart ");
    EXPECT_EQ(late->Notes, "pause start restart ");
}

TEST_F(Launchers, EffectsShortenTheCooldownOfTheRightOne) {
    Skill.IsAttackSkill = true;
    // Matches the OnFieldSkillGroup of the fixture's hero, which is what makes this launcher the
    // on-field one.
    Other.Group = 7;
    NotingLauncher *attack = Attach(Skill), *onField = Attach(Other);
    Field.Apply(Hero, Hero, Effect(eSkillEffectType::DecreaseOnFieldSkillCooltime, 4));
    Field.Apply(Hero, Hero, Effect(eSkillEffectType::ResetPeriodTimeAttackSkill1));
    // The reset arrives as a correction by a large negative number of seconds, and just at the
    // attack skill; the decrease by 4 reaches just the other.
    EXPECT_EQ(attack->Notes, "-10000 ");
    EXPECT_EQ(onField->Notes, "-4 ");
}

}  // namespace
