#include "engine/world/SpriteRenderer.h"

#include "engine/world/DrawPass.h"

Rect SpriteRenderer::Bounds() const {
    if (!Sprite) return {};
    Rect area = Sprite->WorldArea();
    if (Mode != eSpriteMode::Simple && Size != Vec2{})
        area = {-Sprite->Pivot.X * Size.X, -Sprite->Pivot.Y * Size.Y, Size.X, Size.Y};
    if (FlipX) area.X = -area.X - area.Width;
    if (FlipY) area.Y = -area.Y - area.Height;
    return area;
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!Sprite) return;
    painter.Place(Object().World(), {SortingLayer, SortingOrder});
    painter.Draw(*Sprite, Bounds(), Shape(), {.Tint = Tint, .Material = Material.get()});
}

bool SortingGroup::Surround(DrawPass& pass) {
    if (!Active()) return true;
    pass.Hold(pass.Draws.Group(Object().Position().Z, {SortingLayer, SortingOrder}));
    return true;
}
