#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/Math.h"

// Figures are described as parts on a common canvas, with clips that move them (see content/cast/README.md). The
// game sees templates and atlases like any others; this makes them.

// The template: the parts stand on the point between the feet and play Idle, Run while "IsRun" is set, and the
// rest on demand. A unit of the canvas is a unit of the screen.
Json FigureTemplate(const std::string& name, const Json& figure);

// What is wrong with a description, each with its place.
std::vector<std::string> FigureFaults(const std::string& place, const Json& figure);

// For the atlas: the point of each sprite that stands on its part's place, as a share of its size.
std::map<std::string, Vec2> FigurePivots(const Json& figure);
