#include "engine/physics/PhysicsWorld.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <numeric>

#include "engine/base/Frame.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Shapes.h"

struct PhysicsBody {
    Rigidbody& It;
    b2Body* Body;
    uint32_t Version = 0;  // of the object's placement, when both agreed
};

struct PhysicsShape {
    Collider& It;
    b2Body* Body = nullptr;  // none: off
    Outline Placed;          // around the body's position
    std::vector<b2Fixture*> Fixtures;
    bool Trigger = false;
    int Layer = 0;
    size_t Place = 0;  // in order of creation, during a step

    struct Listener {
        Component* Who;
        IContactListener* Hear;
    };
    std::vector<Listener> Listeners;
    int Components = -1;  // how many there were when the listeners were looked up
};

namespace {

PhysicsWorld* current = nullptr;

PhysicsShape& ShapeOf(b2Fixture& fixture) {
    return *reinterpret_cast<PhysicsShape*>(fixture.GetUserData().pointer);
}

b2BodyType TypeOf(const Rigidbody& body) {
    if (body.Held || body.Type == eBodyType::Static) return b2_staticBody;
    return body.Type == eBodyType::Dynamic ? b2_dynamicBody : b2_kinematicBody;
}

// The collider's outline, turned, scaled and mirrored like its object, seen from a point of the world.
void Place(const Matrix& object, Vec2 origin, Outline& outline) {
    const Vec2 x = object.AxisX.XY(), y = object.AxisY.XY(), offset = object.Offset.XY() - origin;
    for (Vec2& point : outline.Points) point = x * point.X + y * point.Y + offset;
    outline.Radius *= std::sqrt(std::max(x.SquareLength(), y.SquareLength()));
    if (std::abs(x.X * y.Y - x.Y * y.X) < 1e-6f) outline.Points.clear(), outline.Radius = 0;  // flattened: off
}

// Moving far from the centre of the world makes noise in the last digits; it is no change.
bool Same(const Outline& a, const Outline& b) {
    constexpr float Noise = 1e-4f;
    const auto near = [](Vec2 p, Vec2 q) { return std::abs(p.X - q.X) < Noise && std::abs(p.Y - q.Y) < Noise; };
    return a.Kind == b.Kind && std::abs(a.Radius - b.Radius) < Noise &&
           std::ranges::equal(a.Points, b.Points, near);
}

bool Overlap(const b2Shape& a, const b2Transform& placeA, const b2Fixture& b) {
    return b2TestOverlap(&a, 0, b.GetShape(), 0, placeA, b.GetBody()->GetTransform());
}

// Calls visit(fixture) for all whose boxes meet this one.
template <class Visit>
void Query(const b2World& world, const b2AABB& box, Visit&& visit) {
    struct Each final : b2QueryCallback {
        explicit Each(Visit& visit) : Call(visit) {}
        bool ReportFixture(b2Fixture* fixture) override { return Call(*fixture), true; }
        Visit& Call;
    } each(visit);
    world.QueryAABB(&each, box);
}

void LookUpListeners(PhysicsShape& shape) {
    SceneObject& own = shape.It.Object();
    SceneObject& body = shape.It.Body() ? shape.It.Body()->Object() : own;
    int count = 0;
    own.EachComponent([&](Component&) { count++; });
    if (&body != &own) body.EachComponent([&](Component&) { count++; });
    if (count == shape.Components) return;

    shape.Components = count;
    shape.Listeners.clear();
    const auto add = [&](Component& component) {
        if (auto* listener = dynamic_cast<IContactListener*>(&component))
            shape.Listeners.push_back({&component, listener});
    };
    own.EachComponent(add);
    if (&body != &own) body.EachComponent(add);
}

// A contact that nobody would hear of is none.
bool Matter(const PhysicsShape& a, const PhysicsShape& b) { return !a.Listeners.empty() || !b.Listeners.empty(); }

const b2Transform Unplaced{b2Vec2(0, 0), b2Rot(0)};

}  // namespace

