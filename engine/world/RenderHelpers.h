#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// Draws a line round all that its target shows, over the picture of the world camera, while it is active.
class OutlineFeature : public Component {
public:
    Ref<SceneObject> Target;  // left out: its own object
    ::Color Color{0.2f, 0.4f, 1, 1};
    float Width = 5;  // pixels of a screen that is 1280 high; at least 1
    FIELDS(Target, Color, Width)

    static const std::vector<OutlineFeature*>& All();

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;
};

// Hides or fades all below it together; each keeps its own alpha as a base.
class SpriteRendererGroup : public Component {
public:
    bool IsEnable = true;
    float Alpha = 1;
    FIELDS(IsEnable, Alpha)

    bool Surround(DrawPass& pass) override;
};

// Keeps the sprite beside it over all that the world camera sees. What is above it must not be scaled.
class SpriteRendererSizeFitter : public Component {
public:
    bool IsPreserveAspect = false;  // it overlaps two of the edges then
    FIELDS(IsPreserveAspect)

    void Resize();

protected:
    void WhenStarted() override;
};
