#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The card album, the catalogue of skills, the comics and the intensive major.
ScreenFamily CollectionsScreens();
