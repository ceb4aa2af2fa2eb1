#pragma once

#include <vector>

#include "game/tutorial/TutorialScripts.h"

// The tutorials that open a content once its lesson is cleared or its rank reached (ContentLocks). Each is cleared
// before it leads in, as the content stays locked until then, and shows its rewards at its end.
std::vector<TutorialScript> HubUnlockScripts();    // the tabs beside the lessons
std::vector<TutorialScript> LobbyUnlockScripts();  // the lobby's buttons
