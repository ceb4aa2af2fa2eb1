#pragma once

// Rezuzedor's attacks that need no mode of his gun, and the skills of his own weapon.
void AddGadgetLauncherKinds();
