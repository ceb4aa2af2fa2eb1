#pragma once

#include "game/app/gallery/GalleryPages.h"

// Their canvas holds only the controls. Behind it lies the template "Gallery<Name>World", with a camera of its
// own.
Task<> ShowBodiesAsync(SceneObject& page, Scope& scope);
Task<> ShowCamerasAsync(SceneObject& page, Scope& scope);
Task<> ShowMeshesAsync(SceneObject& page, Scope& scope);
