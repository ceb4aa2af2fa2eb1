/*
 * Keeps a Box2D world in line with the game's bodies and colliders, steps it and tells listeners
 * who met. In a step, Follow carries over what code has written, Box2D moves the bodies, Move
 * writes places and speeds back, and then pairs are found, compared with those of the last step
 * and delivered. Between steps objects are shown on their way and put back after drawing. The
 * world owns the state that components reach through _inWorld; pairs point to shapes directly, so
 * a shape that leaves is struck from them before it is freed.
 */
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
    Vec2 Agreed;  // the object's position, when both last agreed
    Vec2 Start;   // and before the last step
    // From MarkStarts until Move: while it is set, a short move made by code counts as part of the
    // step.
    bool Stepping = false;
    // While the object stands between two steps: its local position then, and the true one.
    struct Between {
        Vec2 Shown, True;
    };
    std::optional<Between> Moved;
};

struct PhysicsShape {
    Collider& It;
    b2Body* Body = nullptr;  // none: off
    Outline Placed;          // around the body's position
    ConvexParts Form;
    std::vector<b2Fixture*> Fixtures;  // of a solid one: Box2D knows nothing of triggers
    bool Trigger = false;
    int Layer = 0;
    // Numbered afresh in each step, before pairs are sorted by it.
    size_t Place = 0;  // in order of creation, during a step

    struct Listener {
        Component* Who;
        IContactListener* Hear;
    };
    std::vector<Listener> Listeners;
    // -1 equals no count, so the first look always fills the list.
    int Components = -1;  // how many there were when the listeners were looked up

    bool There() const { return Body && !Form.Empty(); }
};

// A shape's box, with all that decides whether a pair needs a closer look.
struct PhysicsWorld::Swept {
    enum eTrait : uint32_t { Trigger = 1, Dynamic = 2, Movable = 4, Listens = 8 };

    b2AABB Box;
    uint32_t Layer, Meets;  // bits
    uint32_t Traits;
    PhysicsShape* Shape;

    // Box2D finds the solid pairs with a dynamic body, and two walls have nothing to tell.
    bool Concerns(const Swept& other) const {
        // The joined traits speak for the pair. Beside Listens, a held body and a wall give
        // Movable alone and are looked at; a dynamic body adds its bit and leaves the pair to
        // Box2D, unless one of them is a trigger.
        const uint32_t traits = Traits | other.Traits;
        return (Meets & other.Layer) && (traits & Listens) &&
               ((traits & Trigger) || (traits & (Dynamic | Movable)) == Movable);
    }
};

// Kept for its memory.
struct PhysicsWorld::Scratch {
    Outline Placed;
    ConvexParts Forms[2];
    std::vector<Swept> Boxes;
};

