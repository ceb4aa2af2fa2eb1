/*
 * Checks the gear rules in two ways. The first tests feed small handmade rows to the level,
 * fitting and grid rules and need no game data. The last one walks the real weapon table and looks
 * up a skill for each weapon, so it can fail through a change of data alone.
 */
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/SkillTables.h"
#include "game/testing/TestGame.h"
#include "game/ui/screens/gear/equip/Inventory.h"
#include "game/ui/screens/gear/shared/GearRules.h"

TEST(GearRules, LevelsAreAffordableUntilGoldMaterialOrLevelsRunOut) {
    GemData row;
    row.LevelUpGoldFactor = 10;  // 39, 58, 78, 98 and 117 for the levels 2 to 6
    struct Case {
        int32_t Level;
        LevelUpCost Held;
        int32_t Levels;
    };
    // Four levels from level 1 cost 39 + 58 + 78 + 98 = 273, so 273 gold buys four and 272 only
    // three; a fifth would need 390. Two materials stop at two levels whatever the gold. From 98
    // only two levels are left, and at 100 none, however much is held.
    for (const Case it : {Case{1, {300, 10}, 4},
                          {1, {273, 10}, 4},
                          {1, {272, 10}, 3},
                          {1, {300, 2}, 2},
                          {1, {38, 10}, 0},
                          {1, {300, 0}, 0},
                          {98, {INT32_MAX, INT32_MAX}, 2},
                          {100, {INT32_MAX, INT32_MAX}, 0}}) {
        GemInfo gem;
        gem.Data = &row;
        gem.Level = it.Level;
        EXPECT_EQ(AffordableLevels(gem, it.Held), it.Levels) << it.Level << " " << it.Held.Gold;
    }
}

TEST(GearRules, AWeaponFitsItsTypeOrItsOwnHeroAlone) {
    ActorData hero;
    hero.Group = 7;
    hero.WeaponType = eWeaponType::Bow;
    EXPECT_TRUE(Fits({.WeaponType = eWeaponType::Bow}, hero));
    EXPECT_FALSE(Fits({.WeaponType = eWeaponType::Gun}, hero));
    // Both of these have the hero's weapon type, so only SpecialActorGroup decides: 7 is this
    // hero's group, 8 is another's.
    EXPECT_TRUE(Fits({.WeaponType = eWeaponType::Bow, .SpecialActorGroup = 7}, hero));
    EXPECT_FALSE(Fits({.WeaponType = eWeaponType::Bow, .SpecialActorGroup = 8}, hero));
}

TEST(Inventory, FreePlacesFillTheGrid) {
    // Every total is a multiple of 6 and leaves at least one free place: 35 pieces get one filler,
    // and 36 get six. The total doesn't simply rise with the pieces, since 6 make 36 while 17 make
    // 30.
    const std::pair<size_t, size_t> cases[] = {{0, 30},  {1, 30},  {5, 30},  {6, 36},  {17, 30},
                                               {18, 36}, {29, 36}, {30, 36}, {35, 36}, {36, 42}};
    for (const auto [pieces, cells] : cases) EXPECT_EQ(pieces + FillerCount(pieces), cells) << pieces;
}

using GearSeason = GameTest;

// Or its popup would say that the skill is missing, and it would do nothing in a battle.
TEST_F(GearSeason, EveryWeaponHasItsOptionAtEachGrade) {
    for (const EquipData& weapon : Service<EquipTable>()) {
        EXPECT_LE(weapon.Grade, eEquipGrade::Epic) << weapon.Index << ": its popup promises a grade out of reach";
        std::vector<int32_t> groups{weapon.SpecialSkillGroup};
        // A group of 0 means that the weapon has no skill group of its own. The list then holds
        // the groups of the forge rows for its type, and of those with type None, which count for
        // every weapon.
        if (!weapon.SpecialSkillGroup) {
            groups.clear();
            for (const ForgeData& row : Service<ForgeTable>())
                if (row.WeaponType == eWeaponType::None || row.WeaponType == weapon.WeaponType)
                    groups.push_back(row.SkillGroup);
        }
        EXPECT_EQ(weapon.EquipPart, eEquipPart::Weapon) << weapon.Index << ": no screen lists other parts";
        EXPECT_FALSE(groups.empty()) << weapon.Index;
        // Skill levels start one above the grade's number, so a grade of value 0 needs level 1.
        // Each group in the list must have that level, not just one of them.
        for (const int32_t group : groups)
            EXPECT_TRUE(Service<SkillTable>().OfLevel(group, int32_t(weapon.Grade) + 1)) << weapon.Index;
    }
}
