#pragma once

#include "tools/content/figures/Cast.h"

// All that stands on a battlefield shares one atlas, so that a crowd is one draw call.
inline constexpr const char* BattleAtlas = "Units";

// For the figure's own atlas: each picture, large enough to fill a screen.
std::vector<Drawing> ScreenDrawings(const Figure& figure);

// For the battle's: small, with a bolder outline, and named "<Figure><Sprite>". Of a flip-book the shadow and the
// pages "<Figure>0", "<Figure>1" ...
std::vector<Drawing> BattleDrawings(const Figure& figure);

// The figures that a picture shows with <figure name="Vavi" clip="Touch" at="0.5"/>, and the picture with them.
std::vector<std::string> FiguresIn(const std::string& svg);
std::string WithFigures(const Drawing& drawing, const Cast& cast, Faults& faults);
