#pragma once

#include "engine/world/SpriteRenderer.h"

// Shows copies of sprites that fade out where they were left.
class AfterImages : public Component {
public:
    static AfterImages& OfScene();

    void Add(const SpriteRenderer& sprite, Color tint, float seconds, int orderShift);
    void Clear() { _copies.clear(); }
    void Draw(Painter& painter) override;

protected:
    void Update() override;

private:
    struct Copy {
        SpriteRef Sprite;
        Rect Area;
        SpriteShape Shape;
        Matrix Place;
        DrawOrder Order;
        Color Tint;
        float Fade;  // alpha a second
    };
    std::vector<Copy> _copies;
};

// Lets the sprite beside it leave copies behind while it moves: one for each stretch, at most one a frame.
class SpriteRendererAfterImage : public Component {
public:
    float Rate = 2;  // copies for each unit of the way
    float LifeTime = 0.2f;
    Color AfterColor;
    int32_t CorrectSortOrder = 0;
    bool ActiveOnStart = false;
    FIELDS(Rate, LifeTime, AfterColor, CorrectSortOrder, ActiveOnStart)

    void Activate(bool shouldActivate);
    void SpawnTrailPart();

protected:
    void WhenStarted() override {
        if (ActiveOnStart) Activate(true);
    }
    void Update() override;

private:
    bool _isActive = false;
    Vec3 _previousPos;
};