class PhysicsWorld::Meetings final : public b2ContactFilter {
public:
    Meetings() { With.fill(~0u); }
    bool Meet(const PhysicsShape& a, const PhysicsShape& b) const { return With[size_t(a.Layer)] >> b.Layer & 1; }
    std::array<uint32_t, 32> With;

private:
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override { return Meet(ShapeOf(*a), ShapeOf(*b)); }
};

PhysicsWorld::PhysicsWorld()
    : _meetings(std::make_unique<Meetings>()),
      _world(std::make_unique<b2World>(b2Vec2(0, 0))) {
    assert(!current && "one physics world at a time");
    current = this;
    _world->SetAllowSleeping(false);
    _world->SetContactFilter(_meetings.get());
    const b2BodyDef still;
    _ground = _world->CreateBody(&still);
    EachFrame(Phase::PhysicsWorld, [this] { Step(); }, _life);
}

PhysicsWorld::~PhysicsWorld() {
    assert(_shapes.empty() && "the stage goes first");
    current = nullptr;
}

PhysicsWorld& PhysicsWorld::Current() {
    assert(current && "no physics world");
    return *current;
}

void PhysicsWorld::SetMeetings(const LayerTable& table) {
    auto& with = _meetings->With;
    with.fill(~0u);
    for (const auto& [name, others] : table.OnlyMeets) {
        LayerMask mask;
        for (const auto& other : others) mask = mask | LayerMask{other};
        const LayerMask self{name};
        for (int layer = 0; layer < 32; layer++) {
            if (self.Has(layer)) with[size_t(layer)] &= mask.Bits;
            if (!mask.Has(layer)) with[size_t(layer)] &= ~self.Bits;
        }
    }
}

// --- Who is in it ---

void PhysicsWorld::Add(Rigidbody& body) {
    b2BodyDef def;
    def.type = TypeOf(body);
    def.fixedRotation = true;
    _bodies.push_back(std::make_unique<PhysicsBody>(body, _world->CreateBody(&def)));
    body._inWorld = _bodies.back().get();
}

void PhysicsWorld::Remove(Rigidbody& body) {
    PhysicsBody* state = std::exchange(body._inWorld, nullptr);
    for (auto& shape : _shapes)
        if (shape->Body == state->Body) {
            Leave(*shape);
            shape->Fixtures.clear();
            shape->Body = nullptr;
        }
    _world->DestroyBody(state->Body);
    std::erase_if(_bodies, [&](auto& it) { return it.get() == state; });
}

void PhysicsWorld::Add(Collider& collider) {
    const auto number = [](const auto& shape) { return shape->It._number; };
    const auto place = std::ranges::upper_bound(_shapes, collider._number, {}, number);
    collider._inWorld = _shapes.insert(place, std::make_unique<PhysicsShape>(collider))->get();
}

void PhysicsWorld::Remove(Collider& collider) {
    PhysicsShape* state = std::exchange(collider._inWorld, nullptr);
    Leave(*state);
    for (b2Fixture* fixture : state->Fixtures) state->Body->DestroyFixture(fixture);
    std::erase_if(_shapes, [&](auto& it) { return it.get() == state; });
}

// Cuts its contacts. The others hear of it after the next step, if both are still there.
void PhysicsWorld::Leave(PhysicsShape& shape) {
    for (Pair& pair : _pairs) {
        if (pair.A != &shape && pair.B != &shape) continue;
        Collider& other = pair.A == &shape ? pair.B->It : pair.A->It;
        const bool begun = pair.Phase == eContact::Stay || (pair.Phase == eContact::Begin && pair.Told);
        if (begun && !shape.It.Object().Destroyed()) _partings.push_back({other, shape.It, pair.Trigger});
        pair.A = pair.B = nullptr;
    }
}

// --- The step ---

void PhysicsWorld::Step() {
    Follow();
    _world->Step(float(FrameLoop::Current().PhysicsStep), 8, 3);
    Move();
    for (size_t i = 0; i < _shapes.size(); i++) {
        _shapes[i]->Place = i;
        LookUpListeners(*_shapes[i]);
    }
    FindPairs();
    ComparePairs();
    Deliver();
}

