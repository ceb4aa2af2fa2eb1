#pragma once

// Beleth's parry and what answers it, her ultimate, her entrances and the skill of her sword.
void AddBelethLauncherKinds();
