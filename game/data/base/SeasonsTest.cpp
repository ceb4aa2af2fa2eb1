/*
 * Checks the rows that are added for a repeating season, and the faults of rows that can't repeat.
 */
#include "game/data/base/Seasons.h"

#include <gtest/gtest.h>

TEST(Seasons, FollowOneAnotherForYears) {
    std::vector<std::string> faults;
    const std::string all = WithNextSeasons(
        "# fairs\n"
        "Index\tSeason\tStartTime\tEndTime\tEveryMonths\tName\n"
        "1\t1\t20250101\t20260613\t\tOnce\n"
        "201\t7\t20250101\t20261113\t2\tFair\n",
        faults);
    EXPECT_EQ(faults, std::vector<std::string>());
    EXPECT_EQ(all.find("Once"), all.rfind("Once"));
    EXPECT_NE(all.find("\tEndTime\t#EveryMonths\t"), all.npos);
    // The second season after 201: its number and Index are 2 higher, and it starts where 202
    // ended, on 20270113.
    EXPECT_NE(all.find("\n203\t9\t20270113\t20270313\t2\tFair\n"), all.npos);
    EXPECT_TRUE(all.ends_with("\t20351113\t20360113\t2\tFair\n"));
}

// In turn: June has no 31st, the 30th is past the 28th, 0 months, no end, and a period that is no
// number.
TEST(Seasons, NeedTheirDays) {
    for (const char* row : {"1\t20250101\t20260631\t1", "1\t20250101\t20260630\t1", "1\t20250101\t20260613\t0",
                            "1\t20250101\t\t1", "1\t20250101\t20260613\tmonthly"}) {
        std::vector<std::string> faults;
        WithNextSeasons(std::string("Index\tStartTime\tEndTime\tEveryMonths\n") + row, faults);
        EXPECT_EQ(faults.size(), 1u) << row;
    }
}