void PhysicsWorld::Follow() {
    for (auto& body : _bodies) Follow(*body);
    for (auto& shape : _shapes) Follow(*shape);
    for (auto& body : _bodies) {
        const Rigidbody& it = body->It;
        body->Body->SetLinearVelocity({it.Speed.X, it.Speed.Y});
        body->Body->SetLinearDamping(it.Drag);
        // Forgotten whenever its type or its shapes change.
        if (body->Body->GetMass() != it.Mass) {
            const b2MassData mass{it.Mass, {0, 0}, 0};
            body->Body->SetMassData(&mass);
        }
    }
}

void PhysicsWorld::Follow(LayerMask layers) {
    for (auto& shape : _shapes) {
        if (!layers.Has(shape->It.Object().Layer) && !layers.Has(shape->Layer)) continue;
        if (const Rigidbody* owner = shape->It.Body(); owner && owner->_inWorld) Follow(*owner->_inWorld);
        Follow(*shape);
    }
}

void PhysicsWorld::Follow(PhysicsBody& body) {
    const SceneObject& object = body.It.Object();
    if (const auto type = TypeOf(body.It); body.Body->GetType() != type) body.Body->SetType(type);
    if (const uint32_t version = object.PlaceVersion(); version != body.Version) {
        body.Version = version;
        const Vec2 place = object.Position().XY();
        body.Body->SetTransform({place.X, place.Y}, 0);
    }
}

void PhysicsWorld::Follow(PhysicsShape& shape) {
    const Collider& it = shape.It;
    const Rigidbody* owner = it._body.Get();
    b2Body* body = !owner ? _ground : owner->_inWorld ? owner->_inWorld->Body : nullptr;
    const SceneObject& object = it.Object();
    it.Describe(_outline);
    Place(object.World(), owner ? owner->Object().Position().XY() : Vec2(), _outline);
    if (shape.Body == body && shape.Trigger == it.IsTrigger && shape.Layer == object.Layer &&
        Same(shape.Placed, _outline))
        return;

    for (b2Fixture* fixture : shape.Fixtures) shape.Body->DestroyFixture(fixture);
    shape.Fixtures.clear();
    shape.Body = body;
    shape.Placed = _outline;
    shape.Trigger = it.IsTrigger;
    shape.Layer = object.Layer;
    if (!body) return;
    EachShape(_outline, [&](const b2Shape& part) {
        b2FixtureDef def;
        def.shape = &part;
        def.isSensor = it.IsTrigger;
        def.friction = 0;  // nobody sticks to what he runs along
        def.userData.pointer = reinterpret_cast<uintptr_t>(&shape);
        shape.Fixtures.push_back(body->CreateFixture(&def));
    });
}

void PhysicsWorld::Move() {
    for (auto& body : _bodies) {
        if (body->Body->GetType() == b2_staticBody) {
            body->It.Speed = {};
            continue;
        }
        const b2Vec2 speed = body->Body->GetLinearVelocity(), place = body->Body->GetPosition();
        body->It.Speed = {speed.x, speed.y};
        SceneObject& object = body->It.Object();
        const Vec3 before = object.Position();
        if (before.X == place.x && before.Y == place.y) continue;
        object.SetPosition({place.x, place.y, before.Z});
        body->Version = object.PlaceVersion();
    }
}

// --- Contacts ---

void PhysicsWorld::FindPairs() {
    _found.clear();
    for (b2Contact* contact = _world->GetContactList(); contact; contact = contact->GetNext())
        if (contact->IsTouching()) AddPair(ShapeOf(*contact->GetFixtureA()), ShapeOf(*contact->GetFixtureB()));
    // Box2D looks at nothing between bodies that are not dynamic, as held ones and placed missiles. Solid walls
    // that never move are met by the others.
    for (auto& shape : _shapes) {
        if (!shape->Body || shape->Body->GetType() == b2_dynamicBody) continue;
        const Rigidbody* body = shape->It.Body();
        if (shape->Trigger || (body && body->Type != eBodyType::Static)) FindPairsOf(*shape);
    }
    SortFound();
    const auto doubles = std::ranges::unique(_found, {}, &Pair::Key);  // of shapes in several parts
    _found.erase(doubles.begin(), doubles.end());
}

