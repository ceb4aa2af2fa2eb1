#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>

#include "game/data/BattleScores.h"
#include "game/testing/SlowHand.h"

// Each lesson with the recommended power, often enough to compare it before and after a change of any row that
// battles depend on: run `--gtest_filter='Long/*Lessons.*'` on both sides.
namespace {

struct Lessons : testing::TestWithParam<int32_t>, SlowHand {
    static constexpr int Battles = 24;
    const StageData& Lesson = *Service<StageTable>().Find(GetParam());
    int WithoutClearingReward = 0, NearBestRival = 0, AboveBestRival = 0;  // of all wins

    int WinsByHand() {
        int wins = 0;
        for (uint64_t seed = 1; seed <= Battles; seed++)
            wins += Noted(PlayByHand({&Lesson, SquadFor(Lesson)}, seed));
        return wins;
    }
    int WinsByAutoPlay(const std::shared_ptr<DeckInfo>& squad) {
        int wins = 0;
        for (uint64_t seed = 1; seed <= Battles; seed++) {
            Begin({&Lesson, squad}, seed);
            wins += Noted(PlayOut());
        }
        return wins;
    }

private:
    bool Noted(bool isWon) {
        if (!isWon) return false;
        const int32_t score = Battle().CalcBattleScore();
        WithoutClearingReward +=
            score < std::ranges::find_if(Lesson.StageFixRewards, &StageFixRewardInfo::IsClear)->Score;
        NearBestRival += score >= 0.9 * *BestRivalScoreOf(Lesson);
        AboveBestRival += score >= *BestRivalScoreOf(Lesson);
        return true;
    }
};

struct SummonersLessons : Lessons {};

}  // namespace

// Who is slow and errs must not stand before a wall, and power is to help. It prints the lesson's row of a table:
// wins by a slow hand, by auto play, and how many of them miss the reward for clearing, come near the best rival
// or beat him.
TEST_P(Lessons, AreWonTwoTimesOfThreeWithTheRecommendedPower) {
    const int byHand = WinsByHand(), byAutoPlay = WinsByAutoPlay(SquadFor(Lesson));
    std::cout << Format("| {0} | {1} of {2} | {3} of {2} | {4} | {5} | {6} |", GetParam(), byHand, Battles,
                        byAutoPlay, WithoutClearingReward, NearBestRival, AboveBestRival)
              << std::endl;
    EXPECT_GE(byHand, Battles * 2 / 3);
    EXPECT_LE(WithoutClearingReward + AboveBestRival, 1);
    EXPECT_LE(NearBestRival, Battles / 6);
}
INSTANTIATE_TEST_SUITE_P(Long, Lessons, testing::ValuesIn(LessonsOfTheSeason()),
                         testing::PrintToStringParamName());

// What a summon fells scores nothing, and Beleth's deputy fells the most.
TEST_P(SummonersLessons, BringTheRewardForClearingToo) {
    if (!Lesson.FixActorDatas.empty()) return;  // which lends its own squad
    const int wins = WinsByAutoPlay(SquadOfPower(Lesson.RecommendBattlePoint, {14501, 10001, 10501}));
    std::cout << Format("| {0} | {1} of {2} | {3} | {4} |", GetParam(), wins, Battles, WithoutClearingReward,
                        NearBestRival)
              << std::endl;
    EXPECT_LE(WithoutClearingReward, 1);
}
INSTANTIATE_TEST_SUITE_P(Long, SummonersLessons, testing::ValuesIn(LessonsOfTheSeason()),
                         testing::PrintToStringParamName());
