#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/UIRect.h"

// What follows the size of something else, in every frame. One whose parts are missing does nothing.

// Grows with the height of the parent, but no further than lets the main part fit its width.
struct UIAnchorScaler final : Component {
    Ref<UIRect> RectTParent, RectTMain;
    Vec2 SaveSize{720, 1280};  // of the parent, at scale 1
    FIELDS(RectTParent, RectTMain, SaveSize)

private:
    void LateUpdate() override;
};

// Grows with the height of the root.
struct UIScaleFitter final : Component {
    Ref<UIRect> Root;
    Vec2 OriginSize{720, 1280};
    FIELDS(Root, OriginSize)

private:
    void LateUpdate() override;
};

// Makes one rectangle as wide or as high as another one and its padding.
struct UISizeFitter final : Component {
    Ref<UIRect> Target, SafePadding, Fitter;
    bool IsFitWidth = false, IsFitHeight = false;
    FIELDS(Target, SafePadding, Fitter, IsFitWidth, IsFitHeight)

private:
    void LateUpdate() override;
};

// Grows where it would not cover the canvas: on very long or wide screens.
struct UICoverFitter final : Component, Beside<UIRect> {
    float Spare = 0;  // beyond each edge, for what is shaken
    FIELDS(Spare)

private:
    void LateUpdate() override;
};

// Lets the particles beside it come from all over the canvas.
struct UIParticleSizeFitter final : Component {
private:
    void Update() override;
};
