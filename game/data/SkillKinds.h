#pragma once

#include <cstdint>

#include "engine/base/fields/Enum.h"

// What runs a skill, and what an effect does. Who names one of them includes its list, LauncherTypes.h or
// EffectTypes.h; a new one then compiles only those few.
enum class eSkillLauncherType : int32_t;
enum class eSkillEffectType : int32_t;
EnumSource SourceOf(eSkillLauncherType);
EnumSource SourceOf(eSkillEffectType);
