/*
 * Builds the worlds behind three pages: bodies that crowd together, a camera with a runner to
 * follow, and meshes that change their shape. Each page first awaits a copy of its world, then
 * prepares the things in it and starts its tweens, frame handlers and controls within the scope.
 * Figures are dressed before Scatter copies them, so that the copies have their figure too, and
 * sorted after it. Only ShowCamerasAsync waits for the page to be turned, as its guards live in
 * its own frame.
 */
#include "game/app/gallery/WorldPages.h"

#include "engine/animation/Animator.h"
#include "engine/animation/CameraRig.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "engine/base/math/Directions.h"
#include "engine/graphics/Shapes.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Stage.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "game/core/TimeController.h"

namespace {

Task<SceneObject*> OpenWorldAsync(const SceneObject& page, Scope& scope) {
    return CopyAsync(page.Name() + "World", Stage::Current().Scene(), scope);
}

// Gives a thing of the world its figure.
Task<> DressAsync(SceneObject& thing, std::string figure, Scope& scope) {
    SceneObject& copy = *co_await CopyAsync("UIHero_" + figure, *thing.Find("Feet"), scope);
    copy.SetLocalScale({1, 1, 1});  // it comes in the units of a canvas
}

// Copies of a hidden pattern, on a spiral around the middle.
void Scatter(SceneObject& pattern, int count, float radius) {
    constexpr float goldenAngle = 137.5f;
    for (int i = 1; i <= count; i++) {
        SceneObject& copy = pattern.Copy(pattern.Parent());
        // The fixed turn keeps neighbours apart, and the root spreads them evenly over the area.
        // Of 40 copies within a radius of 3, copy 10 stands at 1.5 and copy 40 at 3.
        copy.SetPosition(DirectionOf(goldenAngle * float(i)) * radius * std::sqrt(float(i) / float(count)));
        copy.SetActive(true);
    }
}

// Who stands lower on the screen is nearer.
void SortByHeight(SceneObject& world, Scope& scope) {
    // The figures are gathered once, so those added after this call are not sorted.
    const auto sort = [figures = world.GetAllBelow<SortingGroup>()] {
        // A height of 2 gives -20 and a height of -1 gives 10, so the lower one is drawn in front.
        // Heights that differ by less than a tenth may share an order.
        for (SortingGroup* figure : figures) figure->SortingOrder = -int(figure->Object().Position().Y * 10);
    };
    // Sorts late in the frame, after the moves made in its Update phase.
    EachFrame(Phase::LateUpdate, sort, scope);
}

// Tints who is inside the trigger beside it.
class Zone final : public Component, public IContactListener {
    void WhenContact(const Contact& contact) override {
        if (contact.Phase == eContact::Stay) return;
        // Whoever leaves gets the default colour, not one remembered from before.
        const Color tint = contact.Phase == eContact::Begin ? Color{0.5f, 1, 0.55f} : Color{};
        for (SpriteRenderer* part : contact.Other.Object().GetAllBelow<SpriteRenderer>()) part->Tint = tint;
    }
};

}  // namespace

Task<> ShowBodiesAsync(SceneObject& page, Scope& scope) {
    SceneObject& world = *co_await OpenWorldAsync(page, scope);
    co_await DressAsync(*world.Find("Brute"), "Hailbrute", scope);
    co_await DressAsync(*world.Find("Slimp"), "Slimp", scope);
    Scatter(*world.Find("Slimp"), 40, 3);
    SortByHeight(world, scope);
    auto& zone = PartOf<CircleCollider>(world, "Zone");
    zone.Object().Add<Zone>();
    // Takes the radius of the collider, so the area seen is the area that triggers. The inner
    // radius of 0 fills the ring to a disc.
    zone.Get<MeshRenderer>()->Quads = Ring(48, zone.Radius, 0);

    // All want to stand in the middle.
    const auto bodies = world.GetAllBelow<Rigidbody>();
    const auto push = [bodies](float speed) {
        // The direction points away from the middle, so a negative speed pulls inward. The factor
        // of the mass keeps heavy bodies from lagging behind light ones.
        for (Rigidbody* body : bodies)
            body->Push(body->Object().Position().XY().Normalized() * speed * body->Mass);
    };
    // Scaled by the length of a step, so the pull adds 4 per second whatever that length is. The
    // blast below is a single push outward.
    EachFrame(Phase::PhysicsStep, [push] { push(-4 * float(FrameLoop::Current().PhysicsStep)); }, scope);
    WhenPressed(page, "ButtonBlast", [push] { push(9); }, scope);
    WhenSwitched(
        page, "ButtonHold", [&brute = PartOf<Rigidbody>(world, "Brute")](bool on) { brute.Held = on; }, scope);
}

