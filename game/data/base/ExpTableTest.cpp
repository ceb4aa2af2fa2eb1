/*
 * Checks level, bar and remaining experience against a table of three levels, then the same sums
 * for passes, whose levels all cost the same.
 */
#include "game/data/base/ExpTable.h"

#include <gtest/gtest.h>

#include "game/data/ActorTables.h"
#include "game/data/PassTables.h"

namespace {

TEST(ExpTable, LevelsByExperience) {
    ActorExpTable table;
    // With no rows loaded the level is 1.
    EXPECT_EQ(table.GetLevel(50), 1);
    ASSERT_TRUE(table.LoadSource("ActorExp.tsv", "Index\tPreExp\tExp\n1\t0\t0\n2\t0\t100\n3\t100\t250\n").empty());
    EXPECT_EQ(table.MaxLevel(), 3);
    // At 175 the next row is level 3, so the bar is (175 - 100) / (250 - 100) = 0.5 and 75 remain.
    // Below the first row, -1 still gives its level, with the bar held at 0.
    const struct {
        int64_t Exp;
        int Level;
        float Rate;
        int Remaining;
    } cases[] = {{-1, 1, 0, 101},    {0, 1, 0, 100}, {99, 1, 0.99f, 1}, {100, 2, 0, 150},
                 {175, 2, 0.5f, 75}, {250, 3, 1, 0}, {9000, 3, 1, 0}};
    for (const auto& it : cases) {
        EXPECT_EQ(table.GetLevel(it.Exp), it.Level) << it.Exp;
        EXPECT_FLOAT_EQ(table.GetExpRate(it.Exp), it.Rate) << it.Exp;
        EXPECT_EQ(table.GetRemainExpForLevelUp(it.Exp), it.Remaining) << it.Exp;
    }
}

TEST(ExpTable, PassesRiseEvenly) {
    EXPECT_EQ(PassLevel(3499, 100, 35), 34);
    EXPECT_FLOAT_EQ(PassLevelRate(3450, 100, 35), 0.5f);
    EXPECT_EQ(PassLevel(10000, 100, 35), 35);
    EXPECT_FLOAT_EQ(PassLevelRate(10050, 100, 35), 1);
    // Levels that cost 0 give level 0 and an empty bar, not a division by zero.
    EXPECT_EQ(PassLevel(10000, 0, 35), 0);
    EXPECT_FLOAT_EQ(PassLevelRate(10000, 0, 35), 0);
}

}  // namespace
