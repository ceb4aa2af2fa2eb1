/*
 * Keeps two separate tables, one for instant effects and one for lasting ones. Kinds are added
 * under the name of their effect type and found by its enum value, so a type is looked up in each
 * table independently.
 */
#include "engine/base/Log.h"
#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/bases/KindsByType.h"
#include "game/battle/core/bases/UpkeepKind.h"

namespace {

KindsByType<eSkillEffectType, InstantKind> instantKinds;
KindsByType<eSkillEffectType, UpkeepKind> upkeepKinds;

void AddEffectKinds(auto& to, auto kinds) {
    // A name that is refused is logged and skipped, and the kinds after it are still added.
    for (const auto& kind : kinds)
        if (!to.Add(kind.Name, kind)) LogError("there is no effect type '" + std::string(kind.Name) + "'");
}

}  // namespace

void AddInstantKinds(std::span<const InstantKind> kinds) { AddEffectKinds(instantKinds, kinds); }
const InstantKind* FindInstantKind(eSkillEffectType type) { return instantKinds.Find(type); }

void AddUpkeepKinds(std::span<const UpkeepKind> kinds) { AddEffectKinds(upkeepKinds, kinds); }
const UpkeepKind* FindUpkeepKind(eSkillEffectType type) { return upkeepKinds.Find(type); }
