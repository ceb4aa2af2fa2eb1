/*
 * Fills the olympiad tab from the running season and passes its buttons on to rankings or squad
 * selection. ShowAccount publishes the season first, then works out the phase, from which the boss
 * text, the advised power and the skills are derived. Goals come from the season's achievement
 * groups and are claimed by taps wired in WhenOpenView. On reads the season back from the same
 * state, so it acts on what the tab last showed.
 */
#include "game/ui/screens/modes/olympiad/UIOlympiadModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/battle/modes/OlympiadBattleController.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/modes/Contests.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

// The phase counts from 1 and must lie within 1 to 4, as it indexes the array directly: phase 3
// takes element 2.
std::vector<const SkillData*> SkillsOfPhase(const OlympiadData& season, int32_t phase) {
    const std::array phases{&season.Phase1StageSkillGroups, &season.Phase2StageSkillGroups,
                            &season.Phase3StageSkillGroups, &season.Phase4StageSkillGroups};
    return SkillsOfGroups(*phases[size_t(phase - 1)]);
}

}  // namespace

void UIOlympiadModel::WhenOpenView(Showing& it) {
    it.StageSkillCellInfos.WhenTapped = [this](const SkillData* skill) {
        _ui.Open<UITooltipModel>(Thing(SkillOfKind{skill, eSkillType::OlympiadFieldSkill}));
    };
    ClaimGoalsByTaps(it, {&it.DailyMissionCellInfos, &it.WeeklyMissionCellInfos});
}

// The phase is the one that the battle will play, whether the rewards of the phases before are taken or not.
void UIOlympiadModel::ShowAccount(Showing& it) {
    const OlympiadData* running = _player.Progress->GetActiveOlympiadData();
    // Published even when null, so that the view hides its details and the start button reports
    // the season's end. The other properties then keep their former values.
    it.Season = running;
    if (!running) return;
    const OlympiadData& season = *running;
    it.IsDailyClearCompleted = HasWonToday(season);
    const int32_t phase = OlympiadPhaseOf(_player, season);
    it.OlympiadBossCellInfo =
        BossCellInfo{.Data = Service<ActorTable>().FirstOfGroup(season.BossActorGroup),
                     .Phase = phase,
                     .TextRemainTime = DaysLeftText(season.EndTime, _player.GetCurrentServerKrTime()),
                     .TextPhase = Format(TextTable::Get("UI_Olympiad_Phase"), phase),
                     .TextPhaseBattlePoint = AdvisedPowerText(season.RecommendBattlePointOf(phase))};
    it.StageSkillCellInfos.Replace(SkillsOfPhase(season, phase));

    // Two achievement groups share the daily list, with the goals for clears ahead of those for
    // score.
    std::vector<GoalRow> daily = GoalsOf(season.DailyClearAchievementGroup, _player);
    std::ranges::move(GoalsOf(season.DailyScoreAchievementGroup, _player), std::back_inserter(daily));
    it.DailyMissionCellInfos.Replace(std::move(daily));
    it.WeeklyMissionCellInfos.Replace(GoalsOf(season.WeeklyAchievementGroup, _player));
}

Task<> UIOlympiadModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Rank) co_await _rankings.FetchAndOpenAsync(it);
    if (event != eEventType::Button_StartBattle) co_return;
    // A null season means that ShowAccount found none running, so there is nothing to choose a
    // squad for.
    if (const OlympiadData* season = it.Season)
        ChooseSquadFor(*season, nullptr);
    else
        TellSeasonEnds();
}
