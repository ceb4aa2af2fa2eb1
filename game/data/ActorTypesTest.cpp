/*
 * Pins the lookups on actor and gear enums, the abilities read from an actor row, and which
 * missions lead to a place. The functions are called directly, with no table loaded.
 */
#include "game/data/ActorTypes.h"

#include <gtest/gtest.h>

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ProgressTables.h"

namespace {

TEST(ActorTypes, KeysAndColoursHaveAnAnswerForEveryValue) {
    EXPECT_EQ(GetTextKey(eActorElement::Wind), "UI_CharacterView_Element_Wind");
    // A number outside its enum still gets an answer: a fixed word here, the default colour below.
    EXPECT_EQ(GetTextKey(eActorRole(5)), "ERROR");
    EXPECT_EQ(GetTextKey(eCardType::Student), "UI_EquipView_CardType_Studen");
    EXPECT_EQ(GetColor(eActorRarity(-1)), Color());
    EXPECT_EQ(GetColor(eGemColor(5)), Color());
    EXPECT_EQ(GetColor(eEquipGrade::Epic), Color::Hex(0xff70a6));

    // The flags make 1 | 4 = 5. Grade None answers to the Normal bit, so only Elite, bit 2, is
    // missing.
    const auto flags = eActorGradeFlag(int(eActorGradeFlag::Normal) | int(eActorGradeFlag::Boss));
    EXPECT_TRUE(IsContainFlag(flags, eActorGrade::None));
    EXPECT_FALSE(IsContainFlag(flags, eActorGrade::Elite));
    EXPECT_TRUE(IsContainFlag(flags, eActorGrade::Boss));
}

TEST(ActorTypes, AbilitiesOfAnActor) {
    ActorData actor;
    actor.LvPerMaxHp = 1.5;
    actor.MaxMana = 100;
    EXPECT_EQ(actor.GetLvPerAbility(eAbilityType::MaxHp, 10), Decimal(15));
    // An ability without growth per level gives zero, whatever the level.
    EXPECT_EQ(actor.GetLvPerAbility(eAbilityType::ElementLevel, 5), Decimal());
    EXPECT_EQ(actor.GetAbility(eAbilityType::MaxMana), Decimal(100));
    EXPECT_FALSE(actor.GetAbility(eAbilityType::Last));
}

TEST(ActorTypes, SomeMissionsLeadNowhere) {
    // The numbers of both lists meet at the edges of the gaps: 22 and 26 lead somewhere, 23 to 25
    // do not.
    for (const int type : {0, 3, 4, 8, 9, 23, 24, 25, 53, 60, 100, 110})
        EXPECT_FALSE(IsGotoAble(eAchievementMissionType(type))) << type;
    for (const int type : {1, 7, 10, 22, 26, 52, 54, 59, 101, 109})
        EXPECT_TRUE(IsGotoAble(eAchievementMissionType(type))) << type;
}

}  // namespace
