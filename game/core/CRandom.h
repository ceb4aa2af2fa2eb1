#pragma once

#include "engine/base/math/Random.h"

// The one source for everything that changes play: drops, spawns, targets, chances, prizes. Seeded from the clock
// at the start, and anew by each battle.
inline Random CRandom;
