#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/view/labels/NumberSpots.h"

// What lies over a battle in its world, from back to front: numbers, critical ones and those that hurt heroes,
// speech bubbles.
class WUIBattleWorldCanvas final : public Component {
public:
    Ref<SceneObject> Layer1, Layer2, Layer3;
    FIELDS(Layer1, Layer2, Layer3)

    NumberSpots Numbers;
};
