/*
 * Leaves fading copies of a sprite along its way. The trail component measures how far its object
 * has gone and hands the sprite to the one AfterImages of the scene, which keeps place, shape and
 * order by value. So copies stay where they were made, while Update fades them and Draw shows
 * them.
 */
#include "engine/world/AfterImage.h"

#include "engine/base/Frame.h"
#include "engine/scene/Stage.h"

AfterImages& AfterImages::OfScene() {
    SceneObject& scene = Stage::Current().Scene();
    if (auto* found = scene.Get<AfterImages>()) return *found;
    return scene.Add<AfterImages>();
}

void AfterImages::Add(const SpriteRenderer& sprite, Color tint, float seconds, int orderShift) {
    if (!sprite.Sprite || seconds <= 0) return;
    // Fade takes a whole alpha of 1 in the given time: 0.2 seconds make 5 a second, so a tint of
    // 0.5 is gone after 0.1. The cap keeps copies from outstaying that time.
    tint.A = std::min(tint.A, 1.f);
    _copies.push_back({sprite.Sprite,
                       sprite.Bounds(),
                       sprite.Shape(),
                       sprite.Object().World(),
                       {sprite.SortingLayer, sprite.SortingOrder + orderShift},
                       tint,
                       1 / seconds});
}

void AfterImages::Update() {
    const auto seconds = float(FrameLoop::Current().Delta(Clock::Game));
    for (Copy& copy : _copies) copy.Tint.A -= copy.Fade * seconds;
    std::erase_if(_copies, [](const Copy& copy) { return copy.Tint.A <= 0; });
}

void AfterImages::Draw(Painter& painter) {
    for (const Copy& copy : _copies) {
        painter.Place(copy.Place, copy.Order);
        painter.Draw(*copy.Sprite, copy.Area, copy.Shape, {.Tint = copy.Tint});
    }
}

void SpriteRendererAfterImage::Activate(bool shouldActivate) {
    _isActive = shouldActivate;
    // Otherwise the way made while inactive would count as a stretch.
    _previousPos = Object().Position();
}

void SpriteRendererAfterImage::SpawnTrailPart() {
    if (const auto* sprite = Get<SpriteRenderer>())
        AfterImages::OfScene().Add(*sprite, AfterColor, LifeTime, CorrectSortOrder);
}

void SpriteRendererAfterImage::Update() {
    if (!_isActive) return;
    const Vec3 now = Object().Position();
    // A Rate of 2 asks for more than half a unit. A long jump still leaves one copy, as the
    // measuring starts anew from here.
    if ((now - _previousPos).Length() <= 1 / Rate) return;
    SpawnTrailPart();
    _previousPos = now;
}
