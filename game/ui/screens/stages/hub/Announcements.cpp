/*
 * Prepares what the announcement popups show when they open. Each WhenOpenView collects its
 * rewards and passes them to Announce, which fills the rows and starts the popup. The lesson and
 * the season also save their index as announced.
 */
#include "game/ui/screens/stages/hub/Announcements.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

// The tap handler refers to the opening and is stored in that opening's own rows. The rows are
// filled before the popup starts to play.
void Announce(AnnouncementShowing& it, RewardInfos rewards) {
    it.RewardCellInfos = std::move(rewards);
    it.RewardCellInfos.WhenTapped = [&it](const auto& reward) { it.Model().UI().Open<UITooltipModel>(*reward); };
    PlayAsResult(it);
}

// A higher grade is better: 3 after 2 is a promotion, 2 after 3 a demotion, and equal grades are
// kept.
std::pair<const char*, const char*> VerdictKeysOf(const AbilityTestInfo& record) {
    if (record.CurrentGrade > record.LastSeasonGrade)
        return {"UI_Abilitytest_Preferment_Title", "UI_Abilitytest_Preferment_Cotent"};
    if (record.CurrentGrade < record.LastSeasonGrade)
        return {"UI_Abilitytest_Demotion_Title", "UI_Abilitytest_Demotion_Content"};
    return {"UI_Abilitytest_Keep_Title", "UI_Abilitytest_Keep_Content"};
}

}  // namespace

void UIStoryStageOpenModel::WhenOpenView(Showing& it) {
    RewardInfos rewards;
    // Several scores may give the same item, so the copies go through Merge before they are shown.
    for (const StageFixRewardInfo& step : it.Lesson.StageFixRewards)
        for (const ItemInfo& item : step.Rewards) rewards.push_back(std::make_shared<ItemInfo>(item));
    _settings.Save(eLocalSettingType::LastOpenStage, it.Lesson.Index);
    Announce(it, Merge(rewards));
}

void UIOlympiadOpenModel::WhenOpenView(Showing& it) {
    it.Boss = Service<ActorTable>().FirstOfGroup(it.Season.BossActorGroup);
    RewardInfos rewards;
    // Shows only the first reward of each mission. A mission without rewards is skipped, since
    // front() needs an element.
    for (const AchievementData* mission : Service<AchievementTable>().OfGroup(it.Season.WeeklyAchievementGroup))
        if (!mission->RewardInfos.empty())
            rewards.push_back(std::make_shared<ItemInfo>(mission->RewardInfos.front()));
    _settings.Save(eLocalSettingType::OlympiadOpen, it.Season.Index);
    Announce(it, std::move(rewards));
}

void UIAbilityTestOpenModel::WhenOpenView(Showing& it) {
    const auto [title, explain] = VerdictKeysOf(it.Record);
    it.TextTitle = Format(TextTable::Get(title), EnumName(it.Record.CurrentGrade));
    it.TextExplain = TextTable::Get(explain);
    // Only the first reward is shown; an empty list stays empty.
    Announce(it, it.Rewards.empty() ? RewardInfos() : RewardInfos{it.Rewards.front()});
}
