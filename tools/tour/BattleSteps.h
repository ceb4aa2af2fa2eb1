#pragma once

#include "engine/base/math/Math.h"

class TourPlayer;

// The steps that start a battle, wait for its course and lend a hand in it.
void TeachBattleSteps(TourPlayer& player);

// Where the arrow on the ground points. Nowhere when there is none.
Vec2 WayOfArrow();
