#pragma once

#include "engine/base/Task.h"

class MainServerHandler;
class PlayerDataManager;
struct AchievementData;

// Takes all that waits for a player between two lessons, by the game's own requests: only what the server allows.
class Rewards {
public:
    Rewards();

    Task<bool> TakeAsync();  // false when there was nothing

private:
    Task<> HearGuidesAsync();
    Task<> AttendAsync();
    Task<bool> TakeMissionsAsync();
    Task<bool> TakePassesAsync();
    Task<bool> PlayEventsAsync();
    Task<bool> TakeEventMissionsAsync();
    Task<bool> TakeOrientationStepAsync();
    bool IsOrientationStepDone() const;
    Task<> DoAsync(const AchievementData& mission);

    PlayerDataManager& _player;
    MainServerHandler& _server;
};
