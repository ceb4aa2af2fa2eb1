#pragma once

#include <string_view>

// The order of names in lists, the same on every device: by code point, with Latin capitals as their small
// letters.
bool NameIsBefore(std::string_view a, std::string_view b);
