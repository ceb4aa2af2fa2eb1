/*
 * Pins down the arithmetic and ordering rules behind the hero screens without opening a screen.
 * The first three tests work on plain values built on the spot, while those on HeroRules run
 * inside a GameTest and can use its tables. Several walk through an array of inputs with expected
 * results and print the index of the row that fails. NumbersOf and Printed serve the last test:
 * one makes a snapshot from a few abilities, the other turns finished rows back into text.
 */
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/player/HeroFilter.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestGame.h"
#include "game/ui/screens/heroes/HeroAbilities.h"
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/levels/ExpMaterials.h"
#include "game/ui/screens/heroes/roster/HeroOrder.h"
#include "game/ui/screens/heroes/skills/SkillCosts.h"

namespace {

using HeroRules = GameTest;

constexpr int32_t Zozovu = 10001, IceLance = 10001;  // its levels cost 5, 10, 15 and 20

// Abilities left out of the map keep the default Decimal, and so does all of Base until the caller
// fills it. The attack type is Magical, so the attack row shows the magical range.
HeroSnapshot NumbersOf(std::map<eAbilityType, double> values) {
    HeroSnapshot hero{.AttackType = eAttackType::Magical};
    for (const auto& [type, value] : values) hero.Abilities[size_t(type)] = Decimal(value);
    return hero;
}

// The gap follows its value with no space, so a line such as "20%" means that the row's Gap was
// empty.
std::vector<std::string> Printed(const std::vector<AbilityRow>& rows) {
    std::vector<std::string> lines;
    for (const AbilityRow& row : rows) lines.push_back(row.Value + row.Gap);
    return lines;
}

}  // namespace

// A group left at its default lets any hero pass, but one that disagrees is enough to refuse:
// Property 2 with AttackType 1 fails although the property fits. Get 1 wants an owned hero, Get 2
// one that is not owned.
TEST(HeroFilter, EveryGroupMustAgree) {
    const ActorData hero{.ClassIndex = 2, .AttackType = eAttackType::Magical, .Element = eActorElement::Water};
    const struct {
        HeroFilter Filter;
        bool Owned, NotOwned;
    } cases[] = {{{}, true, true},
                 {{.Property = 2, .AttackType = 2, .Class = 2}, true, true},
                 {{.Property = 1}, false, false},
                 {{.Property = 2, .AttackType = 1}, false, false},
                 {{.Class = 1}, false, false},
                 {{.Get = 1}, true, false},
                 {{.Get = 2}, false, true}};
    for (const auto& it : cases) {
        EXPECT_EQ(it.Filter.Passes(hero, true), it.Owned) << &it - cases;
        EXPECT_EQ(it.Filter.Passes(hero, false), it.NotOwned) << &it - cases;
    }
}

// From 9 a step forward wraps to 7, and from 7 a step back wraps to 9. A group outside the list,
// such as 5, enters at the first when going forward and at the last when going back. An empty list
// gives 0.
TEST(HeroPages, GoRoundAndAreEnteredFromTheirEnds) {
    const int32_t groups[] = {7, 8, 9};
    const struct {
        int32_t From, Step, To;
    } cases[] = {{7, 1, 8}, {9, 1, 7}, {7, -1, 9}, {5, 1, 7}, {5, -1, 9}};
    for (const auto& it : cases) EXPECT_EQ(NeighbourIn(groups, it.From, it.Step), it.To) << it.From;
    EXPECT_EQ(NeighbourIn({}, 7, 1), 0);
}

// The count is rounded up, as the last piece may overshoot: 950 missing at 100 each takes 10. It
// is capped by what is held, and what other materials already cover comes off first: 1950 less one
// large of 1000 leaves 950, again 10.
TEST(StudyMaterials, NoMoreCanBeChosenThanReachTheLastLevel) {
    ItemData small, large;
    small.Value1 = 100;
    large.Value1 = 1000;
    const struct {
        int64_t Missing;
        int32_t Held, LargeChosen, Usable;
    } cases[] = {{950, 50, 0, 10}, {950, 4, 0, 4}, {1950, 50, 1, 10}, {950, 50, 1, 0}, {-20, 50, 0, 0}};
    for (const auto& it : cases) {
        // The 3 small ones already chosen must not reduce their own limit; if they did, 950 would
        // leave room for 7 instead of 10.
        const StudyMaterial materials[] = {{&small, it.Held, 3}, {&large, 9, it.LargeChosen}};
        EXPECT_EQ(UsableMaxCount(materials, materials[0], it.Missing), it.Usable) << &it - cases;
    }
}

