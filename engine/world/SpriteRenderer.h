#pragma once

#include "engine/graphics/Painter.h"
#include "engine/scene/SceneObject.h"

// Shows a sprite in the world.
class SpriteRenderer : public Component {
public:
    SpriteRef Sprite;
    Color Tint;
    bool FlipX = false, FlipY = false;  // about the sprite's pivot
    eSpriteMode Mode = eSpriteMode::Simple;
    Vec2 Size;  // of a sliced or tiled one; zero: its own
    eSortingLayer SortingLayer = eSortingLayer::Default;
    int32_t SortingOrder = 0;
    FIELDS(Sprite, Tint, FlipX, FlipY, Mode, Size, SortingLayer, SortingOrder)

    Rect Bounds() const;  // seen from its object
    SpriteShape Shape() const {
        return {.Mode = Mode, .FlipX = FlipX, .FlipY = FlipY, .Unit = ::Sprite::WorldScale};
    }
    void Draw(Painter& painter) override;
};

// Lets everything below stand between other things as one: figures don't mix. Of groups with the same order
// and depth the lower one stands in front, and all of them in front of single sprites. Groups inside a group keep
// the order of the tree.
class SortingGroup : public Component {
public:
    eSortingLayer SortingLayer = eSortingLayer::Default;
    int32_t SortingOrder = 0;
    FIELDS(SortingLayer, SortingOrder)

    bool Surround(DrawPass& pass) override;
};
