/*
 * Builds mission rows for a pass and draws them, either as a mission or as a heading.
 */
#include "game/ui/screens/passes/PassMissions.h"

#include "engine/base/Text.h"

PassMissionRow PassMissionOf(const AchievementData& mission, int32_t points, const PlayerDataManager& player) {
    return {MissionRowOf(mission, player), &mission, points};
}

void UIPassMissionSlotCell::Show(PassMissionRow& row) {
    TextHeader->Set(row.Data ? "" : row.Explain);
    State->Setup(StateOf(row.Claim()));
    // A heading has no Data, so its state is hidden and its Explain goes into TextHeader, which
    // stays blank for missions.
    State->Object().SetActive(row.Data);
    TextMain->Set(row.Explain);
    TextPoint->Set(Format("+{0}pt", row.Points));
    TextProgress->Set(row.ProgressText());
    ButtonGoto->SetActive(row.CanGo && row.Claim() == eClaim::Open);
}
