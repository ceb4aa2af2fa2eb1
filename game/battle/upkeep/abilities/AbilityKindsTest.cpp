#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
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

    TestBattle Field;
    BattleHeroInfo& Hero = Field.Hero(Archer());
};

TEST_F(AbilityKinds, EachGivesItsNumberAndTakesItBack) {
    struct Case {
        EffectData Row;
        Ability Of;
        Decimal Expected;
    };
    const Case cases[] = {
        {Effect(CorrectAbilityRateUpkeepEffect, 1, 0.1), Ability::MaxHp, 11000},
        {Effect(CorrectAbilityRateUpkeepEffect, 2.5, 0.1), Ability::MovePower, 33},
        {Effect(CorrectAbilityRateUpkeepEffect, 3.5, 0.1), Ability::AttackPhysicsMax, 110},
        {Effect(CorrectAbilityRateUpkeepEffect, 99, 0.1), Ability::MaxHp, 10000},
        {Effect(CorrectAbilityClassTypeRateUpkeepEffect, 1, 0.1, 2.9), Ability::MaxHp, 11000},
        {Effect(CorrectAbilityClassTypeRateUpkeepEffect, 1, 0.1, 3), Ability::MaxHp, 10000},
        {Effect(CorrectAbilityClassType2RateUpkeepEffect, 1, 0.1, 2), Ability::MaxHp, 12000},
        {Effect(WeaponTypeAttackPhysicsMinRateUpkeepEffect, 3, 0.5), Ability::AttackPhysicsMin, 15},
        {Effect(WeaponTypeAttackPhysicsMaxRateUpkeepEffect, 3, 0.5), Ability::AttackPhysicsMax, 150},
        {Effect(WeaponTypeAttackMagicalMinRateUpkeepEffect, 3, 0.5), Ability::AttackMagicalMin, 15},
        {Effect(WeaponTypeAttackMagicalMaxRateUpkeepEffect, 3, 0.5), Ability::AttackMagicalMax, 150},
        {Effect(WeaponTypeAttackMagicalMaxRateUpkeepEffect, 4, 0.5), Ability::AttackMagicalMax, 100},
        {Effect(CorrectAbilityUpkeepEffect, 1, -30), Ability::MaxHp, 9970},
        {Effect(CorrectAbilityClassTypeUpkeepEffect, 1, 5, 2), Ability::MaxHp, 10005},
        {Effect(CorrectAbilityClassTypeUpkeepEffect, 1, 5, 1), Ability::MaxHp, 10000},
        {Effect(CorrectAbilityOnFieldUpkeepEffect, 1, 5), Ability::MaxHp, 10005},
        {Effect(CorrectAbilityOffFieldUpkeepEffect, 1, 5), Ability::MaxHp, 10000},
        {Effect(CardLevelOneHundredCorrectAbilityUpkeepEffect, 1, 5), Ability::MaxHp, 10005},
        {Effect(CardLevelTwoHundredCorrectAbilityUpkeepEffect, 1, 5), Ability::MaxHp, 10000},
        {Effect(RankCCorrectAbilityUpkeepEffect, 1, 5), Ability::MaxHp, 10000},
        {Effect(CorrectAttackPhysicsUpkeepEffect, 7), Ability::AttackPhysicsMin, 17},
        {Effect(CorrectAttackMagicalUpkeepEffect, 7), Ability::AttackMagicalMax, 107},
        {Effect(IncreasePhysicsAttackByMaxHPUpkeepEffect, 0.01, 80), Ability::AttackPhysicsMax, 180},
        {Effect(IncreaseMagicAttackByByMaxHPUpkeepEffect, 0.005, 80), Ability::AttackMagicalMin, 60}};

    Field.Hero(Archer());
    const auto info = std::make_shared<CharacterInfo>();
    info->Data = Hero.Data;
    info->Cards = {60, 0, 40};
    for (const int32_t level : {60, 40}) {
        auto& card = Service<PlayerDataManager>().Data.CardInfos[level] = std::make_shared<CardInfo>();
        card->Level = level;
    }
    Hero.Info = info;

    for (const Case& it : cases) {
        SCOPED_TRACE(EnumName(it.Row.EffectType));
        ASSERT_TRUE(FindUpkeepKind(it.Row.EffectType));
        const Decimal before = Hero.GetAbilityValue(it.Of);
        UpkeepEffect* effect = Field.Apply(Hero, Hero, it.Row);
        EXPECT_EQ(Hero.GetAbilityValue(it.Of), it.Expected);
        if (effect) effect->Dispose();
        EXPECT_EQ(Hero.GetAbilityValue(it.Of), before);
    }
}

TEST_F(AbilityKinds, RepeatsAddReplaceOrStack) {
    struct Case {
        EffectData Row;
        std::vector<int64_t> MaxHps;
        size_t Effects;
    };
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
            Field.Run(2);
            Field.Apply(Hero, Hero, it.Row);
            EXPECT_EQ(Hero.MaxHp.Value(), maxHp);
        }
        EXPECT_EQ(Hero.UpkeepEffects().size(), it.Effects);
        Field.Run(2.9);
        EXPECT_EQ(Hero.UpkeepEffects().empty(), it.Effects == 0);
        Field.Run(0.2);
        EXPECT_EQ(Hero.MaxHp.Value(), 10000);
    }
}

TEST_F(AbilityKinds, OnlyOneMeansOneForEachAbilityWithTheNewestRowAndCaster) {
    BattleUnitInfo& other = Field.Hero(Archer());
    UpkeepEffect* first = Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.1));
    EXPECT_NE(Field.Apply(Hero, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 2, 0.1)), first);
    EXPECT_EQ(Field.Apply(other, Hero, Effect(CorrectAbilityRateOnlyOneUpkeepEffect, 1, 0.3)), first);
    EXPECT_EQ(first->Context.Owner, &other);
    EXPECT_EQ(Hero.MaxHp.Value(), 13000);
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

TEST_F(AbilityKinds, WhatCountsInTheLeadChangesWithIt) {
    Field.Apply(Hero, Hero, Effect(CorrectAbilityOnFieldUpkeepEffect, 1, 5));
    Field.Apply(Hero, Hero, Effect(CorrectAbilityOffFieldUpkeepEffect, 1, 70));
    Hero.IsMainHero = false;
    EXPECT_EQ(Hero.MaxHp.Value(), 10070);
}

}  // namespace
