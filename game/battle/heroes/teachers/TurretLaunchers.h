#pragma once

// Adelia, and the turrets that she puts up.
void AddTurretLauncherKinds();
