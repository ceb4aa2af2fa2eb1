/*
 * Turns a rectangle about the middle of its left edge and stretches it between two points.
 */
#include "game/ui/framework/widgets/Lines.h"

#include "engine/base/math/Directions.h"

void StretchLine(UIRect& line, Vec2 from, Vec2 to) {
    line.Pivot = {0, 0.5f};
    line.Size.X = (to - from).Length();
    line.At = from - line.Above()->Area().Center();
    line.Object().SetLocalEuler({0, 0, AngleOf(to - from)});
}
