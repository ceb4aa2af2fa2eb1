#pragma once

// Gamigin's ultimate, entrances, grade skills and support.
void AddGamiginLauncherKinds();
