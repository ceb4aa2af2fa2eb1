/*
 * Plays whole lessons in a test battle and checks who wins, how fast and with what score. Attend
 * starts a battle from a lesson, a seed and a squad, then PlaysToAWin or RunInCirclesUntil drives
 * it, and the test reads the outcome from Battle() and Screens. Attend has to come first, as it
 * stores the start that Seconds counts from.
 */
#include <cmath>

#include "engine/base/Services.h"
#include "engine/world/SceneView.h"
#include "game/data/BattleScores.h"
#include "game/data/StageTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestSeasonHeroes.h"

// The pace of the season's first four lessons, played by the three starters as a new account has them.
namespace {

struct FirstLessonBattle final : BattleController {
    explicit FirstLessonBattle(Services& services) : BattleController(services) {}
    bool OffersAutoMode() const override { return true; }  // which a player only gets by lesson 4
};

struct LongFirstLessons : testing::Test, TestBattle {
    static constexpr uint64_t Seeds[] = {1, 2, 3, 4, 5};

    void Attend(int32_t lesson, uint64_t seed, bool isAuto, int32_t leader = 10001, int32_t startSkill = 0) {
        // Picks are cleared because one test attends several battles and counts the picks of each.
        IsNoting = false;
        SceneView::Current().Paints = false;
        Screens.Picks.clear();
        Service<Battles>().Seed = seed;
        const auto deck = DeckOf(SquadLedBy(leader));
        deck->GetCharacterInfo(0)->StartSkill = startSkill;
        Start(Services::Current().Make<FirstLessonBattle>(), {Service<StageTable>().Find(lesson), deck});
        Battle().Control.SetAutoMode(isAuto);
        _start = FrameLoop::Current().Now(Clock::Game);
    }
    double Seconds() const { return FrameLoop::Current().Now(Clock::Game) - _start; }

    bool PlaysToAWin() {
        // Gives up after 400 seconds and returns the result as it stands then.
        RunUntil([this] { return Battle().State == eBattleState::Finished; }, 400);
        return Battle().Result.IsBattleResult;
    }
    bool RunInCirclesUntil(const std::function<bool()>& isDone, double seconds) {
        // The condition steers as a side effect each time it is checked. At 0.8 radians a second,
        // one circle takes about 7.9 seconds of game time.
        const auto steer = [&] {
            Screens.Stick = Vec2{float(std::cos(Seconds() * 0.8)), float(std::sin(Seconds() * 0.8))};
            return isDone();
        };
        return RunUntil(steer, seconds);
    }

private:
    double _start = 0;
};

struct FirstFourLessons : LongFirstLessons, testing::WithParamInterface<int32_t> {};
struct FirstSkills : LongFirstLessons, testing::WithParamInterface<int32_t> {};

}  // namespace

TEST_P(FirstFourLessons, AutoPlayWinsInAboutTwoMinutesAndEarnsEveryScoreReward) {
    for (const uint64_t seed : Seeds) {
        SCOPED_TRACE(Format("with seed {0}", seed));
        Attend(GetParam(), seed, true);
        ASSERT_TRUE(PlaysToAWin());
        // Allows 95 to 145 seconds of game time.
        EXPECT_NEAR(Seconds(), 120, 25);
        EXPECT_GE(Screens.Picks.size(), 4u);
        EXPECT_GE(Battle().CalcBattleScore(), Battle().GetStageData()->StageFixRewards.back().Score);
        EXPECT_LT(Battle().CalcBattleScore(), *BestRivalScoreOf(*Battle().GetStageData()));
    }
}

TEST_P(FirstFourLessons, AreWonMoreOftenByWhoWalksInCirclesThanByWhoStandsStill) {
    int walking = 0, standing = 0;
    for (uint64_t seed = 1; seed <= 20; seed++) {
        const auto isOver = [this] { return Battle().State == eBattleState::Finished; };
        Attend(GetParam(), seed, false);
        // The result is read only if the battle ended in time, so a run that hits the limit counts
        // as no win.
        walking += RunInCirclesUntil(isOver, 400) && Battle().Result.IsBattleResult;
        // The stick still points where the last circle left it, and the second battle is for a
        // hero who stands still.
        Screens.Stick = Vec2{};
        Attend(GetParam(), seed, false);
        standing += PlaysToAWin();
    }
    EXPECT_GE(walking, 12);
    EXPECT_LT(standing, walking);
}

// Where rings lay outside the map, a corner would keep most of a lesson away.
TEST_P(FirstFourLessons, SendAllTheirEnemiesIntoACornerToo) {
    bool isWon = false;
    // Stops at the first win, so the score checked below belongs to the battle that was won.
    for (uint64_t seed = 1; seed <= 5 && !isWon; seed++) {
        Attend(GetParam(), seed, false);
        Battle().HeroInfo.Value()->WhenTeleport(Battle().MapBounds()->Max());
        isWon = PlaysToAWin();
    }
    EXPECT_TRUE(isWon);
    EXPECT_GE(Battle().CalcBattleScore(), Battle().GetStageData()->StageFixRewards.back().Score);
}
// The end of the range is exclusive: these are lessons 1 to 4.
INSTANTIATE_TEST_SUITE_P(Long, FirstFourLessons, testing::Range(1, 5));

// A beginner runs away, and a first skill that only strikes ahead would never meet those who follow.
TEST_P(FirstSkills, EachBringWhoOnlyRunsAwayThroughTheFirstWave) {
    for (const SkillData* attack : AttacksOf(GetParam()))
        for (const uint64_t seed : {1, 2, 3}) {
            // The hero under test leads the squad, and the attack's group is set as its start
            // skill.
            Attend(1, seed, false, GetParam(), attack->Group);
            EXPECT_TRUE(RunInCirclesUntil([this] { return Battle().Waves.ClearWave > 0; }, 120))
                << attack->Name << " with seed " << seed;
        }
}
INSTANTIATE_TEST_SUITE_P(Long, FirstSkills, testing::ValuesIn(SeasonHeroes), testing::PrintToStringParamName());

TEST_F(LongFirstLessons, WhoLetsTheCrowdGrowMeetsItsLimitButNotInTheVeryFirstWave) {
    for (const int32_t lesson : {1, 3}) {
        Attend(lesson, 1, false);
        const Guard idle = Battle().Party.PauseHeroesSkillLaunchers();
        const auto isPunished = [this] {
            BattleHeroInfo& hero = *Battle().HeroInfo.Value();
            // Refilled at each check, so that the hero outlives the growing crowd.
            hero.Hp = hero.MaxHp.Value();
            return !Screens.LimiterNotices.empty();
        };
        // Lesson 3 has to bring a notice within 60 seconds, and lesson 1 has to get through them
        // without one.
        EXPECT_EQ(RunUntil(isPunished, 60), lesson == 3) << "in lesson " << lesson;
    }
}
