#pragma once

#include "server/Change.h"

enum class eShopResetTiming : int32_t;

// Does what time has done to an account since it was last looked at: new seasons, a new day, a new week.
// Every request begins with it.
void CatchUp(Change& change);

// When a limit of the shop starts anew, in the time of the server; 0 for never.
int64_t NextReset(const Change& change, eShopResetTiming timing);
