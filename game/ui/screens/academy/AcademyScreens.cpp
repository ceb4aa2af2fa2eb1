#include "game/ui/screens/academy/AcademyScreens.h"

#include "engine/base/Services.h"
#include "game/data/ProgressTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/academy/AcademySamples.h"
#include "game/ui/screens/academy/achievements/AchievementHelper.h"
#include "game/ui/screens/academy/hub/UIRudevavevView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

void AddAcademyComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIRudevavevSlotCell>("UIRudevavevSlotCell"),
        KindOf<UIRudevavevView>("UIRudevavevView"),
    };
    AddComponentKinds(kinds);
}

void AddAcademyModels(Services& services) {
    services.Add<AchievementHelper>();
    services.Add<UIRudevavevModel>();
}

}  // namespace

ScreenFamily AcademyScreens() {
    return {.AddComponents = AddAcademyComponents, .AddModels = AddAcademyModels, .Samples = AcademySamples};
}
