#pragma once

#include "engine/base/Task.h"

class Battles;
class CallUIEvent;
class ShopHelper;
class UIBattleFailGuideModel;
class UITransitionModel;

// What the last battle has left for the screen that the player comes back to: after a defeat, an offer and advice.
class AfterBattle {
public:
    AfterBattle(Battles& battles, ShopHelper& shop, UIBattleFailGuideModel& guide, UITransitionModel& transition)
        : _battles(battles),
          _shop(shop),
          _guide(guide),
          _transition(transition) {}

    // Once for each battle, when the player sees the screen. It is busy until the advice has been closed.
    Task<> ProcessStageAfterActionAsync(CallUIEvent& it);
    // For a screen that closes before it came to that.
    void Forget();

private:
    Battles& _battles;
    ShopHelper& _shop;
    UIBattleFailGuideModel& _guide;
    UITransitionModel& _transition;
};
