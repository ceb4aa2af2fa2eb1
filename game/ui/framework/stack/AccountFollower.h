#pragma once

#include "engine/base/Scope.h"

class CallUIEvent;
class PlayerDataManager;
class UIController;

// Lets every screen show the account as it is: when it opens, and from then on at the end of each frame in which
// it is at rest and shows something of before. So nobody taps on what is no longer true.
class AccountFollower {
public:
    AccountFollower(UIController& ui, PlayerDataManager& player);

private:
    void Show(CallUIEvent& it);
    bool IsUpToDate(const CallUIEvent& it) const;

    const PlayerDataManager& _player;
    Scope _life;
};