namespace {

PhysicsWorld* current = nullptr;

// Counts on the pointer that Follow sets on each fixture. Shapes are held by unique_ptr, so their
// addresses stay the same when the list moves.
PhysicsShape& ShapeOf(b2Fixture& fixture) {
    return *reinterpret_cast<PhysicsShape*>(fixture.GetUserData().pointer);
}

b2BodyType TypeOf(const Rigidbody& body) {
    // Static for Box2D, so that nothing can push it. Sweep still tells a held body from a wall by
    // its Type.
    if (body.Held || body.Type == eBodyType::Static) return b2_staticBody;
    return body.Type == eBodyType::Dynamic ? b2_dynamicBody : b2_kinematicBody;
}

// The collider's outline, turned, scaled and mirrored like its object, seen from a point of the world.
void Place(const Matrix& object, Vec2 origin, Outline& outline) {
    const Vec2 x = object.AxisX.XY(), y = object.AxisY.XY(), offset = object.Offset.XY() - origin;
    for (Vec2& point : outline.Points) point = x * point.X + y * point.Y + offset;
    // A circle stays a circle and takes the longer axis: scale {3, 2} makes a radius of 0.5 into
    // 1.5.
    outline.Radius *= std::sqrt(std::max(x.SquareLength(), y.SquareLength()));
    // The area that a unit square would have after scaling. Mirroring makes it negative, hence
    // abs; a scale of 0 on either axis makes it 0, and the cleared outline switches the shape off.
    const bool isFlat = std::abs(x.X * y.Y - x.Y * y.X) < 1e-6f;
    if (isFlat) {
        outline.Points.clear();
        outline.Radius = 0;
    }
}

// Moving far from the centre of the world makes noise in the last digits; it is no change.
bool Same(const Outline& a, const Outline& b) {
    constexpr float Noise = 1e-4f;
    const auto near = [](Vec2 p, Vec2 q) { return std::abs(p.X - q.X) < Noise && std::abs(p.Y - q.Y) < Noise; };
    return a.Kind == b.Kind && std::abs(a.Radius - b.Radius) < Noise &&
           std::ranges::equal(a.Points, b.Points, near);
}

b2Body* MakeBody(b2World& world, const Rigidbody& body, Vec2 place) {
    b2BodyDef def;
    def.type = TypeOf(body);
    // Box2D's bodies keep the angle 0, because the object's turn is already in the outline of its
    // shapes.
    def.fixedRotation = true;
    def.position = {place.X, place.Y};
    return world.CreateBody(&def);
}

void SetLocalXY(SceneObject& object, Vec2 place) {
    object.SetLocalPosition({place.X, place.Y, object.LocalPosition().Z});
}

void LookUpListeners(PhysicsShape& shape) {
    SceneObject& own = shape.It.Object();
    SceneObject& body = shape.It.Body() ? shape.It.Body()->Object() : own;
    int count = 0;
    own.EachComponent([&](Component&) { count++; });
    // With the body on the collider's own object, its components count once; added twice, a
    // listener would hear everything twice.
    if (&body != &own) body.EachComponent([&](Component&) { count++; });
    if (count == shape.Components) return;

    shape.Components = count;
    shape.Listeners.clear();
    const auto add = [&](Component& component) {
        if (auto* listener = ComponentAs<IContactListener>(component))
            shape.Listeners.push_back({&component, listener});
    };
    own.EachComponent(add);
    if (&body != &own) body.EachComponent(add);
}

// Code that has placed the object meanwhile has the last word.
void StandAtBody(PhysicsBody& body) {
    // Emptied at once, so a second call changes nothing.
    const auto moved = std::exchange(body.Moved, std::nullopt);
    SceneObject& object = body.It.Object();
    if (!moved || object.LocalPosition().XY() != moved->Shown) return;
    // Asked before the object is put back. If the local position is still the one shown but the
    // place in the world is not, something above it has moved. Agreed then stays as it was, and
    // the next Follow takes the body along.
    const bool agreed = object.Position().XY() == body.Agreed;
    SetLocalXY(object, moved->True);
    if (agreed) body.Agreed = object.Position().XY();
}

// A contact that nobody would hear of is none.
bool Matter(const PhysicsShape& a, const PhysicsShape& b) { return !a.Listeners.empty() || !b.Listeners.empty(); }

}  // namespace

class PhysicsWorld::Meetings final : public b2ContactFilter {
public:
    Meetings() { With.fill(~0u); }
    // Asks only a's row, which is enough as long as SetMeetings keeps the table the same from both
    // sides.
    bool Meet(const PhysicsShape& a, const PhysicsShape& b) const { return With[size_t(a.Layer)] >> b.Layer & 1; }
    std::array<uint32_t, 32> With;

private:
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override { return Meet(ShapeOf(*a), ShapeOf(*b)); }
};

PhysicsWorld::PhysicsWorld() : _meetings(std::make_unique<Meetings>()), _scratch(std::make_unique<Scratch>()) {
    assert(!current && "one physics world at a time");
    current = this;
    MakeWorld();
    // The starts have to be noted before step handlers move anything, or Start would already hold
    // the new place.
    EachFrame(Phase::PhysicsStep, [this] { MarkStarts(); }, _life);
    EachFrame(Phase::PhysicsWorld, [this] { Step(); }, _life);
    EachFrame(Phase::LateUpdate, [this] { StandBetweenSteps(); }, _life);
    EachFrame(Phase::Drawn, [this] { StandAtBodies(); }, _life);
}

