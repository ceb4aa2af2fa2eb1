#pragma once

// Foras's timed attacks.
void AddGardenLauncherKinds();
