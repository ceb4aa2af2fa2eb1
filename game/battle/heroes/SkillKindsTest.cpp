/*
 * Checks the registries of launcher and effect kinds against the enums that rows use, so that a
 * type added without a class is noticed. A battle is kept alive during each lookup, and the last
 * test sees what attaching an unsupported row does.
 */
#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepKind.h"
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

TEST(SkillKinds, EveryTypeOfLauncherHasAClass) {
    using enum eSkillLauncherType;
    const TestBattle test;
    for (const auto& entry : EnumOf<eSkillLauncherType>().Entries()) {
        const auto type = eSkillLauncherType(entry.Value);
        // The comparison works both ways: these three must have no class, and every other type
        // must have one.
        const bool onlyKeepsItsNumber =
            type == None || type == ExpressSkillLauncher || type == ExpressSkillLauncher2;
        EXPECT_EQ(FindLauncherKind(type) == nullptr, onlyKeepsItsNumber) << entry.Name;
    }
}

// Those of courses are never applied: the party reads their rows.
TEST(SkillKinds, EveryTypeOfEffectEitherActsAtOnceOrLasts) {
    const TestBattle test;
    for (const auto& entry : EnumOf<eSkillEffectType>().Entries()) {
        const auto type = eSkillEffectType(entry.Value);
        if (type == eSkillEffectType::None || entry.Name.starts_with("Curriculum")) continue;
        // Exactly one of the two may be found; a type known to both, or to neither, fails.
        EXPECT_NE(FindInstantKind(type) != nullptr, FindUpkeepKind(type) != nullptr) << entry.Name;
    }
}

TEST(SkillKinds, ARowWhoseLauncherHasNoClassIsAnError) {
    TestBattle test;
    SkillData skill;
    skill.LauncherType = eSkillLauncherType::ExpressSkillLauncher;
    EXPECT_FALSE(test->AttachSkill(test.Hero(), test.Add(skill)));
    // Takes the expected error out of the battle, so none is left in its list.
    EXPECT_EQ(std::exchange(test.Errors, {}).size(), 1u);
}
