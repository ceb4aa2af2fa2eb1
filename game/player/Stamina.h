#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/base/Dates.h"

constexpr int32_t MAXSTAMINA = 100;  // what comes back by itself; gifts may go beyond
constexpr int64_t STAMINA_RECOVERY_MILLISECONDS = 5 * OneMinute;

// Adds the stamina that has come back by now. The running period began at start, which is 0 while none does; it
// moves on by whole periods, also when their points no longer fit.
inline void RecoverStamina(int32_t& stamina, int64_t& start, int64_t now) {
    if (start <= 0 || now < start) return;
    const int64_t points = (now - start) / STAMINA_RECOVERY_MILLISECONDS;
    stamina += int32_t(std::min<int64_t>(std::max(MAXSTAMINA - stamina, 0), points));
    start += points * STAMINA_RECOVERY_MILLISECONDS;
}
