/*
 * Applies single rows in a small battle and compares the events they cause, written out as one
 * line of text. The text holds each hit's damage and the order of events, so it shows both what a
 * row does and when. Effects given to the hero stay on for the rest of a test, and the later
 * numbers build on them.
 */
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

using enum eSkillEffectType;

struct InstantEffects : testing::Test {
    // The events since the last call, in order; a hit with its damage.
    std::string Told() {
        std::string told;
        // Takes the list and leaves an empty one, so no event is told twice.
        for (const BattleEvent& event : std::exchange(Field.Events, {})) {
            if (event.Kind == eBattleEvent::AttackStart) continue;
            if (!told.empty()) told += " ";
            if (event.Kind == eBattleEvent::Damaged)
                told += std::to_string(event.Damage.Damage) + (event.Damage.IsCritical ? "!" : "");
            else
                told += event.Kind == eBattleEvent::ApplyUpkeepEffect ? "Applied" : EnumName(event.Kind);
        }
        return told;
    }
    std::string Apply(BattleUnitInfo& caster, const BattleTarget& target, const EffectData& row) {
        // Drops what came before, so that the answer holds only the events of this row.
        Told();
        Field->ApplySkillEffect({&Field.Battle(), &caster, &Skill}, target, row);
        return Told();
    }

    // Declared before the battle, so it is destroyed after it; contexts point to it.
    SkillData Skill;
    TestBattle Field;
    // Both units are made by Field, which must therefore be declared above them.
    BattleHeroInfo& Hero = Field.Hero(PlainActor());
    BattleSubUnitInfo& Enemy = Field.Enemy(PlainActor(), {5, 0});
};

TEST_F(InstantEffects, HitAsTheirTypeSays) {
    EXPECT_EQ(Apply(Hero, Enemy, Effect(NormalDamage, 2)), "412 Applied");
    // 100 x 1.5, with neither the element nor the defence of the ordinary hit above.
    EXPECT_EQ(Apply(Hero, Enemy, Effect(ShockDamage, 1.5)), "150 Applied");
    EXPECT_EQ(Apply(Hero, Enemy, Effect(TargetMaxHPRateDamage, 0.03)), "300 Applied");
    EXPECT_EQ(Apply(Hero, Enemy, Effect(AdditionalDamage, 12.9)), "12 Applied");
    EXPECT_EQ(Enemy.Hp.Value(), 10000 - 412 - 150 - 300 - 12);

    // A place with a unit on it is hit like the unit. A bare place takes no damage, yet the row is
    // still told as applied.
    EXPECT_EQ(Apply(Hero, BattleTarget::At({1, 1}, &Enemy), Effect(NormalDamage, 1)), "206 Applied");
    EXPECT_EQ(Apply(Hero, BattleTarget::At({1, 1}), Effect(NormalDamage, 1)), "Applied");
    EXPECT_EQ(Apply(Hero, Enemy, Effect(CurriculumIncreaseBattleExpRate)), "Applied");

    // Together the two come to 0.3 here, and 206 x 0.3 = 61.8 is cut to 61.
    Give(Hero, [](auto&, AbilityBuild& to) {
        to.AdditionalDamage = 0.2;
        to.AdditionalDamageByElementLv = 0.1;
    });
    EXPECT_EQ(Apply(Hero, Enemy, Effect(NormalDamage, 1)), "206 61 Applied");
}

TEST_F(InstantEffects, AHeroResistsShocksButIsNeverHealedByThem) {
    Give(Hero, [](auto&, AbilityBuild& to) { to.DecreaseShockDamageRate += 0.255; });
    EXPECT_EQ(Apply(Enemy, Hero, Effect(ShockDamage, 1)), "75 Applied");
    // Adds up to 1.755 with the effect above, more than the whole shock. Nothing is dealt, and
    // health stays at 10000 - 75.
    Give(Hero, [](auto&, AbilityBuild& to) { to.DecreaseShockDamageRate += 1.5; });
    EXPECT_EQ(Apply(Enemy, Hero, Effect(ShockDamage, 1)), "Applied");
    EXPECT_EQ(Hero.Hp.Value(), 9925);
}

TEST_F(InstantEffects, EmbersGoOffWithTheNextHitOrBurnOut) {
    Give(Hero, [](auto&, AbilityBuild& to) {
        to.EmberBombFactor = 0.5;
        to.IsEmberBombAllCritical = true;
    });
    for (int i = 0; i < 2; i++) EXPECT_EQ(Apply(Hero, Enemy, Effect(EmberTrigger, 5)), "Applied");
    EXPECT_EQ(Enemy.Ember, 2);
    // 206.25 x 1.5 x 2 = 618.75 for each bomb. Both follow the hit that set them off, and the row
    // is told last.
    EXPECT_EQ(Apply(Hero, Enemy, Effect(NormalDamage, 1)), "206 618! EmberBomb 618! EmberBomb Applied");
    EXPECT_EQ(Enemy.Ember, 0);
    EXPECT_EQ(Enemy.EmberCaster, &Hero);

    Apply(Hero, Enemy, Effect(EmberTrigger, 5));
    Field.Run(4.9);
    EXPECT_EQ(Enemy.Ember, 1);
    Field.Run(0.2);
    EXPECT_EQ(Enemy.Ember, 0);
}

