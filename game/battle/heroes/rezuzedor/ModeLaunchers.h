#pragma once

// The three ways in which Rezuzedor fires his gun. Those that he has take turns where their triggers wait for it.
void AddWeaponModeKinds();
