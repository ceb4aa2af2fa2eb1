#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Courses, classes, achievements, attendance and collections.
ScreenFamily AcademyScreens();
