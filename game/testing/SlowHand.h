#pragma once

#include "engine/base/math/Random.h"
#include "game/testing/AutoPlay.h"

// A player with slow hands, in place of auto play: it looks once a second, and two times of five it errs.
struct SlowHand : AutoPlay {
    // To its result. True for a win.
    bool PlayByHand(const BattleOrder& order, uint64_t seed);

private:
    void Look(Random& chance);
    Vec2 BestWay() const;
};
