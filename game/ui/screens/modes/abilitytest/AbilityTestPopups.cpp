/*
 * Fills the rows of two popups as they open: one row for each grade reward of a season, and one
 * for each skill that acts on the field. Nothing is drawn here, as the views follow the rows.
 */
#include "game/ui/screens/modes/abilitytest/AbilityTestPopups.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/modes/Contests.h"

void UIAbilityTestRewardInfoModel::WhenOpenView(Showing& it) {
    std::vector<CellInfo> rows;
    for (const ItemInfo* reward : it.Season.GradeRewards()) {
        // The grade comes from the place in the list: the first reward gets the value 1 and the
        // third gets 3, so GradeRewards must keep the order of the enum.
        const auto grade = eAbilityTestGrade(rows.size() + 1);
        rows.push_back({grade, reward, grade == it.ExpectationAbilityGrade});
    }
    it.CellInfos = std::move(rows);
    it.CellInfos.WhenTapped = [this](const CellInfo& row) { _ui.Open<UITooltipModel>(Thing(*row.Reward)); };
}

// The first stage speaks for all.
void UIAbilityTestFieldSkillModel::WhenOpenView(Showing& it) {
    const AbilityTestInfo& record = _player.Data.AbilityTestInfo;
    // Saved before the checks below, so the season counts as looked at even when there are no
    // skills to show.
    _settings.Save(eLocalSettingType::StageAbilityTestCheckSeason, record.Season);
    if (!record.Data || record.Data->StageIndexList.empty()) return;
    if (const auto* stage = Service<AbilityTestStageTable>().Find(record.Data->StageIndexList.front()))
        it.CellInfos = SkillsOfGroups(stage->StageSkillGroups);
}
