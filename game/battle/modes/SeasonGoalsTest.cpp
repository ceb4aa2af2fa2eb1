/*
 * Plays whole battles by machine to check that what a stage asks of the player can be reached.
 * LessonGoals tries a lesson with up to five seeds and gathers missions and the best score over
 * them, with the stage's settings written anew before each battle. StoryBattles sends a single
 * hero through the story nodes and needs one win in at most three tries. Both stop once they have
 * what they look for.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/core/LocalSettingsController.h"
#include "game/data/BattleScores.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/testing/AutoPlay.h"

// Whatever the season's stages promise can be won in a battle.
namespace {

struct LessonGoals : testing::TestWithParam<int32_t>, AutoPlay {
    const StageData& Lesson = *Service<StageTable>().Find(GetParam());

    bool Asks(eStageMissionType type) const {
        return std::ranges::count(Lesson.MissionDatas, type, &StageMissionData::MissionType) > 0;
    }

    // Gives an index into cards, which mustn't be empty. A best card that brings a hero is kept;
    // else the first skill of level 1 goes before a better one that is known already. With levels
    // 3, 1, 1 and the best at 0 it gives 1.
    size_t NewSkillOrBestOf(const SkillChoices& cards) const {
        const size_t best = Battle().Choices.BestOf(cards);
        const auto isNew = [](const SkillChoice& card) { return card.Data && card.Data->BattleLevel == 1; };
        const auto first = std::ranges::find_if(cards, isNew);
        return cards[best].Joining || first == cards.end() ? best : size_t(first - cards.begin());
    }

    // The gentlest choice that is worth the two fifths more which the last scores ask for.
    void SetDifficulty(bool isRaised) {
        Service<PlayerDataManager>().Progress->SetupStageInfo(Lesson.Index, 0,
                                                              1);  // only who has won it may choose
        const auto& controls = Service<StageLevelControlTable>();
        std::vector<int32_t> levels(Lesson.LevelControls.size(), -1);
        // Step 0 goes to the controls before step 1 does, and the factor is reckoned again before
        // each raise, so that raising stops as soon as it is enough. Without isRaised all stay at
        // -1. The bound lies just under 0.4, which leaves room for float rounding.
        for (const int32_t step : {0, 1})
            for (int32_t& level : levels)
                if (isRaised && LevelControl(Lesson, levels, controls).ScoreFactor() < 0.399f) level = step;
        std::string choices = Format("{0}", Lesson.Index);
        for (const int32_t level : levels) choices += Format(",{0}", level);
        Service<LocalSettingsController>().Save(eLocalSettingType::StageLevelControl, choices);
    }
};

// A player comes back for what is missing, with a squad that has grown by a quarter since.
TEST_P(LessonGoals, EveryMissionAndTheTopScoreAreReached) {
    constexpr int32_t allMissions = 0b111;
    const int32_t top = Lesson.StageFixRewards.back().Score;
    if (Asks(eStageMissionType::FillAllSkillSlot))
        Screens.Pick = [this](const SkillChoices& cards) { return NewSkillOrBestOf(cards); };
    int32_t missions = 0, best = 0;
    for (uint64_t seed = 1; seed <= 5 && (missions != allMissions || best < top); seed++) {
        SetDifficulty(best < top);
        Begin({&Lesson, SquadFor(Lesson, 1.25)}, seed);
        // A lost battle adds nothing. The won ones are put together, so 0b011 and a later 0b101
        // make 0b111.
        if (!PlayOut([this] { LendAHand(Asks(eStageMissionType::ChangeMainHeroCount)); })) continue;
        missions |= Battle().Missions.WonBits();
        best = std::max(best, Battle().CalcBattleScore());
    }
    EXPECT_EQ(missions, allMissions);
    EXPECT_GE(best, top);
}
INSTANTIATE_TEST_SUITE_P(Long, LessonGoals, testing::ValuesIn(LessonsOfTheSeason()),
                         testing::PrintToStringParamName());

struct StoryBattles : testing::Test, AutoPlay {};

TEST_F(StoryBattles, AreWonByTheirHeroAloneWithTheRecommendedPower) {
    for (const CharacterStoryStageData& node : Service<CharacterStoryStageTable>()) {
        if (node.NodeType == eCharacterStoryStageNodeType::Talk) continue;
        const StageData& stage = *Service<StageTable>().Find(node.NodeValue1);
        bool isWon = false;
        for (uint64_t seed = 1; seed <= 3 && !isWon; seed++) {
            Begin({&stage, SquadOfPower(stage.RecommendBattlePoint, {node.Group}), &node}, seed);
            // Reckoned from the PID of the moment, so each try needs its own answer: at PID 5 it
            // is {"PID":6}.
            Game.Server.Answer("Character/StoryFinish", "CharacterStoryFinish",
                               Format(R"({{"PID":{0}}})", Game.Player().PID() + 1));
            isWon = PlayOut();
        }
        EXPECT_TRUE(isWon) << stage.Name;
        EXPECT_LT(Battle().CalcBattleScore(), *BestRivalScoreOf(stage)) << stage.Name;
    }
}

}  // namespace
