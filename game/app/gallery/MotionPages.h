/*
 * Declares four coroutines that each fill a given page within a given scope.
 */
#pragma once

#include "game/app/gallery/GalleryPages.h"

Task<> ShowFiguresAsync(SceneObject& page, Scope& scope);
Task<> ShowParticlesAsync(SceneObject& page, Scope& scope);
Task<> ShowEasesAsync(SceneObject& page, Scope& scope);
Task<> ShowTweensAsync(SceneObject& page, Scope& scope);
