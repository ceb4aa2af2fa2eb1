/*
 * Runs the whole engine offscreen with a scene in which nothing happens but waiting, and checks
 * that a second of its frames allocates no memory. SetTheStageAsync builds cameras, widgets,
 * bodies and timers; frames are run until it is done, then the allocation counter is compared
 * before and after 60 more.
 */
#include <cstdlib>
#include <thread>

#include <gtest/gtest.h>

#include "engine/base/TestAllocations.h"
#include "engine/base/TestFolder.h"
#include "engine/scene/Template.h"
#include "engine/world/Camera.h"
#include "game/app/Engine.h"

namespace {

struct Listener : Component, IContactListener {
    void WhenContact(const Contact&) override {}
};

// Goes through the kinds of waiting in turn without end, so the measured second contains both
// falling asleep and waking up.
Task<> WaitForEverAsync(Scope& scope) {
    while (true) {
        co_await NextFrame(scope);
        co_await Delay(0.05, Clock::Game, scope);
        co_await NextPhysicsStep(scope);
        co_await Frames(2, scope);
        co_await EndOfFrame(scope);
    }
}

Task<> SetTheStageAsync(Engine& engine, Scope& scope) {
    co_await engine.PrepareAsync(scope);
    SceneObject& scene = engine.Stage.Scene();
    scene.AddChild("Camera").Add<Camera>();
    scene.AddChild("UICamera").Add<Camera>().Layers = eCameraLayers::UI;
    SceneObject& sheet = scene.AddChild("Sheet");
    sheet.Add<Canvas>();
    for (const char* name : {"PanelPopup", "ButtonPrimary", "Slider"})
        (co_await engine.Assets.LoadAsync<const Template>(name, scope))->Root().Copy(&sheet);
    // Two solid bodies and a trigger, none given a place of its own, each with a listener that
    // does nothing when told of a contact.
    for (const bool trigger : {false, false, true}) {
        SceneObject& body = scene.AddChild("Body");
        body.Add<Rigidbody>().Held = true;
        body.Add<CircleCollider>().IsTrigger = trigger;
        body.Add<Listener>();
    }
    scope.Start(WaitForEverAsync(scope));
    Every(0, Clock::Game, [](int) {}, scope);
    Every(0.1, Clock::Real, [](int) {}, scope);
}

}  // namespace

TEST(Engine, AFrameThatOnlyWaitsAllocatesNothing) {
    Engine engine({.Show = Window::Show::Offscreen, .Device = TestFolder(), .Size = {180, 320}});
    Scope life;
    auto ready = Settle(SetTheStageAsync(engine, life));
    // Loading needs frames to go on, and the yield gives other threads a turn.
    while (!ready.Done()) {
        engine.Frames.Frame(0.01);
        std::this_thread::yield();
    }
    ASSERT_TRUE(ready.await_resume());

    const auto allocatedInASecond = [&] {
        const int before = allocations;
        for (int i = 0; i < 60; i++) engine.Frames.Frame(1 / 60.0);
        return allocations - before;
    };
    // Shows that the counter works at all; otherwise the 0 below would prove nothing.
    EXPECT_GT(allocations, 0);
    allocatedInASecond();  // lists find their size
    EXPECT_EQ(allocatedInASecond(), 0);
}