void PhysicsWorld::MakeWorld() {
    // Replacing the world frees the old one with all its bodies and fixtures, so pointers to them
    // are dead from here on.
    _world = std::make_unique<b2World>(b2Vec2(0, 0));
    _world->SetAllowSleeping(false);
    _world->SetContactFilter(_meetings.get());
    const b2BodyDef still;
    // A static body at the origin that carries the colliders without a Rigidbody; their outlines
    // are therefore in world coordinates.
    _ground = _world->CreateBody(&still);
}

void PhysicsWorld::BeginAnew() {
    // First, or the places taken over below would be those shown between two steps.
    StandAtBodies();
    MakeWorld();
    for (auto& shape : _shapes) {
        // Only forgotten, not destroyed: they went with the old world. Without a Body, the next
        // Follow sees a difference and builds the shape again. The pairs are kept, so what still
        // touches goes on as Stay.
        shape->Fixtures.clear();
        shape->Body = nullptr;
    }
    for (auto& body : _bodies) {
        body->Start = body->Agreed = body->It.Object().Position().XY();
        body->Body = MakeBody(*_world, body->It, body->Agreed);
    }
    FrameLoop::Current().RestartSteps();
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
    // Starts from everyone meeting everyone, so a second table replaces the first instead of
    // adding to it.
    with.fill(~0u);
    for (const auto& [name, others] : table.OnlyMeets) {
        LayerMask mask;
        for (const auto& other : others) mask = mask | LayerMask{other};
        const LayerMask self{name};
        for (int layer = 0; layer < 32; layer++) {
            // Strikes a pair from both rows. If layer 5 meets only 3, row 5 keeps just bit 3, and
            // all rows but the third lose bit 5. A layer that doesn't list itself doesn't meet its
            // own kind.
            if (self.Has(layer)) with[size_t(layer)] &= mask.Bits;
            if (!mask.Has(layer)) with[size_t(layer)] &= ~self.Bits;
        }
    }
}

// --- Who is in it ---

void PhysicsWorld::Add(Rigidbody& body) {
    const Vec2 place = body.Object().Position().XY();
    _bodies.push_back(std::make_unique<PhysicsBody>(body, MakeBody(*_world, body, place), place, place));
    body._inWorld = _bodies.back().get();
}

void PhysicsWorld::Remove(Rigidbody& body) {
    PhysicsBody* state = std::exchange(body._inWorld, nullptr);
    // The component may be gone for long, so its object is left at the true place, not at the one
    // shown.
    StandAtBody(*state);
    for (auto& shape : _shapes)
        if (shape->Body == state->Body) {
            // The shapes stay in the list without a body, which means off, until their Rigidbody
            // is back. Their fixtures needn't be destroyed one by one, as DestroyBody takes them
            // along.
            Leave(*shape);
            shape->Fixtures.clear();
            shape->Body = nullptr;
        }
    _world->DestroyBody(state->Body);
    std::erase_if(_bodies, [&](auto& it) { return it.get() == state; });
}

void PhysicsWorld::Add(Collider& collider) {
    const auto number = [](const auto& shape) { return shape->It._number; };
    // Keeps the list sorted by creation: with 1, 3 and 4 in it, 2 goes between 1 and 3. A collider
    // that was off returns to its old rank, on which the order of pairs and answers rests.
    const auto place = std::ranges::upper_bound(_shapes, collider._number, {}, number);
    collider._inWorld = _shapes.insert(place, std::make_unique<PhysicsShape>(collider))->get();
}

void PhysicsWorld::Remove(Collider& collider) {
    PhysicsShape* state = std::exchange(collider._inWorld, nullptr);
    // While the shape still exists, since the pairs point to it.
    Leave(*state);
    for (b2Fixture* fixture : state->Fixtures) state->Body->DestroyFixture(fixture);
    std::erase_if(_shapes, [&](auto& it) { return it.get() == state; });
}

