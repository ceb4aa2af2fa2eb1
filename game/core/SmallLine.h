#pragma once

#include <string>

// The words for the player, and below them what the support will ask for.
inline std::string WithSmallLine(const std::string& text, const std::string& detail) {
    return text + "\n<size=20><color=InkSoft>" + detail + "</color></size>";
}
