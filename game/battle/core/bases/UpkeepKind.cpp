/*
 * Keeps the kinds of lasting effects by effect type, turning each name into its type on
 * registration; a lookup without a match gives null.
 */
#include "game/battle/core/bases/UpkeepKind.h"

#include "engine/base/Log.h"

namespace {

std::map<eSkillEffectType, const UpkeepKind*> upkeepKinds;

}  // namespace

void AddUpkeepKinds(std::span<const UpkeepKind> kinds) {
    for (const UpkeepKind& kind : kinds) {
        if (const auto type = EnumFromName<eSkillEffectType>(kind.Name))
            upkeepKinds[*type] = &kind;
        else
            LogError("there is no effect type '" + std::string(kind.Name) + "'");
    }
}

const UpkeepKind* FindUpkeepKind(eSkillEffectType type) {
    const auto found = upkeepKinds.find(type);
    return found == upkeepKinds.end() ? nullptr : found->second;
}