// Cuts its contacts. The others hear of it after the next step, if both are still there.
void PhysicsWorld::Leave(PhysicsShape& shape) {
    for (Pair& pair : _pairs) {
        if (pair.A != &shape && pair.B != &shape) continue;
        Collider& other = pair.A == &shape ? pair.B->It : pair.A->It;
        // Whoever has not been told of the beginning must not hear of an end.
        const bool begun = pair.Phase == eContact::Stay || (pair.Phase == eContact::Begin && pair.Told);
        if (begun && !shape.It.Object().Destroyed()) _partings.push_back({other, shape.It, pair.Trigger});
        // An empty pair is the sign for Deliver and ComparePairs to pass over it; erasing it here
        // would upset Deliver, whose handlers can lead to this place.
        pair.A = pair.B = nullptr;
    }
}

// --- The step ---

void PhysicsWorld::Step() {
    Follow();
    _world->Step(float(FrameLoop::Current().PhysicsStep), 8, 3);
    Move();
    // Places and listeners must be ready before the search: sorting needs the one, and pairs
    // without the other are dropped.
    for (size_t i = 0; i < _shapes.size(); i++) {
        _shapes[i]->Place = i;
        LookUpListeners(*_shapes[i]);
    }
    FindPairs();
    ComparePairs();
    Deliver();
}

void PhysicsWorld::Follow() {
    // Bodies before shapes, whose outlines are measured from the body; masses after both, since a
    // new type or a destroyed fixture resets them.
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
        // The old layer counts too: a shape that has just left these layers would otherwise still
        // be found by its old number.
        if (!layers.Has(shape->It.Object().Layer) && !layers.Has(shape->Layer)) continue;
        if (const Rigidbody* owner = shape->It.Body(); owner && owner->_inWorld) Follow(*owner->_inWorld);
        Follow(*shape);
    }
}

void PhysicsWorld::Follow(PhysicsBody& body) {
    const SceneObject& object = body.It.Object();
    // Only on a change, because SetType also cuts the body's contacts and resets its mass.
    if (const auto type = TypeOf(body.It); body.Body->GetType() != type) body.Body->SetType(type);
    if (const Vec2 place = object.Position().XY(); place != body.Agreed) {
        // A short way that code has gone for it in this step is drawn like any other. All else is a jump.
        constexpr float LongestStride = 1;
        // From 0 to 0.12 within a step is a stride and is drawn as a glide; from 0 to 5 is a jump,
        // which moves Start along so that nothing is drawn in between.
        const bool stride = body.Stepping && (place - body.Start).SquareLength() < LongestStride * LongestStride;
        if (!stride) body.Start = place;
        body.Agreed = place;
        body.Body->SetTransform({place.X, place.Y}, 0);
    }
}

void PhysicsWorld::Describe(const Collider& collider, Vec2 origin) const {
    // Only circles write a radius, so the last circle's would stay in a polygon.
    _scratch->Placed.Radius = 0;
    collider.Describe(_scratch->Placed);
    Place(collider.Object().World(), origin, _scratch->Placed);
}

void PhysicsWorld::Follow(PhysicsShape& shape) {
    const Collider& it = shape.It;
    const Rigidbody* owner = it._body.Get();
    // The ground without a Rigidbody, its body when that is in the world, and otherwise none,
    // which switches the shape off.
    b2Body* body = !owner ? _ground : owner->_inWorld ? owner->_inWorld->Body : nullptr;
    const SceneObject& object = it.Object();
    Describe(it, owner ? owner->Object().Position().XY() : Vec2());
    const Outline& outline = _scratch->Placed;
    // Compared with the outline last built, not with that of the last step, so slow changes add up
    // until they count. A new layer needs new fixtures as well, for Box2D asks its filter when it
    // makes a contact.
    if (shape.Body == body && shape.Trigger == it.IsTrigger && shape.Layer == object.Layer &&
        Same(shape.Placed, outline))
        return;

    // Through the old body, before Body is replaced below.
    for (b2Fixture* fixture : shape.Fixtures) shape.Body->DestroyFixture(fixture);
    shape.Fixtures.clear();
    shape.Body = body;
    shape.Placed = outline;
    shape.Form.Cut(outline);
    shape.Trigger = it.IsTrigger;
    shape.Layer = object.Layer;
    // A trigger has its Form but no fixtures, so it is left to Sweep.
    if (!body || shape.Trigger) return;
    shape.Form.Each([&](const b2Shape& part) {
        b2FixtureDef def;
        def.shape = &part;
        def.friction = 0;  // nobody sticks to what he runs along
        def.userData.pointer = reinterpret_cast<uintptr_t>(&shape);
        shape.Fixtures.push_back(body->CreateFixture(&def));
    });
}

