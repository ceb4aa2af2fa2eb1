#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/math/Math.h"

class SceneObject;

// Finds what is on the screen by the names that templates and code use. A name may be a path that ends in it, and
// have a number: "Slot#3/ButtonMain" is below the third Slot. Throws std::runtime_error, with the names that are
// there, when nothing fits.
SceneObject& FindView(const std::string& name);
SceneObject& FindIn(SceneObject& view, const std::string& name);

// The middle of everything that a finger could press, by its path: rows of a list share one.
std::map<std::string, std::vector<Vec2>> PlacesToTap();

// The lobby is all that is open.
bool IsInLobby();
