#pragma once

#include "server/Change.h"

enum class eShopResetTiming : int32_t;

// Does what time has done to an account since it was last looked at: new seasons, a new day, a new week. Only
// requests that answer with the whole account call it, so that the player hears of all of it.
void CatchUp(Change& change);

void DropExpiredMail(Change& change);

// When a limit of the shop starts anew, in the time of the server; 0 for never.
int64_t NextReset(const Change& change, eShopResetTiming timing);
