/*
 * Looks through a set's groups for the one given.
 */
#include "game/data/CostumeTables.h"

#include <algorithm>

bool CostumeSetData::Has(int32_t costumeGroup) const {
    return std::ranges::find(Groups, costumeGroup) != Groups.end();
}
