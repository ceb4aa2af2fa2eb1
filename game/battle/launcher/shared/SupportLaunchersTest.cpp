/*
 * Drives the support launchers with hits, kills and changes of the lead, and counts what they
 * leave behind: health for the lead, embers for the shots. Attach gives the hero a launcher with a
 * 5 s period whose effect is one ember; KillAfter lets time pass, then kills a new enemy. The last
 * test goes through the skill table and asks just that each chosen skill shows up in the battle's
 * events.
 */
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct SupportLaunchers : testing::Test {
    using enum eSkillEffectType;

    // Each application leaves one ember.
    void Attach(const std::string& launcher, const std::string& fields) {
        const SkillData& skill = Field.Skill({Field.Add(Effect(EmberUpkeepEffect)).Index}, false);
        Field.Attach(Hero, R"({")" + launcher + R"(": {"CoolTimeUnit": {"PeriodTime": 5}, )" + fields + "}}",
                     skill);
    }
    void KillAfter(double seconds) {
        Field.Run(seconds);
        Field->Attack(&Hero, Field.Enemy({9, 9}), {9999});
    }

    TestBattle Field;
    BattleHeroInfo& Hero = Field.Hero();
    BattleHeroInfo& Mate = Field.HeroAt({-1.2f, 0});
    BattleSubUnitInfo& Enemy = Field.Enemy({3, 0});
};

}  // namespace

TEST_F(SupportLaunchers, EffectsOfTheLeadNeverPileUp) {
    for (const auto type : {eSkillLauncherType::OnFieldSkillLauncher, eSkillLauncherType::OffFieldSkillLauncher}) {
        const int amount = type == eSkillLauncherType::OnFieldSkillLauncher ? 1 : 10;
        SkillData skill =
            Field.Skill({Field.Add(Effect(CorrectAbilityUpkeepEffect, 1, amount)).Index,
                         Field.Add(Effect(CorrectAbilityUpkeepEffect, 1, amount * 100, 0, 9)).Index});
        skill.LauncherType = type;
        Field.Attach(Hero, Field.Add(skill));
    }
    // The lasting 1 or 10 goes with the opposite change, while the 100 and 1000 have 9 s. So
    // leading gives 1 + 100, following 100 + 10 + 1000, and leading again 1000 + 1 + 100: the old
    // 100 is replaced, not added to.
    for (const auto& [leads, gain] : {std::pair{true, 101}, {false, 1110}, {true, 1101}}) {
        Hero.IsMainHero = leads;
        Field.Run(0.1);
        EXPECT_EQ(Hero.MaxHp, 1000 + gain);
    }
    // The timed effects still have time left, yet go with their launchers.
    for (SkillLauncher* launcher : Hero.Launchers()) Field->DetachSkill(Hero, *launcher->Context.Skill);
    EXPECT_EQ(Hero.MaxHp, 1000);
}

TEST_F(SupportLaunchers, AnOrbWaitsForItsCooldown) {
    Attach("OrbOptionUpkeepEffectLauncher", R"("TriggerBattleEventUnit": {"BattleEvent": "Kill"})");
    // Kills at 0.1, 2.1, 4.1 and 5.2 s: the first shoots, the next two fall within its 5 s, the
    // last comes 5.1 s after it.
    for (const auto& [seconds, embers] : {std::pair{0.1, 1u}, {2, 1}, {2, 1}, {1.1, 2}}) {
        KillAfter(seconds);
        EXPECT_EQ(Hero.UpkeepEffects().size(), embers);
    }
}

TEST_F(SupportLaunchers, ChocolateGoesToTheTargetTheOwnerOrTheWounded) {
    Attach("PoisonChocolateSupport1Launcher", R"("TriggerBattleEventUnit": {"BattleEvent": "Damaged"})");
    Attach("PoisonChocolateSupport4Launcher", R"("TriggerBattleEventUnit": {"BattleEvent": "Damaged",
        "ExtraUnits": [{"is": "TriggerBattleEventExtraUnit_CoolTimeUnitIsValidTime"}]})");
    Attach("PoisonChocolateSupport6Launcher", R"("TriggerBattleEventUnit": {"BattleEvent": "Damaged"})");
    Attach("PoisonChocolateSupport7Launcher", R"("TriggerBattleEventUnit": {"BattleEvent": "Kill"})");
    for (int hit = 0; hit < 3; hit++) Field->Attack(&Hero, Enemy, {1});
    Field->Attack(&Hero, Hero, {1});  // the heat
    // One ember for each of the three hits, and one from the launcher whose condition refuses hits
    // within its cooldown.
    EXPECT_EQ(Enemy.Ember, 4);
    // One for each hit on the enemy; the hero's hit on itself adds none.
    EXPECT_EQ(Hero.UpkeepEffects().size(), 3u);
    KillAfter(0.1);
    KillAfter(0.1);
    // Two kills, yet one ember more: the first shot emptied the list of the wounded.
    EXPECT_EQ(Enemy.Ember, 5);
}

// Its hero fires, hits, is hit and kills, for longer than any of them waits.
TEST_F(SupportLaunchers, EveryOneOfTheSeasonActs) {
    constexpr int32_t FirstOfGear = 720000;  // a hero's own wait for more, and are tested with that hero
    std::vector<const SkillData*> skills;
    for (const SkillData& skill : Service<SkillTable>()) {
        const std::string launcher = EnumName(skill.LauncherType);
        const bool isOfGear = launcher.starts_with("Orb") && skill.Index >= FirstOfGear;
        if (skill.Level == 1 && (isOfGear || launcher.starts_with("PoisonChocolate"))) skills.push_back(&skill);
    }
    // Without a match the loop below would pass and test nothing.
    ASSERT_FALSE(skills.empty());
    for (const SkillData* skill : skills) {
        ASSERT_TRUE(Field.Attach(Hero, *skill)) << skill->Name;
        Field.Run(4, 0.1);
        BattleUnitInfo& enemy = Field.Enemy(Hero.Position() + Vec2{2, 0});
        Field->Attack(&Hero, enemy, {1});
        Field->Attack(&enemy, Hero, {1});
        KillAfter(0);
        Field->PublishBattleEvent({.Kind = eBattleEvent::AttackSkillFire, .Owner = &Hero});
        Field.Run(0.2, 0.1);
        EXPECT_GT(std::ranges::count(Field.Events, skill, &BattleEvent::Skill), 0) << skill->Name;
        Field->DetachSkill(Hero, *skill);
        for (BattleUnitInfo* unit : UnitList{&Hero, &Enemy, &enemy})
            unit->RemoveUpkeepEffectsOfGroup(skill->Group);
    }
}
