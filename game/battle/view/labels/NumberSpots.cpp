/*
 * Keeps a grid of world squares, each with the number that last took it. Looking and taking walk
 * the same squares, so an area found free is exactly the one that is then marked.
 */
#include "game/battle/view/labels/NumberSpots.h"

// The squares whose middle lies in the area, until the visit says no.
template <class Visit>
bool NumberSpots::All(const Rect& area, Visit&& visit) {
    // For an area from 0 to 0.3 this gives 0 and 2, so squares 0 and 1 are visited.
    const auto next = [](float place) { return int(std::ceil(place / Edge - 0.5f)); };
    for (int y = next(area.Min().Y); y < next(area.Max().Y); y++)
        for (int x = next(area.Min().X); x < next(area.Max().X); x++)
            if (!visit(size_t((y & (Rows - 1)) * Columns + (x & (Columns - 1))))) return false;
    return true;
}

bool NumberSpots::IsFree(const Rect& area) const {
    return All(area, [this](size_t spot) { return !_numbers[spot]; });
}

void NumberSpots::Take(const Rect& area, WUIDamageView& number) {
    All(area, [&](size_t spot) {
        WUIDamageView* older = _numbers[spot].Get();
        if (older && older != &number) {
            // A larger number keeps its square, but the walk goes on to the others.
            if (older->Style()->Size > number.Style()->Size) return true;
            older->MakeRoom();
        }
        _numbers[spot] = number;
        return true;
    });
}
