#pragma once

#include "game/data/ContentsType.h"
#include "game/tutorial/TutorialRun.h"

// Whether only its tutorial keeps the content locked, and the screen is open on which that begins.
bool CanUnlock(eContentsType content, ScreenId from);

// Circles a button while its lock opens. It closes again when the run ends uncleared.
Task<> PlayUnlockFx(TutorialRun& run, GuideTarget button, float radius);
// Presses a button for the player, and leaves him a moment to look at the screen that it opens.
Task<> LeadInto(TutorialRun& run, GuideTarget button, ScreenId screen);
// The end of one that has been cleared on its way: the rewards, and after the run a look for offers.
Task<> FinishUnlock(TutorialRun& run);
