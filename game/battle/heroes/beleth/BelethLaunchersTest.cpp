/*
 * Plays Beleth's skills in a simulated battle against an enemy with 1,000,000 Hp and checks what
 * they do to Hp, mana, shots and summons. A test attaches the skills it needs, lets the enemy
 * strike or the ultimate run, moves the clock on with Test.Run and reads the result. The short run
 * inside TakeShots counts towards cooldowns too.
 */
#include <set>

#include "game/battle/core/hits/Damage.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct BelethSkills : testing::Test {
    static constexpr int32_t Armband = 14931, HomeTogether = 14921, RollCall = 14601, AllPresent = 14971,
                             ChinUp = 14991, WithInterest = 14911;
    using Names = std::multiset<std::string>;
    TestBattle Test;
    BattleHeroInfo& Beleth = Test.Hero(*Service<ActorTable>().Find(14501));
    BattleUnitInfo& Enemy = Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 1'000'000; }), {2, 0});

    SkillLauncher& Learn(int32_t group) {
        return *Test.Attach(Beleth, *Service<SkillTable>().FirstOfGroup(group));
    }
    // The launcher of the former level goes first, so that she has one of this group at a time.
    SkillLauncher& LearnRollCall(int32_t level) {
        if (const SkillLauncher* old = Beleth.LauncherOfGroup(RollCall))
            Test->DetachSkill(Beleth, *old->Context.Skill);
        const SkillData* row = Service<SkillTable>().FirstOfGroup(RollCall);
        return *Test.Attach(Beleth, Beleth.Keep(ChooseSkill(Test->Game, row, level)->Data));
    }
    // What a hit of 20 takes of her, and of the attacker.
    std::pair<int64_t, int64_t> Hit() {
        const int64_t hers = Beleth.Hp, its = Enemy.Hp;
        Test->Attack(&Enemy, Beleth, {20});
        return {hers - Beleth.Hp, its - Enemy.Hp};
    }
    // Empties the record as it reads, so a call sees only what is new. The order of the names does
    // not matter, but doubles count.
    Names TakeShots() {
        Test.Run(0.02);
        Names names;
        for (const auto& shot : std::exchange(Test.Shots, {})) names.insert(shot.Name);
        return names;
    }
};

TEST_F(BelethSkills, AParryCostsManaAndWaitsForItsCooldown) {
    const SkillLauncher& armband = Learn(Armband);
    Beleth.Mana = 25;
    EXPECT_EQ(Hit().first, 0);
    EXPECT_EQ(Beleth.Mana.Value(), 15);
    EXPECT_EQ(TakeShots(), Names{"Missile_Parry"});

    // With the 0.02 s of TakeShots this is 2.42 s after the parry. The 15 mana left would pay for
    // another at 10, so it is the cooldown that lets the hit through.
    Test.Run(2.4);
    EXPECT_EQ(Hit().first, 20);
    Test.Run(0.1);
    Test->DetachSkill(Beleth, *armband.Context.Skill);
    EXPECT_EQ(Hit().first, 20) << "the parry ends with its launcher";
}

TEST_F(BelethSkills, HerGradeAnswersAParryOnWhoeverItSaved) {
    Learn(Armband);
    Learn(AllPresent);
    BattleHeroInfo& mate = Test.HeroAt({-1, 0});
    ASSERT_TRUE(Test->ChangeMainHero(mate));
    Beleth.Mana = 10;
    mate.Hp = 500;
    Test->Attack(&Enemy, mate, {20});
    EXPECT_EQ(mate.Hp.Value(), 520);
}

TEST_F(BelethSkills, ChinUpAddsToWhatTheLeaderGainsAlone) {
    const EffectData& itWorks = *Service<EffectTable>().Find(109911);  // Rezuzedor's, up to 20%
    Learn(Armband);
    Learn(ChinUp);
    BattleHeroInfo& mate = Test.HeroAt({-1, 0});
    ASSERT_TRUE(Test->ChangeMainHero(mate));
    Beleth.Mana = Beleth.MaxMana();
    const auto gain = [&] { return GetIncreaseAttackFactor({mate, Enemy}); };
    for (int hits = 0; hits < 15; hits++) Test.Apply(mate, mate, itWorks);
    EXPECT_EQ(gain(), Decimal(0.2));
    // The effect is at its cap of 0.2 by now, so the 0.05 from each parry shows above it. The 2.6
    // s outlast the cooldown, or the second hit would not be parried.
    for (const double parried : {0.25, 0.3}) {
        Test->Attack(&Enemy, mate, {20});
        EXPECT_EQ(gain(), Decimal(parried));
        Test.Run(2.6);
    }
}

