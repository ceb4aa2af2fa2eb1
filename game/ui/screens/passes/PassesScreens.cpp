#include "game/ui/screens/passes/PassesScreens.h"

#include "engine/base/Services.h"
#include "game/ui/screens/passes/UIPassItemListView.h"

namespace {

void AddPassesComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIPassItemListView>("UIPassItemListView"),
        KindOf<UIPassItemListSlotCell>("UIPassItemListSlotCell"),
    };
    AddComponentKinds(kinds);
}

void AddPassesModels(Services& services) { services.Add<UIPassItemListModel>(); }

}  // namespace

ScreenFamily PassesScreens() { return {.AddComponents = AddPassesComponents, .AddModels = AddPassesModels}; }
