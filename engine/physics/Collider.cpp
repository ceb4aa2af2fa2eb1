/*
 * Switches bodies and colliders in and out of the current physics world as their components go on
 * and off, and passes questions on to it. A collider looks up its body before it joins, and needs
 * its creation number by then, as the world sorts by it.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/PhysicsWorld.h"

void Rigidbody::WhenEnabled() { PhysicsWorld::Current().Add(*this); }
void Rigidbody::WhenDisabled() {
    PhysicsWorld::Current().Remove(*this);
    // A body that is switched on again starts from rest.
    Speed = {};
}

void Collider::WhenCreated() {
    static uint32_t last = 0;
    _number = ++last;
}
void Collider::WhenEnabled() {
    _body = Object().GetAbove<Rigidbody>();
    PhysicsWorld::Current().Add(*this);
}
void Collider::WhenDisabled() { PhysicsWorld::Current().Remove(*this); }

ColliderList Collider::Overlapping(LayerMask layers) const {
    return PhysicsWorld::Current().Overlapping(*this, layers);
}
float Collider::DistanceTo(const Collider& other) const { return PhysicsWorld::Current().Distance(*this, other); }

void CircleCollider::Describe(Outline& outline) const {
    outline.Kind = Outline::Circle;
    outline.Points = {Offset};
    outline.Radius = Radius;
}

void BoxCollider::Describe(Outline& outline) const {
    // Size {2, 1} gives the corners {-1, -0.5}, {1, -0.5}, {1, 0.5}, {-1, 0.5} around Offset.
    const Vec2 half = Size / 2, other{half.X, -half.Y};
    outline.Kind = Outline::Polygon;
    outline.Points = {Offset - half, Offset + other, Offset + half, Offset - other};
}

void PolygonCollider::Describe(Outline& outline) const {
    outline.Kind = Outline::Polygon;
    outline.Points = Points;
}

void EdgeCollider::Describe(Outline& outline) const {
    outline.Kind = Outline::Line;
    outline.Points = Points;
}
