#pragma once

#include <map>

#include "game/ui/framework/cells/Rows.h"

struct FilterChoice {
    std::string Name, Atlas, Icon;  // a key, and perhaps a picture
};
// By the numbers that a filter keeps.
using FilterChoices = std::map<int32_t, FilterChoice>;

// One group of a filter, for the template "FilterGroup": "All", which is 0, and the choices. A tap sets `chosen`.
void OfferChoices(Rows<TabRow>& rows, int32_t& chosen, FilterChoices choices);
