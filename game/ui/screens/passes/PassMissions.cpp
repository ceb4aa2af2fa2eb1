#include "game/ui/screens/passes/PassMissions.h"

#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"

PassMissionRow PassMissionOf(const AchievementData& mission, int32_t points, const PlayerDataManager& player) {
    const AchievementProgress progress = player.Missions->GetAchievementProgress(mission);
    return {{.Index = mission.Index,
             .Explain = TextTable::Get(mission.Explain),
             .Current = progress.Current,
             .Goal = progress.Goal,
             .IsGeted = player.Missions->IsCompleteAchievement(mission)},
            &mission,
            points};
}

void UIPassMissionSlotCell::Show(PassMissionRow& row) {
    TextHeader->Set(row.Data ? "" : row.Explain);
    State->Setup(row.IsGeted       ? eUIStateType::Disable
                 : row.IsGetable() ? eUIStateType::Active
                                   : eUIStateType::Normal);
    State->Object().SetActive(row.Data);
    TextMain->Set(row.Explain);
    TextPoint->Set(Format("+{0}pt", row.Points));
    TextProgress->Set(row.ProgressText());
    ButtonGoto->SetActive(row.CanGo && row.Claim() == eClaim::Open);
}
