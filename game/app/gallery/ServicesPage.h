#pragma once

#include "game/app/gallery/GalleryPages.h"

// The local providers of the outside services, with an account on the game server behind them.
Task<> ShowServicesAsync(SceneObject& page, Scope& scope);
