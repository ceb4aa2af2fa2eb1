/*
 * Compares a frame of 1000 crowded circles in the engine's physics world, each with a listener,
 * with the same crowd in bare Box2D. Both start from one grid with the same pull, drag and radius,
 * and run 200 steps before the timing so that the crowd has closed up.
 */
#include <box2d/box2d.h>

#include "engine/base/BenchRatio.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/Stage.h"

namespace {

constexpr int Count = 1000;
// Rows of 32, one unit apart, so that circles of radius 0.5 just touch: 33 stands at {-15, -15}.
Vec2 PlaceOf(int i) { return {float(i % 32) - 16, float(i / 32) - 16}; }

struct Counter : Component, IContactListener {
    FIELDS()
    void WhenContact(const Contact&) override { Heard++; }
    static inline int64_t Heard = 0;
};

// All push towards the middle, so that the crowd is as dense as it gets.
struct Box2DAlone {
    b2World World{{0, 0}};
    std::vector<b2Body*> Bodies;

    Box2DAlone() {
        World.SetAllowSleeping(false);
        for (int i = 0; i < Count; i++) {
            b2BodyDef def;
            def.type = b2_dynamicBody;
            // Fixed rotation, no friction and no sleeping, as in PhysicsWorld, so that both sides
            // solve the same task.
            def.fixedRotation = true;
            def.linearDamping = 5;
            def.position = {PlaceOf(i).X, PlaceOf(i).Y};
            b2CircleShape circle;
            circle.m_radius = 0.5f;
            b2FixtureDef fixture;
            fixture.shape = &circle;
            fixture.density = 1;
            fixture.friction = 0;
            Bodies.push_back(World.CreateBody(&def));
            Bodies.back()->CreateFixture(&fixture);
        }
    }
    void Step() {
        for (b2Body* body : Bodies)
            body->SetLinearVelocity(body->GetLinearVelocity() - 0.02f * body->GetPosition());
        World.Step(0.02f, 8, 3);
    }
};

struct Crowd {
    // The order matters: members go in reverse, and the stage must be gone before the world.
    FrameLoop Loop;
    PhysicsWorld World;
    Stage Place;
    std::vector<Rigidbody*> Bodies;

    Crowd() {
        for (int i = 0; i < Count; i++) {
            SceneObject& object = Place.Scene().AddChild("body");
            object.SetPosition(PlaceOf(i));
            Bodies.push_back(&object.Add<Rigidbody>());
            Bodies.back()->Drag = 5;
            object.Add<CircleCollider>();
            object.Add<Counter>();
        }
    }
    void Step() {
        // The same pull as above: at x = 10 the speed loses 0.2.
        for (Rigidbody* body : Bodies) body->Speed -= body->Object().Position().XY() * 0.02f;
        Loop.Frame(0.02);
    }
};

void BodiesWithContactReports(benchmark::State& state) {
    Box2DAlone alone;
    Crowd crowd;
    for (int i = 0; i < 200; i++) {
        alone.Step();
        crowd.Step();
    }
    Counter::Heard = 0;
    CompareToFloor(state, [&] { crowd.Step(); }, [&] { alone.Step(); }, 1.3);
    // A touching pair counts twice, as both of its sides listen.
    state.counters["reports"] = double(Counter::Heard) / double(state.iterations());
}

}  // namespace

BENCHMARK(BodiesWithContactReports)->UseManualTime()->Unit(benchmark::kMicrosecond);
