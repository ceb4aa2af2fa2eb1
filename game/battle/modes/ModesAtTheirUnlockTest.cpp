/*
 * Plays special-mode battles by auto play, with squads made for a lesson or a recommended power,
 * and compares wins, scores and game time with the rows of the data tables. The battle tests go
 * through Play, which prepares the server's replies, begins the battle, runs it out and waits for
 * the result screen; afterwards the tests read score and waves from Battle(). Seconds adds up over
 * the battles of one fixture, so the tests that read it play just once. The test of the lobby's
 * lists plays nothing and only compares tables.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/data/BattleScores.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/testing/AutoPlay.h"

// Auto play earns each mode's reward with no more power than the lesson asks for that opens it, and not in
// passing. The tour `modes` follows these rewards into the account.
namespace {

struct ModesAtTheirUnlock : testing::Test, AutoPlay {
    static constexpr double ShortestContest = 25;  // seconds
    double Seconds = 0;

    // To its result screen. True for a win.
    bool Play(const CommonStageData& stage, std::shared_ptr<DeckInfo> squad, uint64_t seed = 1) {
        // Doubled braces come out single, so a PID of 41 gives {"PID":42}. All four modes get this
        // answer, because nothing here looks at which mode the stage belongs to.
        const std::string reply = Format(R"({{"PID":{0}}})", Game.Player().PID() + 1);
        for (const std::string mode : {"Farming", "AbilityTest", "Olympiad", "Costume"})
            Game.Server.Answer("Stage/Stage" + mode + "Finish", "Stage" + mode + "Finish", reply);
        // A result left by an earlier battle would end the wait below at once, which matters where
        // one test plays eight battles.
        Screens.Result.reset();
        Begin({&stage, std::move(squad)}, seed);
        const bool isWon = PlayOut([this] { Seconds += FrameLoop::Current().Delta(Clock::Game); });
        EXPECT_TRUE(Game.WaitUntil([this] { return Screens.Result.has_value(); }, 60));
        return isWon;
    }
    bool Play(const CommonStageData& stage, int32_t openingLesson) {
        return Play(stage, SquadFor(*Service<StageTable>().Find(openingLesson)));
    }
};

struct FirstFieldTrip : ModesAtTheirUnlock, testing::WithParamInterface<int32_t> {};
struct AbilityTestRoom : ModesAtTheirUnlock, testing::WithParamInterface<int32_t> {};

}  // namespace

TEST_P(FirstFieldTrip, IsWon) { EXPECT_TRUE(Play(*Service<StageFarmingTable>().Find(GetParam()), 4)); }
INSTANTIATE_TEST_SUITE_P(Season, FirstFieldTrip, testing::Values(1, 11, 21), testing::PrintToStringParamName());

// Also when a summon has felled the boss, who then scores nothing.
TEST_P(AbilityTestRoom, IsWonWithTheScoreOfItsReward) {
    const AbilityTestStageData& room = *Service<AbilityTestStageTable>().Find(GetParam());
    EXPECT_TRUE(Play(room, 8));
    // The margin is a little more than one boss. If a boss scored 1000 and the room asked for
    // 5000, the battle would have to end with 6100 or more.
    EXPECT_GE(Battle().Result.BattleScore - 1.1 * ScoreOfKill(eActorGrade::Boss), room.ReqScore);
    EXPECT_GT(Seconds, ShortestContest);
}
INSTANTIATE_TEST_SUITE_P(Season, AbilityTestRoom, testing::Values(1, 2, 3), testing::PrintToStringParamName());

TEST_F(ModesAtTheirUnlock, TheDressingRoomsBossFallsAndKeepsSomethingForLater) {
    const StageData& room = *Service<StageTable>().Find(3001);
    Play(room, 6);
    // With five waves, 2 to 4 cleared ones pass. Whether the battle counts as won is left open, so
    // the value of Play is ignored.
    EXPECT_GE(Battle().Waves.ClearWave, 2);
    EXPECT_LT(Battle().Waves.ClearWave, std::ssize(room.BattleWaves));
}

TEST_F(ModesAtTheirUnlock, TheOlympiadIsWonWithTheScoreOfTheDay) {
    const OlympiadData& olympiad = *Service<OlympiadTable>().Find(2);
    const auto* goal = Service<AchievementTable>().FirstOfGroup(olympiad.DailyScoreAchievementGroup);
    EXPECT_TRUE(Play(olympiad, 10));
    EXPECT_GE(Battle().Result.BattleScore, int64_t(goal->GoalValue));
    EXPECT_GT(Seconds, ShortestContest);
}

TEST_F(ModesAtTheirUnlock, AFirstWinOfTheOlympiadsLastPhaseLeavesARivalToPass) {
    const OlympiadData& olympiad = *Service<OlympiadTable>().Find(2);
    constexpr int last = OlympiadData::PhaseCount;
    // With four phases this notes three clears before the first battle, as OlympiadPhaseOf gives
    // the last phase from three weekly wins on.
    Game.Player().Missions->AddAchievementValueByClientSide(eAchievementMissionType::OlympiadPhaseClear, last - 1);
    const auto squad = SquadOfPower(olympiad.RecommendBattlePointOf(last));
    int32_t best = 0;
    // Lost battles don't count. If none of the eight is won, best stays 0 and the lower bound
    // below fails.
    for (uint64_t seed = 1; seed <= 8; seed++)
        if (Play(olympiad, squad, seed)) best = std::max(best, Battle().Result.BattleScore);
    EXPECT_LT(best, BestRivalScoreOf(olympiad));
    EXPECT_GT(best, 0.9 * BestRivalScoreOf(olympiad));
}

// The field has the same skills in all phases. What else the lobby lists for a phase, its monsters must bring.
TEST_F(ModesAtTheirUnlock, EachPhaseOfTheOlympiadBringsTheSkillsThatItsLobbyLists) {
    for (const OlympiadData& olympiad : Service<OlympiadTable>()) {
        const std::vector lists{olympiad.Phase1StageSkillGroups, olympiad.Phase2StageSkillGroups,
                                olympiad.Phase3StageSkillGroups, olympiad.Phase4StageSkillGroups};
        // Two phases with the same list would fall together in the set, giving 3 instead of 4.
        EXPECT_EQ(std::set(lists.begin(), lists.end()).size(), lists.size());
        for (int32_t phase = 1; const std::vector<int32_t>& listed : lists) {
            std::set<int32_t> met;
            // Skills are compared by group, so a monster may bring another level of a skill than
            // the one listed.
            const auto meet = [&met](const std::vector<int32_t>& skills) {
                for (const int32_t skill : skills) met.insert(Service<SkillTable>().Find(skill)->Group);
            };
            meet(olympiad.StageSkillGroups);
            for (const int32_t wave : olympiad.BattleWavesOf(phase++)) {
                const int32_t spawners = Service<BattleWaveTable>().Find(wave)->EnemyRegenGroup;
                for (const EnemyRegenData* spawner : Service<EnemyRegenTable>().OfGroup(spawners))
                    meet(Service<ActorTable>().Find(spawner->ActorIndex)->Skills);
            }
            for (const int32_t group : listed) EXPECT_TRUE(met.contains(group)) << group;
        }
    }
}
