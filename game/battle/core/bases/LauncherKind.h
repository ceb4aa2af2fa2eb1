#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/data/SkillKinds.h"

// One class of launchers, as skill rows name it:
//
//     static constexpr LauncherKind kinds[] = {OnBody<FrostSlashLauncher>("FrostSlashLauncher")};
//     AddLauncherKinds(kinds);
struct LauncherKind {
    enum class ePlace { OnBody, InWorld, Bare };
    ComponentKind Component;
    ePlace Place;
};

// A copy of the row's template, which goes along with its unit's view.
template <std::derived_from<SkillLauncher> T>
constexpr LauncherKind OnBody(std::string_view name) {
    return {KindOf<T>(name), LauncherKind::ePlace::OnBody};
}
// A copy that places itself.
template <std::derived_from<SkillLauncher> T>
constexpr LauncherKind InWorld(std::string_view name) {
    return {KindOf<T>(name), LauncherKind::ePlace::InWorld};
}
// Without a template. Heroes have these in the lobby too.
template <std::derived_from<SkillLauncher> T>
constexpr LauncherKind Bare(std::string_view name) {
    return {KindOf<T>(name), LauncherKind::ePlace::Bare};
}

// Each is a component for templates as well; a name that no row can have is only that. The table must last.
void AddLauncherKinds(std::span<const LauncherKind> kinds);
const LauncherKind* FindLauncherKind(eSkillLauncherType type);  // nothing for one without a class
