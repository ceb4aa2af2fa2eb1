/*
 * Sums the experience of chosen materials, and from that sum works out how many of one are still
 * of use.
 */
#include "game/ui/screens/heroes/levels/ExpMaterials.h"

#include <algorithm>
#include <cmath>

#include "game/data/ItemTable.h"

int64_t ExpOf(std::span<const StudyMaterial> materials) {
    int64_t exp = 0;
    for (const StudyMaterial& it : materials) exp += int64_t(it.Data->Value1 * float(it.SelectCount));
    return exp;
}

int32_t UsableMaxCount(std::span<const StudyMaterial> materials, const StudyMaterial& material,
                       int64_t missingExp) {
    // With 1000 missing and 400 from the others, 600 remain; at 250 each that is 2.4, rounded up
    // to 3.
    const int64_t rest = missingExp - (ExpOf(materials) - ExpOf({&material, 1}));
    if (rest <= 0 || material.Data->Value1 <= 0) return 0;
    return int32_t(std::min(std::ceil(double(rest) / material.Data->Value1), double(material.HaveCurrent)));
}
