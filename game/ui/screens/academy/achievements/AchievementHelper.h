#pragma once

#include "game/data/ItemInfo.h"
#include "game/ui/framework/stack/Request.h"

class AchievementTable;
class PlayerDataManager;
struct AchievementData;

// Claims missions, which the server knows by their groups: of each it pays all steps that are reached.
class AchievementHelper {
public:
    AchievementHelper(MainServerHandler& server, PlayerDataManager& player, AchievementTable& achievements)
        : _server(server),
          _player(player),
          _achievements(achievements) {}

    std::vector<const AchievementData*> GetAccumulateDatas() const;

    // Both give what was granted, equal things as one, and show nothing of it. Without a group nothing is sent;
    // a failure has been shown. A group that is named twice is sent once.
    Task<std::optional<RewardInfos>> AchievementGetAll(CallUIEvent& it, std::vector<int32_t> groups,
                                                       Sending how = {});
    Task<std::optional<RewardInfos>> AchievementGet(CallUIEvent& it, int32_t group, Sending how = {});

private:
    MainServerHandler& _server;
    PlayerDataManager& _player;
    AchievementTable& _achievements;
};
