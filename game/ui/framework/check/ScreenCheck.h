#pragma once

#include <string>
#include <vector>

class SceneObject;

// What a player could not read or press, each with its object's path. The rules are in content/style/README.md.
//
// It tries the four languages, a tall phone and a tablet, between two frames and without letting time pass: texts
// that code has set stay as they are unless it follows the language. Given a view, it looks only at that one, and
// doesn't ask what lies behind it.
std::vector<std::string> FaultsOfScreen(const SceneObject* view = nullptr);