void PhysicsWorld::Move() {
    for (auto& body : _bodies) {
        // What code places from here on is a jump, not a stride.
        body->Stepping = false;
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
        // Read back instead of taken from Box2D: beneath a parent the digits may come out a little
        // different, and Follow would take that for a move by code.
        body->Agreed = object.Position().XY();
    }
}

// --- Between the steps ---

void PhysicsWorld::MarkStarts() {
    for (auto& body : _bodies) {
        // Needs the object at its true place, to which StandAtBodies returns it after drawing.
        body->Start = body->It.Object().Position().XY();
        body->Stepping = true;
    }
}

void PhysicsWorld::StandBetweenSteps() {
    const float share = FrameLoop::Current().ShareOfStep();
    for (auto& body : _bodies) {
        SceneObject& object = body->It.Object();
        const Vec3 place = object.Position();
        if (place.XY() != body->Agreed || place.XY() == body->Start) continue;  // placed since, or at rest
        // With Start at 0.12, the true place at 0.24 and half a step gone, it is shown at 0.18.
        const Vec2 local = object.LocalPosition().XY(), shown = Lerp(body->Start, place.XY(), share);
        object.SetPosition({shown.X, shown.Y, place.Z});
        body->Moved = {object.LocalPosition().XY(), local};
        // Agreed follows the shown place, so a question asked meanwhile sees no move and leaves
        // the Box2D body where it truly is.
        body->Agreed = object.Position().XY();
    }
}

void PhysicsWorld::StandAtBodies() {
    for (auto& body : _bodies) StandAtBody(*body);
}

// --- Contacts ---

void PhysicsWorld::FindPairs() {
    _found.clear();
    // Box2D lists contacts as soon as the boxes are near, so those that don't touch are passed
    // over.
    for (b2Contact* contact = _world->GetContactList(); contact; contact = contact->GetNext())
        if (contact->IsTouching()) AddPair(ShapeOf(*contact->GetFixtureA()), ShapeOf(*contact->GetFixtureB()));
    Sweep();
    SortFound();
    const auto doubles = std::ranges::unique(_found, {}, &Pair::Key);  // of shapes in several parts
    _found.erase(doubles.begin(), doubles.end());
}

