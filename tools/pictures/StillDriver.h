#pragma once

#include <cstdint>
#include <set>

#include "engine/graphics/Image.h"

// Whoever calls one of these has this graphics driver in place of the machine's. It keeps textures as a phone's
// does, once and in the memory that all share, and draws nothing. The one in software that stands here for a chip
// keeps them twice, needs much memory of its own, and most of its time goes into filling pixels.

// A picture as it was handed over. Empty when there is none of that name.
Image PictureOnChip(uint32_t texture);
std::set<uint32_t> TakeDrawn();  // the names of those that were drawn since the last call

// Since the process began.
struct HandedOver {
    int64_t Bytes = 0;   // of pictures
    double Seconds = 0;  // that the driver took to keep them
};
HandedOver AllHandedOver();
// What it took to free textures since then, which a phone does beside the frames. In the processor's own time.
double SecondsFreeing();
