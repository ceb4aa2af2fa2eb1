/*
 * Answers what the lesson screens ask: which lessons are listed and open, which to show first,
 * what a score is worth at raised difficulty, and how far the rewards are earned. Apart from the
 * claim, which sends a request to the server, the functions only read tables, records and
 * settings. The list from ListedLessons can be given to NewestOpenLesson, whose index in turn
 * suits LessonToShowFirst.
 */
#include "game/ui/screens/stages/lessons/Lessons.h"

#include <cmath>

#include "engine/base/Services.h"
#include "game/battle/flow/LevelControl.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/StageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/screens/academy/AcademyHelper.h"

eLessonKind KindOfLesson(const StageData& lesson) {
    if (!lesson.FixActorDatas.empty()) return eLessonKind::Dummy;
    switch (lesson.StageType) {
    case eStageType::Defense: return eLessonKind::Defense;
    case eStageType::Destroy: return eLessonKind::Destroy;
    case eStageType::BossRush: return eLessonKind::BossRush;
    default: return eLessonKind::Normal;
    }
}

bool IsLessonLocked(const StageData& lesson, const PlayerDataManager& player) {
    // Lesson 5 asks whether 4 is cleared; below 2 there is none to ask about.
    return !lesson.IsTutorial && lesson.Index >= 2 && !player.Progress->IsClearStage(lesson.Index - 1);
}

std::vector<const StageData*> ListedLessons(std::optional<int32_t> startStage) {
    const StageTable& stages = Service<StageTable>();
    const StageData* start = startStage ? stages.Find(*startStage) : nullptr;
    // A start that the table lacks counts as no start.
    const bool withTutorials = start && start->IsTutorial;
    std::vector<const StageData*> lessons;
    const auto list = [&](bool tutorials) {
        for (const StageData& row : stages)
            if (!row.IsCharacterStory && row.StageType != eStageType::Costume && row.IsTutorial == tutorials)
                lessons.push_back(&row);
    };
    if (withTutorials) list(true);
    list(false);
    return lessons;
}

const StageData* NewestOpenLesson(std::span<const StageData* const> lessons, const PlayerDataManager& player) {
    const StageData* newest = nullptr;
    // Compared by index, so the order of the list is free. With no open lesson the result is null.
    for (const StageData* lesson : lessons)
        if (!IsLessonLocked(*lesson, player) && (!newest || lesson->Index > newest->Index)) newest = lesson;
    return newest;
}

int32_t LessonToShowFirst(int32_t newestOpen, const LocalSettingsController& settings) {
    // With 7 newest and 6 saved, 7 is shown; with 7 saved, the lesson last played, or 7 if none is
    // recorded.
    if (settings.GetValue(eLocalSettingType::LastOpenStage, 0) < newestOpen) return newestOpen;
    return settings.GetValue(eLocalSettingType::LastPlayStoryStage, newestOpen);
}

// A sum of floats may lie a hair below what the table means, and would lose a whole point to the cut.
int64_t RaisedScore(int32_t score, float scoreFactor) {
    constexpr int64_t parts = 10000;
    // The factor is rounded to ten-thousandths before the cut. 1000 at 0.29999998 becomes 1000 *
    // 13000 / 10000 = 1300, where a plain cut would give 1299. The product is taken in 64 bits.
    return score * (parts + std::llround(scoreFactor * parts)) / parts;
}

int32_t SavedScorePercent(const StageData& lesson, const PlayerDataManager& player,
                          const LocalSettingsController& settings) {
    const LevelControl saved(lesson, LevelControl::SavedLevels(lesson, player, settings),
                             Service<StageLevelControlTable>());
    return int32_t(RaisedScore(100, saved.ScoreFactor()));
}

std::vector<ScoreRewardRow> ScoreRewardsOf(const StageData& lesson, const PlayerDataManager& player) {
    const auto record = player.Progress->GetStageInfo(lesson.Index);
    // The rows point into the lesson and must not outlive it.
    std::vector<ScoreRewardRow> rows;
    for (const StageFixRewardInfo& reward : lesson.StageFixRewards) {
        const auto at = int32_t(rows.size());
        ScoreRewardRow& row = rows.emplace_back(&reward);
        if (record && record->IsFixRewardGetable(at)) row.Claim = eClaim::Getable;
        // Asked last, so that a reward already taken never shows as getable.
        if (record && record->IsFixRewardGeted(at)) row.Claim = eClaim::Geted;
    }
    return rows;
}

uint32_t BestScoreOf(const StageData& lesson, const PlayerDataManager& player) {
    const auto record = player.Progress->GetStageInfo(lesson.Index);
    return record ? record->BestScore : 0;
}

float ScoreProgress(std::span<const StageFixRewardInfo> rewards, uint32_t bestScore) {
    constexpr float climbed = 0.75f;
    int64_t from = 0;
    for (size_t reached = 0; reached < rewards.size(); reached++) {
        const int64_t to = rewards[reached].Score;
        // Here bestScore is at least from and below to, so the divisor is above 0. With rewards at
        // 1000 and 2000, a best of 1500 gives (1 + 0.75 * 0.5) / 2 = 0.6875.
        if (bestScore < to)
            return (float(reached) + climbed * float(bestScore - from) / float(to - from)) / float(rewards.size());
        from = to;
    }
    return rewards.empty() ? 0 : 1;
}

Task<> ClaimScoreRewardsAsync(CallUIEvent& it, const StageData& lesson) {
    auto& academy = Service<AcademyHelper>();
    // Read before the claim, which may raise the rank, so that the celebration has the old one.
    const AcademyExpData* before = academy.GetCurrentAcadamyRankData();
    const CS_StageGetFix request{.StageIndex = lesson.Index};
    if (co_await ClaimAsync(it, Service<MainServerHandler>(), request))
        co_await academy.CelebrateAsync(before, it.Life);
}
