#pragma once

#include <cstdint>

#include "engine/base/fields/Enum.h"

// What a vertex stands for: the lowest byte of its effect, and constants of the shaders. The other bytes are how
// grey it is, how much light it adds and how far it is revealed, unless the kind says otherwise.
ENUM(eVertexKind, uint32_t, Picture = 0,
     Hole,          // what a picture leaves free
     Glyph,         // grey, light, where its edge lies
     Plain,         // a colour without a picture
     TonedPicture,  // of a toned texture
     TonedHole,
     BrightPicture  // how much brighter than its tint, light, revealed
)
