#include "game/tutorial/TutorialScripts.h"

std::vector<TutorialScript> TutorialScripts() { return {}; }