// Thousands of pairs a step, with a few for each shape: first by the older shape, which costs no comparing.
void PhysicsWorld::SortFound() {
    _starts.assign(_shapes.size() + 1, 0);
    for (const Pair& pair : _found) _starts[pair.A->Place + 1]++;
    std::partial_sum(_starts.begin(), _starts.end(), _starts.begin());
    std::swap(_found, _unsorted);
    _found.resize(_unsorted.size());
    for (const Pair& pair : _unsorted) _found[_starts[pair.A->Place]++] = pair;
    size_t from = 0;
    for (const size_t to : _starts) {
        std::ranges::sort(_found.begin() + long(from), _found.begin() + long(to), {}, &Pair::Key);
        from = to;
    }
}

void PhysicsWorld::FindPairsOf(PhysicsShape& shape) {
    for (b2Fixture* mine : shape.Fixtures)
        Query(*_world, mine->GetAABB(0), [&](b2Fixture& fixture) {
            PhysicsShape& other = ShapeOf(fixture);
            if (&other == &shape || other.Body->GetType() == b2_dynamicBody) return;
            if (other.Body == shape.Body && shape.Body != _ground) return;
            if (Matter(shape, other) && _meetings->Meet(shape, other) &&
                Overlap(*mine->GetShape(), shape.Body->GetTransform(), fixture))
                AddPair(shape, other);
        });
}

void PhysicsWorld::AddPair(PhysicsShape& a, PhysicsShape& b) {
    if (!Matter(a, b)) return;
    const bool inOrder = a.It._number < b.It._number;
    PhysicsShape &first = inOrder ? a : b, &second = inOrder ? b : a;
    const uint64_t key = uint64_t(first.It._number) << 32 | second.It._number;
    _found.push_back({key, &first, &second, a.Trigger || b.Trigger});
}

// Both lists are in order, so one walk finds who came, stayed and left.
void PhysicsWorld::ComparePairs() {
    std::swap(_pairs, _before);
    _pairs.clear();
    const auto add = [&](const Pair& pair, eContact phase) {
        _pairs.push_back(pair);
        _pairs.back().Phase = phase, _pairs.back().Told = false;
    };
    const auto part = [&](const Pair& old) {
        if (old.A && old.Phase != eContact::End) add(old, StillPressed(old) ? eContact::Stay : eContact::End);
    };
    auto old = _before.begin();
    for (const Pair& pair : _found) {
        while (old != _before.end() && old->Key < pair.Key) part(*old++);
        eContact phase = eContact::Begin;
        for (; old != _before.end() && old->Key == pair.Key; ++old)
            if (old->Trigger != pair.Trigger)
                part(*old);
            else if (old->A && old->Phase != eContact::End)
                phase = eContact::Stay;
        add(pair, phase);
    }
    while (old != _before.end()) part(*old++);
}

// Solid bodies that are pressed together tremble a little: that is one contact, not a row of them.
bool PhysicsWorld::StillPressed(const Pair& pair) const {
    constexpr float Tremble = 0.01f;
    if (pair.Trigger || pair.A->Trigger || pair.B->Trigger) return false;
    if (pair.A->Fixtures.empty() || pair.B->Fixtures.empty() || !_meetings->Meet(*pair.A, *pair.B)) return false;
    return Distance(pair.A->It, pair.B->It) < Tremble;
}

namespace {

// Stops as soon as one of the two has left: handlers may switch off and destroy.
template <class There>
void Tell(PhysicsShape& mine, Collider& other, eContact phase, bool trigger, There&& bothThere) {
    for (size_t i = 0; bothThere() && i < mine.Listeners.size(); i++) {
        const auto listener = mine.Listeners[i];
        if (!listener.Who->Active()) continue;
        try {
            listener.Hear->WhenContact({phase, trigger, mine.It, other});
        } catch (...) {
            ReportError(std::current_exception());
        }
    }
}

}  // namespace

