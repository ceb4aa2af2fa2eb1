#pragma once

#include <cstdint>
#include <span>

struct ItemData;

// One kind of what heroes learn from, and how many of it the player has chosen.
struct StudyMaterial {
    const ItemData* Data = nullptr;
    int32_t HaveCurrent = 0, SelectCount = 0;
    bool IsSelect = false;  // the slider is about this one
};

int64_t ExpOf(std::span<const StudyMaterial> materials);

// The fewest of one of them that make up the missing experience together with what is chosen of the others, and
// no more than the player has.
int32_t UsableMaxCount(std::span<const StudyMaterial> materials, const StudyMaterial& material,
                       int64_t missingExp);
