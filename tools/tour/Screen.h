#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/math/Math.h"

class SceneObject;

// Both find what is on the screen by the names that templates and code use. When nothing fits they throw
// std::runtime_error, with the names that are there.
SceneObject& FindView(const std::string& name);
// "Slot#3/ButtonMain" is below the third Slot, however deep.
SceneObject& FindIn(SceneObject& view, const std::string& path);

// The middle of everything that a finger could press, by its path: rows of a list share one.
std::map<std::string, std::vector<Vec2>> PlacesToTap();

// The lobby is all that is open.
bool IsInLobby();
