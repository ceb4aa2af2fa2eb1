#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Courses, classes, achievements and attendance.
ScreenFamily AcademyScreens();
