/*
 * Finds objects on the screen by name and works out where a tap would reach them. The searches
 * share EachShown, a depth-first walk over the active objects of the current stage, and nothing is
 * cached, so each call sees the scene as it is at that moment. Only the lobby check asks the
 * services instead of the scene.
 */
#include "tools/tour/Screen.h"

#include <set>
#include <stdexcept>

#include "engine/base/Listed.h"
#include "engine/base/Text.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIText.h"
#include "game/battle/flow/Battles.h"
#include "game/player/records/Records.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UITransitionModel.h"

namespace {

// Visits a parent before its children. An inactive child is left out with all that is below it,
// but the object passed in is not tested itself.
template <class Visit>
void EachShown(SceneObject& object, Visit&& visit) {
    for (SceneObject& child : object.Children()) {
        if (!child.ActiveSelf()) continue;
        visit(child);
        EachShown(child, visit);
    }
}

template <class Visit>
void EachShown(Visit&& visit) {
    // Lasting comes second, so a search that keeps its last match prefers it.
    for (SceneObject* root : {&Stage::Current().Scene(), &Stage::Current().Lasting()}) EachShown(*root, visit);
}

std::string Join(const std::set<std::string>& names) { return names.empty() ? "nothing" : Listed(names); }

}  // namespace

SceneObject& FindView(const std::string& name) {
    SceneObject* found = nullptr;
    std::set<std::string> open;
    EachShown([&](SceneObject& object) {
        if (object.Name() == name) found = &object;  // the one that was opened last
        // Gathered only for the error message: canvases that have no host.
        if (const auto* canvas = object.Get<Canvas>(); canvas && !canvas->Host()) open.insert(object.Name());
    });
    if (!found) throw std::runtime_error(name + " isn't open; open are: " + Join(open));
    return *found;
}

SceneObject& FindIn(SceneObject& view, const std::string& path) {
    SceneObject* at = &view;
    for (const std::string_view part : SplitText(path, "/")) {
        const size_t hash = part.find('#');
        // For "Slot#3" the name is "Slot" and left is 3, which falls to 0 at the third match in
        // walking order. Without a readable number it is 1, the first match. "#0" fits nothing, as
        // left goes from 0 to -1.
        int left = hash == part.npos ? 1 : ParseNumber<int>(part.substr(hash + 1)).value_or(1);
        SceneObject* found = nullptr;
        EachShown(*at, [&](SceneObject& object) {
            // The walk can't be stopped early, so found has to be tested first to keep later
            // matches from replacing it.
            if (!found && object.Name() == part.substr(0, hash) && --left == 0) found = &object;
        });
        if (!found) {
            std::set<std::string> names;
            EachShown(*at, [&](SceneObject& object) {
                if (object.Get<Button>() || object.Get<UIText>()) names.insert(object.Name());
            });
            throw std::runtime_error(at->Name() + " shows no '" + std::string(part) +
                                     "'; its buttons and texts are: " + Join(names));
        }
        at = found;
    }
    return *at;
}

std::map<std::string, std::vector<Vec2>> PlacesToTap() {
    std::map<std::string, std::vector<Vec2>> places;
    EachShown([&places](SceneObject& object) {
        UIRect* rect = object.Get<IPressed>() ? UIRect::Of(object) : nullptr;
        if (!rect) return;
        const Vec2 place = rect->ToPixels(rect->Area().Center());
        const Widget* touched = Canvases::Current().Touched(place);
        // The topmost widget at the centre may be a part of the object, such as its label, so the
        // search climbs through the parents. If it never meets the object, something else covers
        // the spot and it is left out. An entry is made only together with a place, so no list in
        // the map is empty.
        for (const SceneObject* at = touched ? &touched->Object() : nullptr; at; at = at->Parent())
            if (at == &object) return places[object.Path()].push_back(place);
    });
    return places;
}

bool IsInLobby() {
    const auto& ui = Service<UIController>();
    const auto isOfLobby = [](const auto& it) {
        return it->Info().Id == "UILobby" || it->Info().Id == "UILobbyHUD";
    };
    // all_of is true for an empty list, so UILobby has to be asked for by itself.
    return ui.IsOpen("UILobby") && std::ranges::all_of(ui.AllEvents(), isOfLobby) &&
           !Service<Battles>().Current() && !Service<UITransitionModel>().IsCovered();
}
