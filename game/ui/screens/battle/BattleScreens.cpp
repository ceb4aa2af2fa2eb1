#include "game/ui/screens/battle/BattleScreens.h"

#include "engine/base/Services.h"
#include "game/battle/flow/IBattleScreens.h"

ScreenFamily BattleScreens() {
    return {.AddModels = [](Services& services) { services.Add<IBattleScreens>(); }};
}
