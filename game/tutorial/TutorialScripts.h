#pragma once

#include <vector>

#include "engine/base/Task.h"
#include "game/data/TutorialType.h"

class TutorialRun;

struct TutorialScript {
    eTutorialType Type;
    Task<> (*Play)(TutorialRun& run);
    // What must hold before it begins, also when it is forced: a content is open, its opener is cleared.
    bool (*IsDue)() = nullptr;
};

// A tutorial that is not in here doesn't start.
std::vector<TutorialScript> TutorialScripts();
