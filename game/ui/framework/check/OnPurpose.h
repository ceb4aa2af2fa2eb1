#pragma once

#include "engine/base/fields/Enum.h"
#include "engine/scene/SceneObject.h"

// Room: a text fits its rectangle. Size: it is at least 20. Overlap: nothing lies on it. Target: a button takes a
// finger on 88 x 88. Edge: all keeps off the screen's edges. Contrast: a text stands out from its ground. White:
// an area without a picture has a colour.
ENUM(eLookRule, int32_t, Room = 0, Size, Overlap, Target, Edge, Contrast, White)

// Tells the check of screens what is meant to be so, on this object and below: "OnPurpose": {"Breaks": ["Edge"]}.
struct OnPurpose final : Component {
    std::vector<eLookRule> Breaks;
    FIELDS(Breaks)
};