Task<> ShowCamerasAsync(SceneObject& page, Scope& scope) {
    SceneObject& world = *co_await OpenWorldAsync(page, scope);
    SceneObject &hero = *world.Find("Hero"), &warden = *world.Find("Warden");
    co_await DressAsync(hero, "Beleth", scope);
    co_await DressAsync(warden, "Rimewarden", scope);
    co_await DressAsync(*world.Find("Slimp"), "Slimp", scope);
    Scatter(*world.Find("Slimp"), 14, 12);
    SortByHeight(world, scope);

    hero.GetBelow<Animator>()->Set("IsRun");
    const auto run = [&hero](float angle) {
        // An ellipse around the point (0, 1), reaching 3 to the sides and 2 up and down.
        hero.SetPosition(DirectionOf(angle) * Vec2{3, 2} + Vec2{0, 1});
        // Mirrored on the upper half of the way, where the run leads back in the other direction.
        hero.SetLocalScale({DirectionOf(angle).Y < 0 ? 1.f : -1.f, 1, 1});
    };
    // From -140 to 220 is a full turn of 360 degrees, so each loop begins where the last one
    // ended, and the linear ease keeps the pace even there.
    TweenValue(-140.f, 220, 8, run).Ease(eEase::Linear).Loop(0).Play(Clock::Game, scope);

    auto& rig = PartOf<CameraRig>(world, "Camera");
    auto& camera = *rig.Get<Camera>();
    // The scope keeps the rig on real time for as long as the page lasts. The camera moves below
    // use the real clock too, so they go on while the game is paused.
    scope.Hold(rig.UseRealTime());
    rig.Follows = hero;
    // The size is copied before any close-up changes it, so following again restores the first
    // one.
    const auto follow = [&rig, &hero, &scope, size = camera.Size] {
        rig.Follows = hero;
        rig.ChangeSize(size, 0.6f, Clock::Real, scope);
    };
    const auto closeUp = [&rig, &warden, &scope] {
        rig.MoveTo(warden.Position().XY() + Vec2{0, 1.5f}, 0.6f, Clock::Real, scope);
        rig.ChangeSize(4, 0.6f, Clock::Real, scope);
    };
    WhenPressed(page, "ButtonFollow", follow, scope);
    WhenPressed(page, "ButtonCloseUp", closeUp, scope);
    WhenPressed(page, "ButtonShake", [&rig] { rig.Shake(0.4f, 7, 5); }, scope);
    WhenSwitched(
        page, "ButtonVignette", [&volume = *world.Find("Vignette")](bool on) { volume.SetActive(on); }, scope);

    // Assigning an empty guard ends what the old one held. Both also end with the coroutine, so
    // neither blur nor pause outlasts the page.
    Guard blur, pause;
    WhenSwitched(page, "ButtonBlur", [&](bool on) { blur = on ? camera.Blur() : Guard(); }, scope);
    WhenSwitched(
        page, "ButtonPause", [&](bool on) { pause = on ? Service<TimeController>().AddScale(0) : Guard(); },
        scope);
    co_await UntilTurned(scope);
}

Task<> ShowMeshesAsync(SceneObject& page, Scope& scope) {
    SceneObject& world = *co_await OpenWorldAsync(page, scope);
    auto &ring = PartOf<MeshRenderer>(world, "Ring"), &arc = PartOf<MeshRenderer>(world, "Arc");
    ring.Quads = Ring(64, 0.9f, 0.65f);
    PartOf<MeshRenderer>(world, "Disc").Quads = Ring(64, 0.9f, 0);
    // The arc gets a new mesh for each value, with its end swinging between 30 and 330 degrees.
    TweenValue(30.f, 330, 2, [&arc](float end) { arc.Quads = Ring(48, 0.9f, 0.3f, 0, end); })
        .Loop(0, eLoop::BackAndForth)
        .Play(Clock::Game, scope);

    WhenSwitched(
        page, "ButtonColor", [&](bool on) { ring.Tint = arc.Tint = *FindColor(on ? "Mint" : "Ember"); }, scope);

    // Only the X of the position is tweened, so the other two coordinates stay untouched.
    TweenTo(Part(PositionOf(*world.Find("Dasher")), &Vec3::X), 2.6f, 0.8f)
        .Ease(eEase::InOutSine)
        .Loop(0, eLoop::BackAndForth)
        .Play(Clock::Game, scope);
}
