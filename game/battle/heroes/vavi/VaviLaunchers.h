#pragma once

// Vavi's ultimate and the two bags of cookies.
void AddVaviLauncherKinds();
