#pragma once

// Leraje's arrows, her stacks, the skills of her own bow, and her ultimate. Her other skills are trees.
void AddLerajeLauncherKinds();
