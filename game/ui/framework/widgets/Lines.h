#pragma once

#include "engine/ui/UIRect.h"

// Lays a piece "Line" from one point to another, both seen from the object above it. It keeps its thickness.
void StretchLine(UIRect& line, Vec2 from, Vec2 to);
