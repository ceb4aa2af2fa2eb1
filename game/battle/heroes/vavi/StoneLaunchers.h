#pragma once

// Vavi's volleys of stones.
void AddStoneLauncherKinds();
