#pragma once

// The launchers that belong to nobody in particular.
void AddSharedLauncherKinds();
void AddSupportLauncherKinds();
