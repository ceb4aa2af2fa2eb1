#pragma once

#include "game/app/gallery/GalleryPages.h"

// Plays the templates "FX_...", a dozen at a time, with each "Palette..." and on each "Stage_...".
Task<> ShowBattleAsync(SceneObject& page, Scope& scope);
Task<> ShowUnitsAsync(SceneObject& page, Scope& scope);
