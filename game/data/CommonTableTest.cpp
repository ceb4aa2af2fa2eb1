/*
 * Checks the grades, comfort levels and academy ranks that are worked out from thresholds in small
 * tables written inline, each before and after loading.
 */
#include "game/data/CommonTable.h"

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/DormitoryTables.h"

TEST(CommonTable, GradesByItsThresholds) {
    Services services;
    // The static functions find the table through Service, so it has to be registered before they
    // are called.
    services.Add<CommonTable>();
    EXPECT_EQ(CommonTable::Data().BattleMonsterLimiterMax, 800);
    EXPECT_EQ(GetComfortValue(eDormitoryItemGrade::S), 0);
    // Lists are read with or without square brackets.
    ASSERT_TRUE(services.Get<CommonTable>()
                    .LoadSource("Common.tsv",
                                "Index\tComportValues\tComportLevels\tBattlePointGrades\n"
                                "1\t1,2,3,4,5,6,70\t[10,20,30,40]\t100,200,300\n")
                    .empty());
    const std::pair<int, int> grades[] = {{99, 0}, {100, 1}, {299, 2}, {300, 3}};
    for (const auto& [point, grade] : grades) EXPECT_EQ(CommonTable::GetBattlePointGrade(point), grade);
    // The most comfort of a level still belongs to it: 10 is the first level, 11 the second, and
    // 41 is past the last limit.
    const std::pair<int, const char*> levels[] = {{10, "01"}, {11, "02"}, {40, "04"}, {41, "05"}};
    for (const auto& [comfort, number] : levels)
        EXPECT_EQ(GetTextKey(GetComportLevel(comfort)), std::string("UI_Dormitory_Grade_") + number);
    EXPECT_EQ(GetComfortValue(eDormitoryItemGrade::S), 70);
    EXPECT_EQ(GetComfortValue(eDormitoryItemGrade::None), 0);
}

TEST(AcademyExpTable, KnowsTheRankOfAnyExperience) {
    AcademyExpTable table;
    // Without any rows the level is 1.
    EXPECT_EQ(table.GetLevel(5), 1);
    ASSERT_TRUE(table.LoadSource("AcademyExp.tsv", "Index\tPreExp\tExp\n1\t0\t100\n2\t100\t300\n").empty());
    const struct {
        int32_t Exp, Level;
        float Rate;
    } cases[] = {{-5, 1, -0.05f}, {0, 1, 0}, {99, 1, 0.99f}, {100, 2, 0}, {150, 2, 0.25f}, {600, 2, 2.5f}};
    // The rate is the share of the way from PreExp to Exp: 150 gives (150 - 100) / (300 - 100) =
    // 0.25. It is not clamped, so -5 falls below 0 and 600 on the last level gives 2.5.
    for (const auto& it : cases) {
        EXPECT_EQ(table.GetLevel(it.Exp), it.Level);
        EXPECT_FLOAT_EQ(table.GetExpRate(it.Exp), it.Rate);
    }
}
