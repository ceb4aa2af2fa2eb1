#pragma once

// Lets rows and templates name the heroes' and teachers' own launchers and missiles.
void AddHeroKinds();

// Those of each file.
void AddTeacherLauncherKinds();
void AddTurretLauncherKinds();
void AddPropLauncherKinds();
void AddFrostLauncherKinds();
void AddZozovuLauncherKinds();
void AddGardenLauncherKinds();
void AddForasLauncherKinds();
void AddBandLauncherKinds();
void AddGamiginLauncherKinds();
void AddClingingMissileKinds();
void AddDecarabiaLauncherKinds();
void AddWeaponModeKinds();
void AddRezuzedorLauncherKinds();
void AddGadgetLauncherKinds();
void AddGuardLauncherKinds();
void AddStoneLauncherKinds();
void AddVaviLauncherKinds();
void AddCrocellLauncherKinds();
void AddCompanionLauncherKinds();
void AddBelethLauncherKinds();
void AddDavuduLauncherKinds();
void AddPhantomBowKinds();
void AddLerajeLauncherKinds();
void AddSitriLauncherKinds();
