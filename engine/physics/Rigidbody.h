#pragma once

#include "engine/scene/SceneObject.h"

struct PhysicsBody;

// Dynamic ones are pushed about, kinematic ones go where code or their speed takes them, static ones stand.
ENUM(eBodyType, int32_t, Dynamic, Kinematic, Static)

// Makes an object, with all colliders on it and below it, one body of the physics world. Seen from above: nothing
// falls, nothing turns by itself. Placing the object places the body, at any distance and without contacts on the
// way. Disabled, it takes its colliders out of the world.
//
// Steps and frames don't keep time. So that it doesn't judder, the object stands between its last two steps from
// the late update until the frame is drawn: what follows it in the picture does so in the late update. At all
// other times it stands where its body is.
class Rigidbody : public Component {
public:
    eBodyType Type = eBodyType::Dynamic;
    float Mass = 1;
    float Drag = 0;     // each step: speed / (1 + Drag x step length)
    bool Held = false;  // nothing moves it
    FIELDS(Type, Mass, Drag, Held)

    Vec2 Speed;  // units a second
    void Push(Vec2 impulse) {
        if (Mass > 0) Speed += impulse / Mass;
    }

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    friend class PhysicsWorld;
    PhysicsBody* _inWorld = nullptr;  // while it is active
};
