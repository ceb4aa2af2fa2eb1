#pragma once

// Bosses' attacks that rain missiles on warned spots, or aim a barrage at the hero.
void AddBarrageLauncherKinds();
