#pragma once

// The weather of a lesson, which punishes a hero for staying in the lead.
void AddGimmickLauncherKinds();
