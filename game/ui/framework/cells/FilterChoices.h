#pragma once

#include <map>

#include "game/ui/framework/cells/Rows.h"

// The keys of their names, by the numbers that a filter keeps.
using FilterChoices = std::map<int32_t, std::string>;

// One group of a filter, for the template "FilterGroup": "All", which is 0, and the choices. A tap sets `chosen`.
void OfferChoices(Rows<TabRow>& rows, int32_t& chosen, FilterChoices choices);
