#pragma once

// Crocell's pillow, her entrances, her support and the night mist. Her other skills are trees.
void AddCrocellLauncherKinds();
