#pragma once

#include <vector>

#include "game/battle/view/labels/WUIDamageView.h"

// Which number stands where, in small squares of the world. Numbers come by the thousand in a minute, so a look at
// it must cost next to nothing: it is one screen large and repeats itself beyond.
class NumberSpots {
public:
    bool IsFree(const Rect& area) const;
    void Take(const Rect& area, WUIDamageView& number);  // what stands there makes room, unless it is larger

private:
    static constexpr int Columns = 64, Rows = 128;  // powers of two
    static constexpr float Edge = 0.15f;            // of a square

    template <class Visit>
    static bool All(const Rect& area, Visit&& visit);

    std::vector<Ref<WUIDamageView>> _numbers{size_t(Columns * Rows)};
};
