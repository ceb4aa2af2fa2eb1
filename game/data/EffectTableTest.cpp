/*
 * Checks how an effect's factors grow with equipment and with lessons, and what a built copy keeps
 * of its origin.
 */
#include "game/data/EffectTable.h"

#include <gtest/gtest.h>

#include "game/data/AcademyTables.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"

namespace {

TEST(EffectTable, EffectsGrowWithWhatGrantsThem) {
    const EffectData hit{
        .Index = 7, .EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1, .Sfx = "Hit"};
    EquipData sword;
    sword.BaseEffectLevelFactor = 0.1f;
    sword.BaseEffectLevelFactor2 = 0.2f;

    EXPECT_EQ(EffectData::ToBuildEffectData(hit, sword, 1).EffectFactor, 1);
    // Level 11 is ten steps: 1 + 10 * 0.1 = 2 for the first factor, 0 + 10 * 0.2 = 2 for the
    // second.
    const auto grown = EffectData::ToBuildEffectData(hit, sword, 11);
    EXPECT_EQ(grown.EffectFactor, 2);  // 0.1f counts as 0.1
    EXPECT_EQ(grown.EffectFactor2, 2);
    EXPECT_EQ(grown.Sfx, "Hit");
    EXPECT_EQ(grown.Index, 0);
    // The negative step count is raised to 0, which leaves the origin's factor.
    EXPECT_EQ(EffectData::ToBuildEffectData(hit, sword, -5).EffectFactor, 1);

    ClassData lessons;
    lessons.BaseEffectLevelFactor = 0.5f;
    // Lessons already grow at level 1: 1 + 1 * 0.5 = 1.5.
    EXPECT_EQ(EffectData::ToBuildEffectData(hit, lessons, 1).EffectFactor, Decimal(1.5));

    // Its first factor is the number of an ability.
    const EffectData correction{.EffectType = eSkillEffectType::CorrectAbilityUpkeepEffect, .EffectFactor = 3};
    // Growing it would point the effect at another ability, so only the second factor moves.
    EXPECT_EQ(EffectData::ToBuildEffectData(correction, sword, 11).EffectFactor, 3);
    EXPECT_EQ(EffectData::ToBuildEffectData(correction, sword, 11).EffectFactor2, 2);
}

}  // namespace
