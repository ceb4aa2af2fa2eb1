#pragma once

// Beleth's ultimate, and her offer to take the lead.
void AddBelethLauncherKinds();
