#pragma once

#include "engine/base/fields/Enum.h"

// The kinds of gear, of which the equip screen lists one at a time. Costumes are for the head and for the back.
ENUM(eEquipTab, int32_t, Weapon = 0, Card, Gem, Costume1, Costume2)
