#pragma once

#include <vector>

#include "engine/base/SmallList.h"
#include "engine/physics/LayerMask.h"
#include "engine/physics/Rigidbody.h"

class Collider;
struct PhysicsShape;

using ColliderList = SmallList<Collider*, 64>;

struct Outline {
    enum eKind { Circle, Polygon, Line } Kind = Circle;
    std::vector<Vec2> Points;  // of a circle: its centre
    float Radius = 0;
};

// A shape in the physics world. It turns, grows, shrinks and mirrors with its object; a scale of 0 switches it
// off. It belongs to the nearest Rigidbody that is above it when it is switched on; without one it stands by
// itself.
class Collider : public Component {
public:
    bool IsTrigger = false;  // notices, but is no obstacle

    Rigidbody* Body() const { return _body.Get(); }
    // The solid ones on these layers that overlap this one, in order of creation; also while this one is off.
    ColliderList Overlapping(LayerMask layers) const;
    // 0 when they overlap.
    float DistanceTo(const Collider& other) const;

protected:
    friend class PhysicsWorld;
    virtual void Describe(Outline& outline) const = 0;  // as seen from its own object

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Ref<Rigidbody> _body;
    uint32_t _number = 0;              // in order of creation
    PhysicsShape* _inWorld = nullptr;  // while it is active
};

class CircleCollider : public Collider {
public:
    Vec2 Offset;
    float Radius = 0.5f;
    FIELDS(IsTrigger, Offset, Radius)

protected:
    void Describe(Outline& outline) const override;
};

class BoxCollider : public Collider {
public:
    Vec2 Offset, Size{1, 1};
    FIELDS(IsTrigger, Offset, Size)

protected:
    void Describe(Outline& outline) const override;
};

// Any outline that does not cross itself.
class PolygonCollider : public Collider {
public:
    std::vector<Vec2> Points;
    FIELDS(IsTrigger, Points)

protected:
    void Describe(Outline& outline) const override;
};

// A line of walls that stop from both sides.
class EdgeCollider : public Collider {
public:
    std::vector<Vec2> Points;
    FIELDS(IsTrigger, Points)

protected:
    void Describe(Outline& outline) const override;
};

enum class eContact { Begin, Stay, End };

struct Contact {
    eContact Phase;
    bool Trigger;  // at least one of the two is a trigger
    Collider& Mine;
    Collider& Other;
};

// A component beside a collider, or beside its Rigidbody, that wants to hear whom it meets: once when they touch,
// then at each step, once when they part. Any of these may destroy, switch and move what it likes.
class IContactListener {
public:
    virtual ~IContactListener() = default;
    virtual void WhenContact(const Contact& contact) = 0;
};
