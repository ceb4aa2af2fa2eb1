#pragma once

// The shots of ordinary enemies and elites.
void AddShotLauncherKinds();
