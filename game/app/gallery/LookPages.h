/*
 * Declares the pages for style and icons.
 */
#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowLookAsync(SceneObject& page, Scope& scope);
Task<> ShowIconsAsync(SceneObject& page, Scope& scope);
