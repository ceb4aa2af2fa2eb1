#include "game/battle/heroes/HeroKinds.h"

#include "game/battle/heroes/beleth/BelethLaunchers.h"
#include "game/battle/heroes/beleth/CompanionLaunchers.h"
#include "game/battle/heroes/crocell/CrocellLaunchers.h"
#include "game/battle/heroes/davudu/DavuduLaunchers.h"
#include "game/battle/heroes/davudu/PhantomBow.h"
#include "game/battle/heroes/decarabia/ClingingMissiles.h"
#include "game/battle/heroes/decarabia/DecarabiaLaunchers.h"
#include "game/battle/heroes/foras/ForasLaunchers.h"
#include "game/battle/heroes/foras/GardenLaunchers.h"
#include "game/battle/heroes/gamigin/BandLaunchers.h"
#include "game/battle/heroes/gamigin/GamiginLaunchers.h"
#include "game/battle/heroes/leraje/LerajeLaunchers.h"
#include "game/battle/heroes/rezuzedor/GadgetLaunchers.h"
#include "game/battle/heroes/rezuzedor/ModeLaunchers.h"
#include "game/battle/heroes/rezuzedor/RezuzedorLaunchers.h"
#include "game/battle/heroes/sitri/SitriLaunchers.h"
#include "game/battle/heroes/teachers/PropLaunchers.h"
#include "game/battle/heroes/teachers/TeacherLaunchers.h"
#include "game/battle/heroes/teachers/TurretLaunchers.h"
#include "game/battle/heroes/vavi/GuardLaunchers.h"
#include "game/battle/heroes/vavi/StoneLaunchers.h"
#include "game/battle/heroes/vavi/VaviLaunchers.h"
#include "game/battle/heroes/zozovu/FrostLaunchers.h"
#include "game/battle/heroes/zozovu/ZozovuLaunchers.h"

void AddHeroKinds() {
    AddTeacherLauncherKinds();
    AddTurretLauncherKinds();
    AddPropLauncherKinds();
    AddFrostLauncherKinds();
    AddZozovuLauncherKinds();
    AddGardenLauncherKinds();
    AddForasLauncherKinds();
    AddBandLauncherKinds();
    AddGamiginLauncherKinds();
    AddClingingMissileKinds();
    AddDecarabiaLauncherKinds();
    AddWeaponModeKinds();
    AddRezuzedorLauncherKinds();
    AddGadgetLauncherKinds();
    AddGuardLauncherKinds();
    AddStoneLauncherKinds();
    AddVaviLauncherKinds();
    AddCrocellLauncherKinds();
    AddCompanionLauncherKinds();
    AddBelethLauncherKinds();
    AddDavuduLauncherKinds();
    AddPhantomBowKinds();
    AddLerajeLauncherKinds();
    AddSitriLauncherKinds();
}
