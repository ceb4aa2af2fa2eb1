#pragma once

// Foras's ultimate, entrances, grade skill and weapon.
void AddForasLauncherKinds();
