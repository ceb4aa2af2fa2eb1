/*
 * Holds three helpers for what others draw: the list of enabled outlines, which the scene view
 * goes through, a group that fades or hides its branch, and a fitter that stretches a sprite over
 * the view of the world camera.
 */
#include "engine/world/RenderHelpers.h"

#include "engine/world/Camera.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SceneView.h"
#include "engine/world/SpriteRenderer.h"

namespace {
std::vector<OutlineFeature*> outlines;
}

const std::vector<OutlineFeature*>& OutlineFeature::All() { return outlines; }
void OutlineFeature::WhenEnabled() { outlines.push_back(this); }
void OutlineFeature::WhenDisabled() { std::erase(outlines, this); }

bool SpriteRendererGroup::Surround(DrawPass& pass) {
    // Held even if the branch is then refused; the pass lets go of it either way.
    if (Alpha < 1) pass.Hold(pass.Draws.Fade(Alpha));
    return IsEnable && Alpha > 0;
}

// Last of all, when the camera has moved.
void SpriteRendererSizeFitter::WhenStarted() {
    Resize();
    SceneView::Current().BeforeDrawing.Subscribe([this] { Resize(); }, Life());
}

void SpriteRendererSizeFitter::Resize() {
    const auto* sprite = Get<SpriteRenderer>();
    const Camera* camera = Camera::Find(eCameraLayers::World);
    if (!Active() || !sprite || !sprite->Sprite || !camera) return;
    const View seen = camera->Seen();
    const Rect own = sprite->Bounds();
    // If 16 by 10 units are seen and the sprite has 4 by 5, the scales are 4 and 2. Keeping the
    // aspect takes 4 for both, so the sprite becomes 16 by 20 and covers the height with some to
    // spare.
    Vec2 scale{2 * seen.HalfSize.X / own.Width, 2 * seen.HalfSize.Y / own.Height};
    if (IsPreserveAspect) scale = Vec2{1, 1} * std::max(scale.X, scale.Y);
    Object().SetPosition({seen.Center.X, seen.Center.Y, Object().Position().Z});
    Object().SetLocalScale({scale.X, scale.Y, 1});
}
