#include "game/app/Families.h"

#include <algorithm>

#include "game/tutorial/TutorialScreens.h"
#include "game/ui/screens/academy/AcademyScreens.h"
#include "game/ui/screens/account/AccountScreens.h"
#include "game/ui/screens/battle/BattleScreens.h"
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

std::span<const ScreenFamily> AllFamilies() {
    static const ScreenFamily families[] = {
        ShopScreens(),   LobbyScreens(),    LoginScreens(),   AccountScreens(),   BattleScreens(),
        StagesScreens(), HeroesScreens(),   GearScreens(),    CostumesScreens(),  GachaScreens(),
        PassesScreens(), TalkScreens(),     AcademyScreens(), DormitoryScreens(), EventsScreens(),
        ModesScreens(),  TutorialScreens(),
    };
    return families;
}

std::vector<ScreenSample> SamplesOfFamilies(UIController& ui) {
    std::vector<ScreenSample> samples;
    for (const ScreenFamily& family : AllFamilies())
        if (family.Samples) std::ranges::move(family.Samples(ui), std::back_inserter(samples));
    return samples;
}
