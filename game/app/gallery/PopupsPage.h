/*
 * Declares the coroutines that list popups and screens as buttons.
 */
#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowPopupsAsync(SceneObject& page, Scope& scope);
Task<> ShowScreensAsync(SceneObject& page, Scope& scope);