// Each of the three heroes leads in something: level 30, grade 4 or 300 battle points. The null
// entry stands for a hero without a record and must come last in every order.
TEST_F(HeroRules, EachOrderHasItsOwnFirstAndStrangersLast) {
    const auto high = PlayerHeroes::CreateDummyCharacterInfo(Zozovu, 1, 30);
    const auto graded = PlayerHeroes::CreateDummyCharacterInfo(Zozovu, 4, 10);
    const auto strong = PlayerHeroes::CreateDummyCharacterInfo(Zozovu, 2, 5);
    const std::pair<const CharacterInfo*, int32_t> heroes[] = {
        {nullptr, 0}, {high.get(), 200}, {graded.get(), 100}, {strong.get(), 300}};
    using enum eHeroOrder;
    const std::pair<eHeroOrder, const CharacterInfo*> firsts[] = {
        {Sort_LevelUp, high.get()},   {Sort_LevelDown, strong.get()},     {Sort_GradeUp, graded.get()},
        {Sort_GradeDown, high.get()}, {Sort_BattlePointUp, strong.get()}, {Sort_BattlePointDown, graded.get()}};
    for (const auto& [order, first] : firsts) {
        // The smallest key comes first, so the "Up" orders put the highest level, grade or battle
        // points at the front.
        const auto keyOf = [order](const auto& hero) { return OrderKeyOf(order, hero.first, hero.second); };
        EXPECT_EQ(std::ranges::min(heroes, {}, keyOf).first, first) << EnumName(order);
        EXPECT_EQ(std::ranges::max(heroes, {}, keyOf).first, nullptr) << EnumName(order);
    }
}

TEST_F(HeroRules, GradesAreReachedNextOrLocked) {
    // Draws the cells as text: "*" is reached, "x" is locked, "-" is neither, and brackets mark
    // the selected one. At grade 4 three are reached, the fourth cell is the next step and the
    // fifth stays locked. A dummy shows all as reached, whatever its grade.
    const auto picture = [](int32_t grade, bool isDummy) {
        std::string marks;
        for (const auto& it : GradesOf(*Service<ActorTable>().OfLevel(Zozovu, grade), isDummy))
            marks += Format(it.IsSelect ? "[{0}]" : "{0}", it.IsActive ? "*" : it.IsLock ? "x" : "-");
        return marks;
    };
    EXPECT_EQ(picture(1, false), "[-]xxxx");
    EXPECT_EQ(picture(4, false), "***[-]x");
    EXPECT_EQ(picture(6, false), "****[*]");
    EXPECT_EQ(picture(1, true), "****[*]");
}

// From level 2 with 44 in hand, 10 and 15 are paid and the 19 left do not cover 20: two levels for
// 25. From level 1, 999 buys just four levels for 50, since the fifth is the last.
TEST_F(HeroRules, SkillLevelsArePaidFromTheFirstAndEndAtTheLast) {
    const struct {
        int32_t From, Material, Levels, Cost;
    } cases[] = {{1, 4, 0, 0}, {1, 5, 1, 5}, {2, 44, 2, 25}, {1, 999, 4, 50}, {5, 999, 0, 0}};
    for (const auto& it : cases) {
        EXPECT_EQ(AffordableSkillLevels(IceLance, it.From, it.Material), it.Levels) << &it - cases;
        EXPECT_EQ(CostOfSkillLevels(IceLance, it.From, it.Levels), it.Cost) << &it - cases;
    }
}

TEST_F(HeroRules, NoLevelOfAHerosSkillIsFree) {
    for (const ActorData& hero : Service<ActorTable>()) {
        // Keeps actors that have a class, and takes only the first-level row of each.
        if (!hero.ClassIndex || hero.Level > 1) continue;
        for (const int32_t group : PlayerHeroes::GetSkillGroups(hero))
            for (int32_t level = 1; level < MaxSkillLevel(group); level++)
                EXPECT_GT(CostOfSkillLevels(group, level, 1), 0) << "skill " << group << " from level " << level;
    }
}

TEST_F(HeroRules, AbilitiesAreWrittenWithWhatTheyHaveGained) {
    using enum eAbilityType;
    const HeroSnapshot before = NumbersOf({{MaxHp, 900},
                                           {AttackMagicalMin, 10},
                                           {AttackMagicalMax, 20},
                                           {CriticalChance, 0.105},
                                           {DefensePhysicsRate, 0.3},
                                           {Penetration, 0.2}});
    HeroSnapshot now = NumbersOf({{MaxHp, 2100},
                                  {AttackMagicalMin, 10},
                                  {AttackMagicalMax, 1025.9},
                                  {CriticalChance, 0.155},
                                  {DefensePhysicsRate, 0.2},
                                  {Penetration, 0.2},
                                  {AttackPhysicsMax, 77}});
    // Both row builders thus start from the same numbers: one compares with Base, the other with
    // the earlier snapshot.
    now.Base = before.Abilities;

    using Lines = std::vector<std::string>;
    // The magical maximum gains 1,005.9, which the details cut to 1,005 and the gains below round
    // to 1,006. Details also show a loss, here -10%, where the gains leave the gap empty. The
    // physical maximum of 77 appears in neither.
    EXPECT_EQ(Printed(DetailRowsOf(now)), (Lines{"2,100(+1,200)", "0", "10 ~ 1,025(+0 ~ 1,005)", "20%",
                                                 "15.5%(+5%)", "0%", "20%(-10%)", "0%"}));
    EXPECT_EQ(Printed(GainRowsOf(before, now)),
              (Lines{"2,100(+1,200)", "15.5%(+5%)", "0", "0%", "10 ~ 1,025(+0~1,006)", "20%", "20%", "0%"}));
    EXPECT_EQ(DetailRowsOf(now)[2].Name, "Magical attack");
}
