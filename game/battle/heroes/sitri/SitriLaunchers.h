#pragma once

// Sitri's flames and embers, her understudy, her entrances and her ultimate.
void AddSitriLauncherKinds();
