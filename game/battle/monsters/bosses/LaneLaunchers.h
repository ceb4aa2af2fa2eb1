#pragma once

// Bosses' attacks along warned lanes: waves, lasers and the dash.
void AddLaneLauncherKinds();
