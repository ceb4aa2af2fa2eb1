#pragma once

#include <optional>
#include <string_view>

#include "engine/base/math/Math.h"

// A colour of the style, a plain one such as "red", or "#" with 3, 4, 6 or 8 digits: RGB, RGBA, RRGGBB, RRGGBBAA.
std::optional<Color> ReadColor(std::string_view text);
