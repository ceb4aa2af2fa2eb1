#pragma once

#include "engine/graphics/TextBlock.h"
#include "engine/scene/SceneObject.h"

// A text in the world, around its object's place.
class TextMesh : public Component {
public:
    std::string Text;
    TextStyle Style;
    Color Tint;  // multiplied with all of it, outline included: the one to fade
    eSortingLayer SortingLayer = eSortingLayer::Default;
    int32_t SortingOrder = 0;
    FIELDS(Text, Style, Tint, SortingLayer, SortingOrder)

    void Draw(Painter& painter) override;

private:
    TextBlock _block;
};
