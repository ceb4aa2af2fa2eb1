#pragma once

// Davudu's arrows, his entrances, what his grades add, and his ultimate.
void AddDavuduLauncherKinds();
