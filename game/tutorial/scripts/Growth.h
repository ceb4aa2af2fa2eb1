#pragma once

#include <vector>

#include "game/tutorial/TutorialScripts.h"

// How students grow: each walk leads through the real screens and leaves behind what it has taught. One that needs
// something to teach with has an opener, whose reward that is; the lobby offers the walk again until it is done.
std::vector<TutorialScript> HeroGrowthScripts();
std::vector<TutorialScript> CardAndGemScripts();
std::vector<TutorialScript> RecordScripts();  // the academy's rank, a hero's report card and titles
