/*
 * Declares the pages about text, layouts, lists and masks, in the form that GalleryPage::ShowAsync
 * takes.
 */
#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowTextAsync(SceneObject& page, Scope& scope);
Task<> ShowLayoutsAsync(SceneObject& page, Scope& scope);
Task<> ShowListAsync(SceneObject& page, Scope& scope);
Task<> ShowCarouselAsync(SceneObject& page, Scope& scope);
Task<> ShowMasksAsync(SceneObject& page, Scope& scope);
