#pragma once

#include "engine/graphics/Particles.h"
#include "engine/scene/SceneObject.h"

// Emits particles from where its object stands. Hiding and showing it starts it anew.
class ParticlePlayer : public Component {
public:
    ParticleData Emitter;   // may be changed at any time
    bool RealTime = false;  // goes on while game time stands still
    bool PlaysWhenEnabled = true;
    eSortingLayer SortingLayer = eSortingLayer::Default;
    int32_t SortingOrder = 0;
    FIELDS(Emitter, RealTime, PlaysWhenEnabled, SortingLayer, SortingOrder)

    enum class Reach { Alone, WithChildren };
    void Play(Reach reach = Reach::WithChildren);
    void StopEmitting(Reach reach = Reach::WithChildren);  // what is out fades by itself
    void Clear(Reach reach = Reach::WithChildren);         // stops, and nothing is left
    bool Over() const { return _particles.Over(); }

    void Draw(Painter& painter) override;

protected:
    void WhenEnabled() override;
    void WhenDisabled() override { _particles.Clear(); }
    void Update() override;

private:
    void Each(Reach reach, void (Particles::*tell)());
    Particles _particles;
};
