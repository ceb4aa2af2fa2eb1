#pragma once

#include "game/tutorial/TutorialRun.h"

// The way from the lobby to a hero's screen, as the tutorials of growth share it.

constexpr int32_t FirstHero = 10001;  // Zozovu, whom everybody has

// Back to the lobby from the orientation, whose buttons start most of them.
Task<> LeaveOrientation(TutorialRun& run);
// Over the menu and the roster. False when that doesn't list the hero.
Task<bool> WalkToHero(TutorialRun& run, int32_t actorGroup = FirstHero);
