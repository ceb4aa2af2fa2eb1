#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The controller of tutorials, their guide and their button.
ScreenFamily TutorialScreens();
