#pragma once

// Zozovu's skills with the staff and with the frost dragon.
void AddFrostLauncherKinds();
