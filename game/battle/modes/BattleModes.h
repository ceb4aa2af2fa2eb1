#pragma once

#include <memory>

#include "game/battle/flow/BattleController.h"

// A new battle of the mode that the stage asks for, by its table and else by its type.
std::shared_ptr<BattleController> MakeBattleFor(const CommonStageData* stage);

// The way of the screens into a battle.
void StartBattle(Battles& battles, BattleOrder order);
