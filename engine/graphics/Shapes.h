#pragma once

#include <vector>

#include "engine/graphics/Painter.h"

// A ring, a disc (inner radius 0) or a part of one, from the start angle to the end angle in degrees,
// counter-clockwise from the right. A picture covers the square around the whole circle.
std::vector<Quad> Ring(int points, float outer, float inner, float start = 0, float end = 360);
