/*
 * Draws a sprite at its object's place and sorts whole subtrees as single figures. The renderer
 * gives the painter place, order and bounds, while the group opens a sorted group that the pass
 * holds.
 */
#include "engine/world/SpriteRenderer.h"

#include "engine/world/DrawPass.h"

Rect SpriteRenderer::Bounds() const {
    if (!Sprite) return {};
    Rect area = Sprite->WorldArea();
    if (Mode != eSpriteMode::Simple && Size != Vec2{})
        area = {-Sprite->Pivot.X * Size.X, -Sprite->Pivot.Y * Size.Y, Size.X, Size.Y};
    // Mirrors the area about the pivot at 0: one from -1 to 3 becomes one from -3 to 1.
    if (FlipX) area.X = -area.X - area.Width;
    if (FlipY) area.Y = -area.Y - area.Height;
    return area;
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!Sprite) return;
    painter.Place(Object().World(), {SortingLayer, SortingOrder});
    painter.Draw(*Sprite, Bounds(), Shape(), {.Tint = Tint});
}

bool SortingGroup::Surround(DrawPass& pass) {
    if (!Active()) return true;
    // Height counts as a depth so slight that any real one outweighs it.
    constexpr float Horizon = 1000, DepthOfHeight = 1e-6f;
    const Vec3 place = Object().Position();
    // Below the horizon the height's share is negative: -0.001 at height 0.
    const float depth = place.Z + (pass.Draws.InGroup() ? 0 : (place.Y - Horizon) * DepthOfHeight);
    pass.Hold(pass.Draws.Group(depth, {SortingLayer, SortingOrder}));
    return true;
}
