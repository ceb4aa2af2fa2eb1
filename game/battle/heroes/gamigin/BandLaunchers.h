#pragma once

// Gamigin's timed attacks.
void AddBandLauncherKinds();
