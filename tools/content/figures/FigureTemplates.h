#pragma once

#include "tools/content/figures/Figure.h"

// Both stand on the point between the feet, play Idle, Run while "IsRun" is set, and the other clips on demand.

// "UIHero_<Name>": a unit of the canvas is a unit of the screen.
Json ScreenTemplate(const Figure& figure);
// "Figure_<Name>", for the views of a battle to use. Its hand is empty: a weapon is a view of its own.
Json BattleTemplate(const Figure& figure);