void PhysicsWorld::Deliver() {
    for (const Parting& parting : std::exchange(_partings, {})) {
        const auto there = [&] { return parting.Mine && parting.Mine->_inWorld && parting.Other; };
        if (there()) Tell(*parting.Mine->_inWorld, *parting.Other, eContact::End, parting.Trigger, there);
    }
    for (Pair& pair : _pairs) {
        const auto there = [&] { return pair.A != nullptr; };
        pair.Told = true;
        if (there()) Tell(*pair.A, pair.B->It, pair.Phase, pair.Trigger, there);
        if (there()) Tell(*pair.B, pair.A->It, pair.Phase, pair.Trigger, there);
    }
}

// --- Questions ---

std::vector<Collider*> PhysicsWorld::Overlapping(const Collider& collider, LayerMask layers) {
    Follow(layers);
    Outline outline;
    collider.Describe(outline);
    Place(collider.Object().World(), {}, outline);
    std::vector<Collider*> found;
    EachShape(outline, [&](const b2Shape& part) {
        b2AABB box;
        part.ComputeAABB(&box, Unplaced, 0);
        Query(*_world, box, [&](b2Fixture& fixture) {
            const PhysicsShape& other = ShapeOf(fixture);
            const bool own = &other.It == &collider || (collider.Body() && collider.Body() == other.It.Body());
            if (!own && !other.Trigger && layers.Has(other.Layer) && Overlap(part, Unplaced, fixture))
                found.push_back(&other.It);
        });
    });
    std::ranges::sort(found, {}, &Collider::_number);
    const auto doubles = std::ranges::unique(found);
    found.erase(doubles.begin(), doubles.end());
    return found;
}

float PhysicsWorld::Distance(const Collider& a, const Collider& b) const {
    Outline outlines[2];
    a.Describe(outlines[0]), b.Describe(outlines[1]);
    Place(a.Object().World(), {}, outlines[0]), Place(b.Object().World(), {}, outlines[1]);
    float nearest = HUGE_VALF;
    EachShape(outlines[0], [&](const b2Shape& partA) {
        EachShape(outlines[1], [&](const b2Shape& partB) {
            b2DistanceInput input;
            input.proxyA.Set(&partA, 0), input.proxyB.Set(&partB, 0);
            input.transformA = input.transformB = Unplaced;
            input.useRadii = false;
            b2SimplexCache cache;
            cache.count = 0;
            b2DistanceOutput output;
            b2Distance(&output, &cache, &input);
            nearest = std::min(nearest, output.distance);
        });
    });
    return std::max(nearest - outlines[0].Radius - outlines[1].Radius, 0.f);
}

std::optional<RayHit> PhysicsWorld::Ray(Vec2 from, Vec2 direction, float length, LayerMask layers) {
    Follow(layers);
    const b2Vec2 start{from.X, from.Y};
    std::optional<RayHit> hit;
    Query(*_world, {start, start}, [&](b2Fixture& fixture) {
        PhysicsShape& shape = ShapeOf(fixture);
        if (!layers.Has(shape.Layer) || !fixture.TestPoint(start)) return;
        if (!hit || shape.It._number < hit->Hit->_number) hit = {&shape.It, from, 0};
    });
    const Vec2 way = direction.Normalized() * length;
    if (hit || way == Vec2()) return hit;

    struct Nearest final : b2RayCastCallback {
        float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2&, float share) override {
            PhysicsShape& shape = ShapeOf(*fixture);
            if (!Layers.Has(shape.Layer)) return -1;
            Hit = {&shape.It, {point.x, point.y}, share * Length};
            return share;
        }
        LayerMask Layers;
        float Length = 0;
        std::optional<RayHit> Hit;
    } nearest;
    nearest.Layers = layers, nearest.Length = length;
    _world->RayCast(&nearest, start, {from.X + way.X, from.Y + way.Y});
    return nearest.Hit;
}
