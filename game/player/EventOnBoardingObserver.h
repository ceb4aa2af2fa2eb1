#pragma once

#include "engine/base/Reasons.h"

class PlayerDataManager;
struct AchievementData;

// Tells the newcomer, while in the lobby, that the mission of the moment is done.
class EventOnBoardingObserver {
public:
    explicit EventOnBoardingObserver(PlayerDataManager& player) : _player(player) {}

    // For as long as the scope lives; a new start ends the one before. What was told isn't told again.
    void StartEventOnBoardingObserver(Scope& scope);
    // Held during a longer action, such as a draw, which the news would disturb.
    Guard AddEventOnBoardingObserverBlocker() { return _blockers.Hold("Action"); }

private:
    void Look();

    PlayerDataManager& _player;
    ScopeSlot _watch;
    const AchievementData* _announced = nullptr;
    Reasons _blockers;
};
