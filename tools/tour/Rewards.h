#pragma once

#include "engine/base/Task.h"

class MainServerHandler;
class PlayerDataManager;
struct AchievementData;

// Takes all that waits for a player between two lessons, by the game's own requests: only what the server allows.
//
// Battles beside the lessons are reported as won without being played, and only where the orientation asks for
// one.
class Rewards {
public:
    Rewards();

    Task<bool> TakeAsync();  // false when there was nothing

private:
    Task<> AttendAsync();
    Task<bool> TakeMissionsAsync();
    Task<bool> TakePassesAsync();
    Task<bool> PlayEventsAsync();
    Task<bool> TakeEventMissionsAsync();
    Task<bool> TakeOrientationStepAsync();
    Task<> DoAsync(const AchievementData& mission);

    PlayerDataManager& _player;
    MainServerHandler& _server;
};
