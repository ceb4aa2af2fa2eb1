/*
 * Answers what the season screens ask: how long a season lasts, whether a battle may still begin,
 * whether today's win is in, and which texts and figures to show. The functions keep no state and
 * take the player and the tables from the services.
 */
#include "game/ui/screens/modes/Contests.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/modes/Goals.h"

int64_t DaysLeft(std::string_view endDay, DateTime now) {
    // Full days plus the begun one: 53 hours before the end give 2 + 1 = 3, and 23 hours give 0 +
    // 1 = 1.
    return (GetDateFromyyyyMMdd(endDay) - now) / OneDay + 1;
}

std::string DaysLeftText(std::string_view endDay, DateTime now) {
    return Format(TextTable::Get("UI_Reach_Day"), DaysLeft(endDay, now));
}

bool IsTooLateToStart(std::string_view endDay, DateTime now) {
    // Past the end the difference is negative, so the answer stays true.
    return GetDateFromyyyyMMdd(endDay) - now < 10 * OneMinute;
}

bool IsTooLateToStart(const CommonStageData& stage) {
    const auto& player = Service<PlayerDataManager>();
    const DateTime now = player.GetCurrentServerKrTime();
    if (const auto* season = dynamic_cast<const OlympiadData*>(&stage))
        return IsTooLateToStart(season->EndTime, now);
    if (!dynamic_cast<const AbilityTestStageData*>(&stage)) return false;
    const AbilityTestData* season = player.Data.AbilityTestInfo.Data;
    // An ability test without a season in the player's data counts as over.
    return !season || IsTooLateToStart(season->EndTime, now);
}

void TellSeasonEnds() {
    Service<UIMessageBoxModel>().Tell("UI_Olympiad_Start_Fail_Title", "UI_Olympiad_Start_Fail_Content");
}

bool HasWonToday(const OlympiadData& season) {
    const auto goals = GoalsOf(season.DailyClearAchievementGroup, Service<PlayerDataManager>());
    // The first goal stands for the day's win, whether its reward waits or is claimed.
    return !goals.empty() && goals.front().Claim != eClaim::Open;
}

std::string AdvisedPowerText(int32_t power) {
    return TextTable::Get("UI_Stage_Entrance_Power") + ": " + GetCommaText(power);
}

std::string FigureOf(const ActorData* boss) {
    return boss && boss->DefaultSkinData ? boss->DefaultSkinData->AddressUI : "";
}

std::vector<const SkillData*> SkillsOfGroups(const std::vector<int32_t>& groups) {
    std::vector<const SkillData*> skills;
    // Groups without a row are left out, so places in the result needn't match those in the list.
    for (const int32_t group : groups)
        if (const SkillData* skill = Service<SkillTable>().FirstOfGroup(group)) skills.push_back(skill);
    return skills;
}
