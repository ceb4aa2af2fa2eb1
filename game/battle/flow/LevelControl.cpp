/*
 * Turns the levels chosen for a stage into a value for each type of control and a summed score
 * factor. SavedLevels reads such levels from the settings and gives none when they belong to
 * another stage.
 */
#include "game/battle/flow/LevelControl.h"

#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

namespace {

std::pair<float, float> ValueAndScoreOf(const StageLevelControlData& row, int32_t level) {
    switch (level) {
    case 0: return {row.Value1, row.ScoreFactor1};
    case 1: return {row.Value2, row.ScoreFactor2};
    case 2: return {row.Value3, row.ScoreFactor3};
    default: return {};
    }
}

}  // namespace

LevelControl::LevelControl(const StageData& stage, std::span<const int32_t> levels,
                           const StageLevelControlTable& controls) {
    // Pairs controls and levels by position and stops at the shorter list, so a control without a
    // level stays off.
    for (size_t i = 0; i < std::min(stage.LevelControls.size(), levels.size()); i++) {
        const StageLevelControlData* row = controls.Find(stage.LevelControls[i]);
        if (!row || levels[i] == -1) continue;
        const auto [value, score] = ValueAndScoreOf(*row, levels[i]);
        // Added before the type is checked: a row whose type has no place in _chosen still counts
        // for the score.
        _scoreFactor += score;
        const auto type = size_t(row->LevelControlType);
        if (type == 0 || type >= _chosen.size()) continue;
        const bool isCount = row->LevelControlType == eStageLevelControlType::LimitSupporter;
        _chosen[type] = {row, isCount ? Decimal(value).Cut() : Decimal(value)};
    }
}

// Saved as "stage,level,level".
std::vector<int32_t> LevelControl::SavedLevels(const StageData& stage, const PlayerDataManager& player,
                                               const LocalSettingsController& settings) {
    if (!player.Progress->IsClearStage(stage.Index)) return {};
    const auto saved = settings.GetValue(eLocalSettingType::StageLevelControl, std::string());
    std::vector<int32_t> numbers;
    for (const std::string_view word : SplitText(saved, ",")) {
        const auto number = ParseNumber<int32_t>(word);
        // One word that is no number discards the whole choice, since skipping it would shift
        // later levels to other controls.
        if (!number) return {};
        numbers.push_back(*number);
    }
    // For stage 12, "12,0,-1" gives the levels 0 and -1.
    if (numbers.empty() || numbers.front() != stage.Index) return {};
    return {numbers.begin() + 1, numbers.end()};
}
