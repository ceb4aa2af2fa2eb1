#pragma once

#include <memory>

#include "game/ui/framework/ScreenFamily.h"

class BattleController;

// For the samples of screens: a battle without a field, in which three of the account's heroes have learnt their
// skills and done some damage.
std::shared_ptr<BattleController> SampleBattle();

// The HUD, the pause, the picks and the result.
std::vector<ScreenSample> SamplesOverBattle(UIController& ui);
