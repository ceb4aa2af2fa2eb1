#pragma once

#include <vector>

#include "game/tutorial/TutorialScripts.h"

// The tutorials that explain a screen. The player acts on it by himself when they are over.
std::vector<TutorialScript> ExplainedScreenScripts();
