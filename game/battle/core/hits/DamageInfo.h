#pragma once

#include <cstdint>

#include "engine/base/fields/Enum.h"

// One hit, priced.
struct DamageInfo {
    int64_t Damage = 0;
    bool IsCritical = false;
    bool IsIgnoreShield = false;
};

ENUM(eDamageFlag, int32_t, None = 0, Critical = 1, IgnoreShield = 2)
