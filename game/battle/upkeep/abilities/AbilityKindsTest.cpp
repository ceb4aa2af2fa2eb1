/*
 * Checks how upkeep effects that correct abilities repeat, whom they reach and when they are
 * counted again. Each test gets a fresh battle with one archer as Hero, applies rows through
 * Field.Apply, caster before target, and moves time with Field.Run. Maximum HP starts at 10000, so
 * a rate of 0.1 shows as 11000 and a flat 10 as 10010.
 */
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

using enum eSkillEffectType;
using Ability = eAbilityType;

struct AbilityKinds : testing::Test {
    static ActorData Archer() {
        ActorData row = PlainActor();
        row.ClassIndex = 2;
        row.WeaponType = eWeaponType::Bow;
        row.AttackPhysicsMin = row.AttackMagicalMin = 10;
        row.AttackMagicalMax = 100;
        return row;
    }

    // Stays above Hero, whose initializer uses it: members are built in order of declaration.
    TestBattle Field;
    BattleHeroInfo& Hero = Field.Hero(Archer());
};

TEST_F(AbilityKinds, RepeatsAddReplaceOrStack) {
    struct Case {
        EffectData Row;
        std::vector<int64_t> MaxHps;
        size_t Effects;
    };
    // MaxHps holds the value after each application. A step of 0.05 with a cap of 0.15 gives
    // 10500, 11000, 11500 and then no more. The last row has no time, so it leaves nothing behind.
    const Case cases[] = {
        {Effect(CorrectAbilityRateUpkeepEffect, 1, 0.1, 0, 3), {11000, 12000}, 2},
        {Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.1, 0, 3), {11000, 11000}, 1},
        {Effect(CorrectAbilityRateOnlyOneSFRTUpkeepEffect, 1, 0.05, 0.15, 3), {10500, 11000, 11500, 11500}, 1},
        {Effect(CorrectAbilityRateOnlyOneSFRTUpkeepEffect, 1, -0.1, -0.15, 3), {9000, 8500, 8500}, 1},
        {Effect(CorrectAbilityOnlyOneSFRTUpkeepEffect, 1, 10, 25, 3), {10010, 10020, 10025, 10025}, 1},
        {Effect(CorrectAbilityUpkeepEffect, 1, 10, 0, 0), {10000}, 0}};
    for (const Case& it : cases) {
        SCOPED_TRACE(EnumName(it.Row.EffectType));
        for (const int64_t maxHp : it.MaxHps) {
            // Four applications span six seconds and the rows last three, so a stack survives only
            // if each application starts its time anew.
            Field.Run(2);
            Field.Apply(Hero, Hero, it.Row);
            EXPECT_EQ(Hero.MaxHp.Value(), maxHp);
        }
        EXPECT_EQ(Hero.UpkeepEffects().size(), it.Effects);
        Field.Run(2.9);
        EXPECT_EQ(Hero.UpkeepEffects().empty(), it.Effects == 0);
        // Now 3.1 seconds after the last application; the next case shares this hero and needs it
        // back at 10000.
        Field.Run(0.2);
        EXPECT_EQ(Hero.MaxHp.Value(), 10000);
    }
}

TEST_F(AbilityKinds, OnlyOneMeansOneForEachAbilityWithTheNewestRowAndCaster) {
    BattleUnitInfo& other = Field.Hero(Archer());
    UpkeepEffect* first = Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.1));
    EXPECT_NE(Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 2, 0.1)), first);
    // Same ability, so the first effect lives on with the new caster and rate: 13000, not 14000.
    EXPECT_EQ(Field.Apply(other, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.3)), first);
    EXPECT_EQ(first->Context.Owner, &other);
    EXPECT_EQ(Hero.MaxHp.Value(), 13000);
}

TEST_F(AbilityKinds, AStackIsNotLoweredToTheCapOfAnotherSkill) {
    for (const Decimal sign : {1, -1}) {
        Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneSFRTUpkeepEffect, 1, sign * 0.5, sign * 0.5, 1));
        const int64_t strong = Hero.MaxHp.Value();
        // Its own cap would mean 12000, but the 15000 already reached must hold; for the negative
        // sign, 5000 and not 8000.
        Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneSFRTUpkeepEffect, 1, sign * 0.2, sign * 0.2, 1));
        EXPECT_EQ(Hero.MaxHp.Value(), strong);
        Field.Run(1.1);
    }
}

TEST_F(AbilityKinds, ThePartysReachOnlyTheHeroesWhoFit) {
    BattleUnitInfo& other = Field.Hero(PlainActor());
    BattleUnitInfo& party = *Field->FieldOwner;
    Field.Apply(party, party, Effect(CorrectAbilityClassTypeRateUpkeepEffect, 1, 0.1, 2));
    Field.Apply(party, party, Effect(WeaponTypeAttackPhysicsMaxRateUpkeepEffect, 3, 0.5));
    EXPECT_EQ(Hero.MaxHp.Value(), 11000);
    EXPECT_EQ(Hero.GetAbilityValue(Ability::AttackPhysicsMax), 150);
    EXPECT_EQ(other.MaxHp.Value(), 10000);
    EXPECT_EQ(other.GetAbilityValue(Ability::AttackPhysicsMax), 100);
}

TEST_F(AbilityKinds, ItsClassIsCountedAnewAsOthersJoin) {
    Field.Apply(Hero, Hero, Effect(CorrectAbilityClassType2RateUpkeepEffect, 1, 0.1, 2));
    EXPECT_EQ(Hero.MaxHp.Value(), 11000);
    Field.Hero(Archer());
    Field.Hero(PlainActor());
    // The count is taken at a rebuild: two archers at 0.1 each give 12000, and the plain hero adds
    // nothing.
    Hero.RebuildAbility();
    EXPECT_EQ(Hero.MaxHp.Value(), 12000);
}

TEST_F(AbilityKinds, WhatCountsInTheLeadChangesWithIt) {
    Field.Apply(Hero, Hero, Effect(CorrectAbilityOnFieldUpkeepEffect, 1, 5));
    Field.Apply(Hero, Hero, Effect(CorrectAbilityOffFieldUpkeepEffect, 1, 70));
    Hero.IsMainHero = false;
    // 10005 would be the value in the lead, and 10075 would mean that both count.
    EXPECT_EQ(Hero.MaxHp.Value(), 10070);
}

}  // namespace
