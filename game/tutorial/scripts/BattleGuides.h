#pragma once

#include <vector>

#include "game/tutorial/TutorialScripts.h"

// The tutorials that the device keeps. Those in battles explain what the battle or its popup hands in, while time
// stands still around them. Those after a defeat lead to what a hero lacks, and are never done.
std::vector<TutorialScript> BattleGuideScripts();
std::vector<TutorialScript> DefeatGuideScripts();
