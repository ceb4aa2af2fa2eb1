#pragma once

// Lets rows and templates name the launchers of monsters, bosses and gimmicks.
void AddMonsterKinds();

// Those of each file.
void AddContactLauncherKinds();
void AddShotLauncherKinds();
void AddGimmickLauncherKinds();
void AddBarrageLauncherKinds();
void AddLaneLauncherKinds();
void AddSpellLauncherKinds();
void AddSpinLauncherKinds();
