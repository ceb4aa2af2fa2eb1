#pragma once

// Zozovu's ultimate, and what she does on entering the field, by her grade and after a kill.
void AddZozovuLauncherKinds();
