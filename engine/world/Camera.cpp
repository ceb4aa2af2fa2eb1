/*
 * Keeps the enabled cameras in drawing order and works out what each one sees. The list is sorted
 * only as cameras enter it, so a later change of Order or Layers moves nothing until the camera is
 * enabled again.
 */
#include "engine/world/Camera.h"

#include <algorithm>

#include "engine/world/SceneView.h"

namespace {
std::vector<Camera*> cameras;
}

const std::vector<Camera*>& Camera::All() { return cameras; }

Camera* Camera::Find(eCameraLayers layers) {
    const auto found = std::ranges::find(cameras, layers, &Camera::Layers);
    return found == cameras.end() ? nullptr : *found;
}

void Camera::WhenEnabled() {
    const auto place = [](const Camera* it) { return std::pair(it->Order, it->Layers); };
    // Order decides first, then World before UI; a full tie goes behind those already there.
    cameras.insert(std::ranges::upper_bound(cameras, place(this), {}, place), this);
}
void Camera::WhenDisabled() { std::erase(cameras, this); }

View Camera::Seen() const {
    const Rect frame = SceneView::Current().Frame();
    const SceneObject& object = Object();
    // A Size of 5 in a frame of 1920 by 1080 gives a half width of about 8.9.
    return {.Center = object.Position().XY(),
            .HalfSize = {Size * frame.Width / frame.Height, Size},
            .Rotation = object.Rotation().ToEuler().Z,
            .Pixels = frame};
}

Guard Camera::Blur() {
    _blurs++;
    return Guard([camera = Ref<Camera>(this)] {
        if (camera) camera->_blurs--;
    });
}
