#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Task.h"
#include "game/ui/framework/cells/Claims.h"

class CallUIEvent;
class LocalSettingsController;
class PlayerDataManager;
struct StageData;
struct StageFixRewardInfo;

// The rules of lessons that their screens share.

// How a lesson presents itself. One that brings its own heroes is a Dummy, whatever is played in it. The view of
// lessons has its colours and figures in this order.
enum class eLessonKind { Normal, Dummy, Defense, Destroy, BossRush };
eLessonKind KindOfLesson(const StageData& lesson);

// A lesson opens when the one before it is cleared. Those of tutorials are always open.
bool IsLessonLocked(const StageData& lesson, const PlayerDataManager& player);

// In the order of the table. Those of tutorials are listed, in front, only when the list starts at one of them.
std::vector<const StageData*> ListedLessons(std::optional<int32_t> startStage = {});
const StageData* NewestOpenLesson(std::span<const StageData* const> lessons, const PlayerDataManager& player);
// The lesson that was looked at last, until a newer one opens that has not been announced.
int32_t LessonToShowFirst(int32_t newestOpen, const LocalSettingsController& settings);

// What a score is worth with what the player has made harder, cut to a whole number.
int64_t RaisedScore(int32_t score, float scoreFactor);
// 100 at the usual difficulty.
int32_t SavedScorePercent(const StageData& lesson, const PlayerDataManager& player,
                          const LocalSettingsController& settings);

struct ScoreRewardRow {
    const StageFixRewardInfo* Info = nullptr;
    eClaim Claim = eClaim::Open;
};
std::vector<ScoreRewardRow> ScoreRewardsOf(const StageData& lesson, const PlayerDataManager& player);
uint32_t BestScoreOf(const StageData& lesson, const PlayerDataManager& player);
// From 0 to 1, on a bar that gives each reward an equal part. The last quarter of a part is filled at a stroke,
// when its reward is reached.
float ScoreProgress(std::span<const StageFixRewardInfo> rewards, uint32_t bestScore);
// Takes all that the best score has earned. Some of it brings academy points, and so a new rank.
Task<> ClaimScoreRewardsAsync(CallUIEvent& it, const StageData& lesson);
