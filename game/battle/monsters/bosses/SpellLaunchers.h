#pragma once

// Bosses' attacks that begin where somebody stands, or put effects on and take them off.
void AddSpellLauncherKinds();
