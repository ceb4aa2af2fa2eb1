#pragma once

#include "game/battle/core/CommonBattleController.h"

// A battle that shows its numbers, speech bubbles and effects.
class VisibleBattleController : public CommonBattleController {
public:
    using CommonBattleController::CommonBattleController;

protected:
    // In the battle's scene: the world canvas with its numbers and bubbles.
    Task<> ReadyDisplayAsync(Scope&) { co_return; }
};
