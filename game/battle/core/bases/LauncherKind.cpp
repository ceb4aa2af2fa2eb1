#include "game/battle/core/bases/LauncherKind.h"

namespace {

std::map<eSkillLauncherType, const LauncherKind*> launcherKinds;

}  // namespace

void AddLauncherKinds(std::span<const LauncherKind> kinds) {
    for (const LauncherKind& kind : kinds) {
        AddComponentKinds({&kind.Component, 1});
        if (const auto type = EnumFromName<eSkillLauncherType>(kind.Component.Name)) launcherKinds[*type] = &kind;
    }
}

const LauncherKind* FindLauncherKind(eSkillLauncherType type) {
    const auto found = launcherKinds.find(type);
    return found == launcherKinds.end() ? nullptr : found->second;
}
