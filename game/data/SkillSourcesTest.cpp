/*
 * Checks which fields a battle's skill takes from which row, using a base and a wrap that differ
 * in level, launcher and address.
 */
#include "game/data/LauncherTypes.h"
#include "game/data/SkillSources.h"

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "game/data/CommonTable.h"

TEST(SkillSources, RepeatTheirRows) {
    // Building a BattleLevelUpSkillData reads CommonTable, so it is added first.
    Services game;
    game.Add<CommonTable>();
    SkillData base, wrap;
    base.Index = 11, base.Group = 1, base.Level = 4, base.Name = "Lance", base.Effects = {7},
    base.IsSpecialSkill = true;
    base.LauncherType = eSkillLauncherType::FrostSlashLauncher;
    wrap.Level = 3, wrap.LauncherType = eSkillLauncherType::FrostSpineLauncher, wrap.Address = "Lance3";

    const EquipSkillData sword(nullptr, 1, &base);
    EXPECT_EQ(sword.Name, "Lance");
    EXPECT_EQ(sword.Index, 0);
    EXPECT_FALSE(sword.IsSpecialSkill);
    // Without a row the fields keep their defaults.
    EXPECT_EQ(EquipSkillData(nullptr, 0, nullptr).Group, 0);

    const BattleLevelUpSkillData learned(&base, &wrap, 3, nullptr);
    // Group and Effects come from base; level 3, not 4, comes from wrap.
    EXPECT_EQ(learned.Group, 1);
    EXPECT_EQ(learned.Effects, std::vector{7});
    EXPECT_EQ(learned.Level, 3);
    EXPECT_EQ(learned.Address, "Lance3");
    EXPECT_EQ(learned.LauncherType, eSkillLauncherType::FrostSpineLauncher);

    // No wrap: base's level 4 and launcher are blanked, its name stays.
    const DefaultBattleSkillData snack(&base);
    EXPECT_EQ(snack.Level, 0);
    EXPECT_EQ(snack.LauncherType, eSkillLauncherType::None);
    EXPECT_EQ(snack.Name, "Lance");
}
