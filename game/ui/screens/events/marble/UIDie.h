#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/UIRect.h"

// A cube on a canvas, made of its six children: square pictures, in the order of the faces. A canvas knows no
// depth, so the faces that look away are switched off.
class UIDie final : public Component {
public:
    static constexpr int32_t Faces = 6;
    Vec3 Tilt;  // degrees; lets a die at rest show its edges
    FIELDS(Tilt)

    // Spins until that face, from 1, looks at the player.
    Tween TurnTo(int32_t face, float seconds);

private:
    void WhenStarted() override { Pose(_turn); }
    void Pose(Quat turn);
    Quat _turn;
};
