/*
 * Holds the one table of screen families and gathers what they offer. Registration of components
 * and collection of samples both walk this table, so a family missing from it takes part in
 * neither. A family may leave either function null and is then passed over.
 */
#include "game/app/Families.h"

#include <algorithm>

#include "game/tutorial/TutorialScreens.h"
#include "game/ui/screens/academy/AcademyScreens.h"
#include "game/ui/screens/account/AccountScreens.h"
#include "game/ui/screens/battle/BattleScreens.h"
#include "game/ui/screens/collections/CollectionsScreens.h"
#include "game/ui/screens/costumes/CostumesScreens.h"
#include "game/ui/screens/dormitory/DormitoryScreens.h"
#include "game/ui/screens/events/EventsScreens.h"
#include "game/ui/screens/gacha/GachaScreens.h"
#include "game/ui/screens/gear/GearScreens.h"
#include "game/ui/screens/heroes/HeroesScreens.h"
#include "game/ui/screens/lobby/LobbyScreens.h"
#include "game/ui/screens/login/LoginScreens.h"
#include "game/ui/screens/modes/ModesScreens.h"
#include "game/ui/screens/passes/PassesScreens.h"
#include "game/ui/screens/shop/ShopScreens.h"
#include "game/ui/screens/stages/StagesScreens.h"
#include "game/ui/screens/talk/TalkScreens.h"

std::span<const NamedFamily> AllFamilies() {
    // Built on the first call and kept until the program ends, so the returned span stays valid
    // for every caller.
    static const NamedFamily families[] = {
        {"Shop", ShopScreens()},       {"Lobby", LobbyScreens()},     {"Login", LoginScreens()},
        {"Account", AccountScreens()}, {"Battle", BattleScreens()},   {"Stages", StagesScreens()},
        {"Heroes", HeroesScreens()},   {"Gear", GearScreens()},       {"Costumes", CostumesScreens()},
        {"Gacha", GachaScreens()},     {"Passes", PassesScreens()},   {"Collections", CollectionsScreens()},
        {"Talk", TalkScreens()},       {"Academy", AcademyScreens()}, {"Dormitory", DormitoryScreens()},
        {"Events", EventsScreens()},   {"Modes", ModesScreens()},     {"Tutorial", TutorialScreens()},
    };
    return families;
}

std::vector<ScreenSample> SamplesOfFamilies(UIController& ui) {
    std::vector<ScreenSample> samples;
    // The samples follow the order of the table, the shop's first and the tutorial's last. Each
    // family's list is temporary, so its entries are moved over instead of copied.
    for (const ScreenFamily& family : AllFamilies())
        if (family.Samples) std::ranges::move(family.Samples(ui), std::back_inserter(samples));
    return samples;
}
