#pragma once

#include "engine/graphics/Painter.h"
#include "engine/scene/SceneObject.h"

// Shows a shape that code has made: a ring or an arc of Shapes.h, or any other.
class MeshRenderer : public Component {
public:
    std::vector<Quad> Quads;  // their texels are shares of the sprite, from its upper left
    SpriteRef Sprite;         // none: plain colour
    Color Tint;
    eSortingLayer SortingLayer = eSortingLayer::Default;
    int32_t SortingOrder = 0;
    FIELDS(Sprite, Tint, SortingLayer, SortingOrder)

    void Draw(Painter& painter) override;
};
