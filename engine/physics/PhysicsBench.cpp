#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/Stage.h"

namespace {

constexpr int Count = 1000;
Vec2 PlaceOf(int i) { return {float(i % 32) - 16, float(i / 32) - 16}; }

struct Counter : Component, IContactListener {
    FIELDS()
    void WhenContact(const Contact&) override { Heard++; }
    static inline int64_t Heard = 0;
};

}  // namespace

// All push towards the middle, so that the crowd is as dense as it gets.
static void Box2DAlone(benchmark::State& state) {
    b2World world({0, 0});
    world.SetAllowSleeping(false);
    std::vector<b2Body*> bodies;
    for (int i = 0; i < Count; i++) {
        b2BodyDef def;
        def.type = b2_dynamicBody;
        def.fixedRotation = true;
        def.linearDamping = 5;
        def.position = {PlaceOf(i).X, PlaceOf(i).Y};
        b2CircleShape circle;
        circle.m_radius = 0.5f;
        b2FixtureDef fixture;
        fixture.shape = &circle;
        fixture.density = 1;
        fixture.friction = 0;
        bodies.push_back(world.CreateBody(&def));
        bodies.back()->CreateFixture(&fixture);
    }
    const auto step = [&] {
        for (b2Body* body : bodies) {
            const b2Vec2 place = body->GetPosition();
            body->SetLinearVelocity(body->GetLinearVelocity() - 0.02f * place);
        }
        world.Step(0.02f, 8, 3);
    };
    for (int i = 0; i < 200; i++) step();
    for (auto _ : state) step();
}
BENCHMARK(Box2DAlone)->Unit(benchmark::kMicrosecond);

static void BodiesWithContactReports(benchmark::State& state) {
    FrameLoop loop;
    PhysicsWorld world;
    Stage stage;
    std::vector<Rigidbody*> bodies;
    for (int i = 0; i < Count; i++) {
        SceneObject& object = stage.Scene().AddChild("body");
        object.SetPosition(PlaceOf(i));
        bodies.push_back(&object.Add<Rigidbody>());
        bodies.back()->Drag = 5;
        object.Add<CircleCollider>();
        object.Add<Counter>();
    }
    EachFrame(
        Phase::PhysicsStep,
        [&] {
            for (Rigidbody* body : bodies) body->Speed -= body->Object().Position().XY() * 0.02f;
        },
        stage.Scene().Life());
    for (int i = 0; i < 200; i++) loop.Frame(0.02);
    Counter::Heard = 0;
    for (auto _ : state) loop.Frame(0.02);
    state.counters["reports a step"] = double(Counter::Heard) / double(state.iterations());
}
BENCHMARK(BodiesWithContactReports)->Unit(benchmark::kMicrosecond);