TEST_F(BelethSkills, AfterTheUltimateParriesAreFreeAndStrikeBack) {
    Learn(Armband);
    const SkillLauncher& ultimate = Learn(HomeTogether);
    Beleth.Mana = Beleth.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Beleth));
    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);

    Test.Run(1);
    Test.Shots.clear();
    EXPECT_EQ(Hit(), std::pair(0l, 200l));
    EXPECT_EQ(TakeShots(), (Names{"Missile_Counter", "Missile_HyperParry"}));

    Learn(WithInterest);
    Test.Run(2.5);
    EXPECT_EQ(Hit(), std::pair(0l, 250l));

    // About 11.5 s after the ultimate the hit takes its full 20 and goes unanswered, though the
    // parry's cooldown is long over.
    Test.Run(8);
    EXPECT_EQ(Hit(), std::pair(20l, 0l));
}

// It is dealt by the one who suffers it.
TEST_F(BelethSkills, TheHeatIsNeitherParriedNorAnswered) {
    Learn(Armband);
    const SkillLauncher& ultimate = Learn(HomeTogether);
    BattleHeroInfo& mate = Test.HeroAt({-1, 0});
    const SkillData& heat = *Service<SkillTable>().Find(81031);
    const auto heatTakes = [&](BattleHeroInfo& leader) {
        const int64_t hers = Beleth.Hp, its = mate.Hp;
        Test->ApplySkillEffects({&Test.Battle(), &leader, &heat}, leader);
        return std::pair(hers - Beleth.Hp, its - mate.Hp);
    };
    // Enough for two parries at 10, so the unchanged 25 shows that none was paid for.
    Beleth.Mana = 25;
    EXPECT_EQ(heatTakes(Beleth), std::pair(Beleth.MaxHp / 50, 0l));
    EXPECT_EQ(Beleth.Mana.Value(), 25);

    Beleth.Mana = Beleth.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Beleth));
    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    Test.Run(2.5);  // she could parry again
    EXPECT_EQ(heatTakes(Beleth), std::pair(Beleth.MaxHp / 50, 0l));
    ASSERT_TRUE(Test->ChangeMainHero(mate));
    EXPECT_EQ(heatTakes(mate), std::pair(0l, mate.MaxHp / 50));
}

TEST_F(BelethSkills, TheCooldownOfTheRollCallBeginsWhenTheDeputyIsGone) {
    const SkillLauncher& rollCall = LearnRollCall(1);
    Test.Run(6);
    ASSERT_EQ(Test->HeroSummonInfos.size(), 1u);
    EXPECT_TRUE(rollCall.IsLaunching());

    // Were the cooldown counted from the call, a new deputy would come at once. Instead there is
    // none after 1.9 s and one after 2.1 s.
    Test->Die(nullptr, *Test->HeroSummonInfos[0], {});
    Test.Run(1.9);
    EXPECT_TRUE(Test->HeroSummonInfos.empty());
    Test.Run(0.2);
    EXPECT_EQ(Test->HeroSummonInfos.size(), 1u);
}

TEST_F(BelethSkills, TheDeputyWhoIsThereLearnsWithEachLevel) {
    for (int32_t level = 1; level <= 3; level++) {
        LearnRollCall(level);
        Test.Run(1);
        // The new launcher finds a companion of its group and waits, so no second one is called.
        ASSERT_EQ(Test->HeroSummonInfos.size(), 1u);
        const LauncherList skills = Test->HeroSummonInfos[0]->Launchers();
        // The companion's skills need levels 0, 2 and 3 and ask the master's present launcher, so
        // level 1 frees one, level 2 two and level 3 all three.
        EXPECT_EQ(std::ranges::count_if(skills, &SkillLauncher::IsManualUsable), level);
    }
}

TEST_F(BelethSkills, ACallThatNobodyAnswersEnds) {
    // Names no effects, so nothing is summoned and the wait for the companion's end is over at
    // once. With a period of 1 s it fires twice in 1.5 s.
    const SkillLauncher& call =
        Test.Attach(Beleth, R"({"BelethActive4Launcher": {"CoolTimeUnit": {"PeriodTime": 1}}})");
    Test.Run(1.5);
    EXPECT_FALSE(call.IsLaunching());
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 2);
}

}  // namespace