// Thousands of pairs a step, with a few for each shape: first by the older shape, which costs no comparing.
void PhysicsWorld::SortFound() {
    // Counts, then sums: with older shapes at places 0, 2 and 0 the counts {0, 2, 0, 1} become the
    // starts {0, 2, 2, 3}. Filling moves each start to the end of its range, {2, 2, 3, 3}, which
    // the last loop uses to sort each range by the younger shape.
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

// Finds what Box2D doesn't look at: triggers, and solid bodies of which none is dynamic, as held ones. From left
// to right, each box meets those that begin before it ends.
void PhysicsWorld::Sweep() {
    auto& boxes = _scratch->Boxes;
    boxes.clear();
    uint32_t seekers = 0;
    for (auto& shape : _shapes) {
        if (!shape->There()) continue;
        const b2AABB box = shape->Form.Box(shape->Body->GetPosition());
        if (!box.IsValid()) continue;  // what is no number can't be sorted
        const Rigidbody* body = shape->It.Body();
        uint32_t traits = shape->Trigger ? Swept::Trigger : 0;
        if (shape->Body->GetType() == b2_dynamicBody)
            traits |= Swept::Dynamic;
        else if (body && body->Type != eBodyType::Static)
            traits |= Swept::Movable;
        if (!shape->Listeners.empty()) traits |= Swept::Listens;
        seekers |= traits & (Swept::Trigger | Swept::Movable);
        boxes.push_back({box, 1u << shape->Layer, _meetings->With[size_t(shape->Layer)], traits, shape.get()});
    }
    // Without a trigger or a movable body no pair could concern anyone here, which saves the
    // sorting.
    if (!seekers) return;
    std::ranges::sort(boxes, {}, [](const Swept& it) { return it.Box.lowerBound.x; });
    for (auto one = boxes.begin(); one != boxes.end(); ++one) {
        const b2Vec2 low = one->Box.lowerBound, high = one->Box.upperBound;
        for (auto other = one + 1; other != boxes.end() && other->Box.lowerBound.x <= high.x; ++other) {
            // One branch for both sides, as most pairs end here and either side alone is a toss of a coin.
            const float gap = std::max(other->Box.lowerBound.y - high.y, low.y - other->Box.upperBound.y);
            if (gap > 0 || !one->Concerns(*other)) continue;
            PhysicsShape &a = *one->Shape, &b = *other->Shape;
            // Parts of one body don't meet each other, but the ground is shared by colliders that
            // have nothing else in common.
            if (a.Body == b.Body && a.Body != _ground) continue;
            if (a.Form.Overlaps(a.Body->GetPosition(), b.Form, b.Body->GetPosition())) AddPair(a, b);
        }
    }
}

void PhysicsWorld::AddPair(PhysicsShape& a, PhysicsShape& b) {
    if (!Matter(a, b)) return;
    const bool inOrder = a.It._number < b.It._number;
    PhysicsShape &first = inOrder ? a : b, &second = inOrder ? b : a;
    // Numbers 7 and 3 give 3 in the upper half and 7 in the lower, whichever comes first. So a
    // pair has one key, and keys sort by the older shape, then by the younger.
    const uint64_t key = uint64_t(first.It._number) << 32 | second.It._number;
    _found.push_back({key, &first, &second, a.Trigger || b.Trigger});
}

// Both lists are in order, so one walk finds who came, stayed and left.
void PhysicsWorld::ComparePairs() {
    std::swap(_pairs, _before);
    _pairs.clear();
    const auto add = [&](const Pair& pair, eContact phase) {
        // Told is cleared for the new step; Deliver sets it when the pair's turn comes.
        _pairs.push_back(pair);
        _pairs.back().Phase = phase;
        _pairs.back().Told = false;
    };
    const auto part = [&](const Pair& old) {
        // Pairs emptied by Leave and those that ended last time are dropped here, so an end is
        // told once.
        if (old.A && old.Phase != eContact::End) add(old, StillPressed(old) ? eContact::Stay : eContact::End);
    };
    auto old = _before.begin();
    for (const Pair& pair : _found) {
        while (old != _before.end() && old->Key < pair.Key) part(*old++);
        eContact phase = eContact::Begin;
        // There can be two old entries with one key, when a solid contact became a trigger's or
        // the other way round: the old one ends and the new one begins in the same step. The end
        // goes into the list first.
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
    // Switched off, flat or no longer meeting: that ends the contact at once, however near they
    // are.
    if (pair.A->Fixtures.empty() || pair.B->Fixtures.empty() || !_meetings->Meet(*pair.A, *pair.B)) return false;
    // A gap of 0.005 is still the same contact, one of 0.02 ends it.
    return Distance(pair.A->It, pair.B->It) < Tremble;
}

namespace {

// Stops as soon as one of the two has left: handlers may switch off and destroy.
template <class There>
void Tell(PhysicsShape& mine, Collider& other, eContact phase, bool trigger, There&& bothThere) {
    // bothThere comes first in the condition: when the shape has left, mine is already freed and
    // its list must not be touched.
    for (size_t i = 0; bothThere() && i < mine.Listeners.size(); i++) {
        const auto listener = mine.Listeners[i];
        if (!listener.Who->Active()) continue;
        try {
            listener.Hear->WhenContact({phase, trigger, mine.It, other});
        } catch (...) {
            // One listener's error is reported and the others still hear of the contact.
            ReportError(std::current_exception());
        }
    }
}

}  // namespace

void PhysicsWorld::Deliver() {
    // Taken out of the member first, since handlers may cause new partings; those wait for the
    // next step.
    for (const Parting& parting : std::exchange(_partings, {})) {
        const auto there = [&] { return parting.Mine && parting.Mine->_inWorld && parting.Other; };
        if (there()) Tell(*parting.Mine->_inWorld, *parting.Other, eContact::End, parting.Trigger, there);
    }
    for (Pair& pair : _pairs) {
        const auto there = [&] { return pair.A != nullptr; };
        // Before the calls: if a handler switches its partner off while it hears the beginning,
        // Leave then knows that an end is owed.
        pair.Told = true;
        if (there()) Tell(*pair.A, pair.B->It, pair.Phase, pair.Trigger, there);
        // Asked again, because the first side's handlers may have emptied the pair. The list
        // itself doesn't change meanwhile, so the loop stays valid.
        if (there()) Tell(*pair.B, pair.A->It, pair.Phase, pair.Trigger, there);
    }
}

// --- Questions ---

ColliderList PhysicsWorld::Overlapping(const Collider& collider, LayerMask layers) {
    // Before Describe, as both write to the same Placed.
    Follow(layers);
    ConvexParts& form = _scratch->Forms[0];
    // Described anew in world coordinates instead of taken from its shape, so a collider that is
    // off can ask as well.
    Describe(collider, {});
    form.Cut(_scratch->Placed);
    ColliderList found;
    if (form.Empty()) return found;
    for (const auto& other : _shapes) {
        if (other->Trigger || !other->There() || !layers.Has(other->Layer)) continue;
        // Colliders on the same body don't count, but two without any body are not on the same
        // one.
        if (&other->It == &collider || (collider.Body() && collider.Body() == other->It.Body())) continue;
        const b2Vec2 at = other->Body->GetPosition();
        // The boxes come first, as they are cheaper to compare than the forms.
        if (b2TestOverlap(form.Box({0, 0}), other->Form.Box(at)) && form.Overlaps({0, 0}, other->Form, at))
            found.push_back(&other->It);
    }
    return found;
}

float PhysicsWorld::Distance(const Collider& a, const Collider& b) const {
    auto& [first, second] = _scratch->Forms;
    Describe(a, {});
    // Cut before the second is described, which overwrites Placed.
    first.Cut(_scratch->Placed);
    Describe(b, {});
    second.Cut(_scratch->Placed);
    return first.DistanceTo(second);
}

std::optional<RayHit> PhysicsWorld::Ray(Vec2 from, Vec2 direction, float length, LayerMask layers) {
    Follow(layers);
    const Vec2 way = direction.Normalized() * length;
    const b2RayCastInput ray{{from.X, from.Y}, {from.X + way.X, from.Y + way.Y}, 1};
    std::optional<RayHit> hit;
    for (const auto& shape : _shapes) {
        if (!shape->There() || !layers.Has(shape->Layer)) continue;
        const b2Transform& place = shape->Body->GetTransform();
        shape->Form.Each([&](const b2Shape& part) {
            // The fraction stays 0 when the ray starts inside, which gives distance 0.
            b2RayCastOutput met{.fraction = 0};
            // RayCast finds nothing from inside a shape, hence the test of the starting point. A
            // ray without length is that test alone.
            if (!part.TestPoint(place, ray.p1) && (way == Vec2() || !part.RayCast(&met, ray, place, 0))) return;
            const float distance = met.fraction * length;
            // At equal distance the older shape stays, since the list is in order of creation.
            if (!hit || distance < hit->Distance) hit = {&shape->It, from + way * met.fraction, distance};
        });
    }
    return hit;
}

void AddPhysicsComponents() {
    // Static, so the table outlives this call. Collider itself is abstract and can't be made, so
    // only its four shapes are named.
    static constexpr ComponentKind kinds[] = {
        KindOf<BoxCollider>("BoxCollider"),   KindOf<CircleCollider>("CircleCollider"),
        KindOf<EdgeCollider>("EdgeCollider"), KindOf<PolygonCollider>("PolygonCollider"),
        KindOf<Rigidbody>("Rigidbody"),
    };
    AddComponentKinds(kinds);
}
