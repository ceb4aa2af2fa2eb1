#pragma once

#include "game/data/ProgressTables.h"
#include "game/player/PlayerDataManager.h"
#include "server/Account.h"

// An account as its player's game sees it: what that tells by a rule, such as how far a mission is, the server
// asks by the same one.
class PlayerView : public PlayerDataManager {
public:
    PlayerView(const Account& account, int64_t now);

private:
    void RecoverByItself() override {}  // no frames run here, and no timers
};

// Missions such as having opened a screen: the server takes the player's word for them.
inline bool IsKnownToTheDeviceOnly(const AchievementData& row) {
    return row.MissionType >= eAchievementMissionType::Client_OnTimeOpenStageRankingView;
}
