/*
 * Declares six coroutines, one for each page of widgets, with the page to fill and the scope for
 * its handlers.
 */
#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowWidgetsAsync(SceneObject& page, Scope& scope);
Task<> ShowCellsAsync(SceneObject& page, Scope& scope);
Task<> ShowHeroesAsync(SceneObject& page, Scope& scope);
Task<> ShowPassAsync(SceneObject& page, Scope& scope);
Task<> ShowGrowthAsync(SceneObject& page, Scope& scope);
Task<> ShowDraggingAsync(SceneObject& page, Scope& scope);
