#pragma once

// Decarabia's skills, as far as they are no trees.
void AddDecarabiaLauncherKinds();
