#pragma once

#include <vector>

#include "game/tutorial/TutorialScripts.h"

// What follows the very first battle: the squad's first one, whose own script is in game/battle/modes, and the way
// into the orientation, which leads on from there.
std::vector<TutorialScript> FirstDayScripts();
