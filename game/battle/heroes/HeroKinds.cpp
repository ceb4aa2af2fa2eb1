/*
 * Registers the heroes' kinds family by family, so that a single call makes them all known. A new
 * family declared in the header is reached through this call only once it is added to the list.
 */
#include "game/battle/heroes/HeroKinds.h"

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
