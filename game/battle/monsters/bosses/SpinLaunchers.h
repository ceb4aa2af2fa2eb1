#pragma once

// Bosses' attacks that throw missiles all around, at nobody.
void AddSpinLauncherKinds();