TEST_F(InstantEffects, AFreezeComesBeforeItsHitAndHelpsTheNext) {
    EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamage, 1)), "206 Applied");
    Field.Apply(Hero, Hero, Effect(FreezingTriggerUpkeepEffect, 1));
    Field.Apply(Hero, Hero, Effect(CorrectFreezingTimeRateUpkeepEffect, 0.5));
    // The first Applied is the freeze, the second the hit. The hit is not critical, as the hero
    // has no critical chance yet.
    EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamage, 1)), "Applied 206 Applied");

    // Half a chance, counted twice, is certain; and the frozen are not frozen again.
    Field.Apply(Hero, Hero, Effect(CorrectAbilityUpkeepEffect, int(eAbilityType::CriticalChance), 0.5));
    // Eight times, since a chance left at one half could pass a single try by luck.
    for (int i = 0; i < 8; i++) EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamage, 1)), "412! Applied");
    Field.Apply(Hero, Hero, Effect(CorrectAbilityUpkeepEffect, int(eAbilityType::CriticalChance), 0.5));
    Field.Apply(Hero, Hero, Effect(FreezingCriticalDamageUpkeepEffect, 1));
    // The critical factor of 2 grows by 1, so 206.25 x 3 = 618.75. The second half of critical
    // chance is needed because this kind adds nothing to the chance.
    EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamageFixTrigger, 1, 1)), "618! Applied");

    // The rate of 0.5 makes the freeze last 3 x 1.5 = 4.5 seconds: still there at 4.4, gone at
    // 4.6.
    Field.Run(4.4);
    EXPECT_TRUE(Enemy.IsFreezing.Value());
    Field.Run(0.2);
    EXPECT_FALSE(Enemy.IsFreezing.Value());
    EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamageFixTrigger, 1, 0)), "412! Applied");
    // Frozen by this very row, yet only 412: the price was set before the freeze.
    EXPECT_EQ(Apply(Hero, Enemy, Effect(FreezingDamageFixTrigger, 1, 1)), "Applied 412! Applied");
}

TEST_F(InstantEffects, ALockOnHelpsAllButItsCaster) {
    Give(Hero, [](auto&, AbilityBuild& to) { to.LockOnDamage = 0.1; });
    EXPECT_EQ(Apply(Hero, Enemy, Effect(LockOnTrigger, 0.3)), "LockOnUpkeepEffect Applied");
    EXPECT_EQ(Apply(Hero, Enemy, Effect(NormalDamage, 1)), "206 Applied");
    // 0.3 + 0.1 on one side of the sum of two gives 2.4 instead of 2, so 206.25 x 1.2 = 247.5.
    EXPECT_EQ(Apply(Field.Hero(PlainActor()), Enemy, Effect(NormalDamage, 1)), "247 Applied");
}

TEST_F(InstantEffects, HealingAndManaStayWithinTheirBounds) {
    Hero.Hp = 1000;
    Give(Hero, [](auto&, AbilityBuild& to) { to.HPRecoveryBonusRate = 0.5; });
    Apply(Hero, Hero, Effect(HPRecoveryRate, 0.1));
    // 1000 + 10000 x 0.1 x 1.5. The enemy's heal below lacks the hero's bonus and adds 1000.
    EXPECT_EQ(Hero.Hp.Value(), 2500);
    Apply(Enemy, Hero, Effect(HPRecoveryOwnerMaxHpRate, 0.1));
    EXPECT_EQ(Hero.Hp.Value(), 3500);
    Apply(Hero, Hero, Effect(HPRecoveryRate, -1));
    EXPECT_EQ(Hero.Hp.Value(), 3500);
    Apply(Hero, Hero, Effect(HPRecoveryRate, 1));
    EXPECT_EQ(Hero.Hp.Value(), 10000);

    Apply(Hero, Hero, Effect(GetMana, 2.55));
    EXPECT_EQ(Hero.Mana.Value(), 25);
    Apply(Hero, Hero, Effect(GetManaByMaxManaRate, 0.65));
    EXPECT_EQ(Hero.Mana.Value(), 90);
    // The answer is the real change: from 90 only 10 fit below 100, and from 100 no more than 100
    // can go.
    EXPECT_EQ(Hero.CorrectMana(30), 10);
    EXPECT_EQ(Hero.CorrectMana(-150), -100);
}

}  // namespace
