#include <gtest/gtest.h>

#include <iostream>

#include "game/testing/SlowHand.h"

namespace {

struct SlowHandLessons : testing::TestWithParam<int32_t>, SlowHand {};

}  // namespace

// Who is slow and errs must not stand before a wall, and power is to help. It prints the lesson's row of a table.
TEST_P(SlowHandLessons, AreWonTwoTimesOfThreeWithTheRecommendedPower) {
    constexpr int battles = 24;
    const StageData& lesson = *Service<StageTable>().Find(GetParam());
    int wins = 0;
    for (uint64_t seed = 1; seed <= battles; seed++) wins += PlayByHand({&lesson, SquadFor(lesson)}, seed);
    std::cout << Format("| {0} | {1} of {2} |", GetParam(), wins, battles) << std::endl;
    EXPECT_GE(wins, battles * 2 / 3);
}
INSTANTIATE_TEST_SUITE_P(Long, SlowHandLessons, testing::Range(1, 13), testing::PrintToStringParamName());
