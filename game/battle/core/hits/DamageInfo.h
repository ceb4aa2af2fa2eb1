#pragma once

#include <cstdint>

// One hit, priced.
struct DamageInfo {
    int64_t Damage = 0;
    bool IsCritical = false;
    bool IsIgnoreShield = false;
};
