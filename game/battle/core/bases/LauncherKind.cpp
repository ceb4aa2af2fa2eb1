/*
 * Registers launcher classes both as components and under their skill type, and finds them again
 * by that type.
 */
#include "game/battle/core/bases/LauncherKind.h"

#include "game/battle/core/bases/KindsByType.h"

namespace {

KindsByType<eSkillLauncherType, LauncherKind> launcherKinds;

}  // namespace

void AddLauncherKinds(std::span<const LauncherKind> kinds) {
    for (const LauncherKind& kind : kinds) {
        AddComponentKinds({&kind.Component, 1});
        // Keeps a pointer into the caller's table.
        launcherKinds.Add(kind.Component.Name, kind);
    }
}

const LauncherKind* FindLauncherKind(eSkillLauncherType type) { return launcherKinds.Find(type); }
