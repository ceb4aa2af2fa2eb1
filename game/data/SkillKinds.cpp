/*
 * Fetches both enum lists here, so that callers of SourceOf need neither.
 */
#include "game/data/SkillKinds.h"

#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"

EnumSource SourceOf(eSkillLauncherType type) { return ListOf(type); }
EnumSource SourceOf(eSkillEffectType type) { return ListOf(type); }
