#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowListAsync(SceneObject& page, Scope& scope);
Task<> ShowCarouselAsync(SceneObject& page, Scope& scope);
