/*
 * Drives the helpers of a stage: walls around the view, areas that report heroes, an arrow that
 * shows the way and a sprite fitted to the camera. The walls are placed anew at each physics step,
 * the sprite is scaled once. The arrow runs two separate callbacks, one that follows the unit and
 * one that moves the chevrons, and switching it off ends both.
 */
#include "game/battle/view/stage/StageObjects.h"

#include "engine/base/Log.h"
#include "engine/base/math/Directions.h"
#include "engine/base/math/Numbers.h"
#include "engine/world/Camera.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/units/BattleHeroInfo.h"

namespace {

// So many seconds after its first run has begun; each takes one.
void ShowChevron(SpriteRenderer& chevron, double seconds) {
    constexpr float way = 2, fade = 0.2f;
    // Before its first run a chevron has share 0 and so alpha 0. At 0.1 seconds it has gone 2 *
    // 0.1 * 1.9 = 0.38 and its alpha is 0.5.
    const auto share = float(seconds > 0 ? std::fmod(seconds, 1) : 0);
    chevron.Object().SetLocalPosition({way * share * (2 - share), 0});
    chevron.Tint.A = std::min({share / fade, (1 - share) / fade, 1.f});
}

}  // namespace

void ScreenSideFitter::WhenStarted() {
    const Ref<Camera> camera = Camera::Find(eCameraLayers::World);
    const auto fit = [this, camera] {
        if (!camera) return;
        const View view = camera->Seen();
        SetFitter(Rect::Around(view.Center, view.HalfSize * 2));
    };
    EachFrame(Phase::PhysicsStep, fit, Life());
}

void ScreenSideFitter::SetFitter(const Rect& seen) {
    constexpr float thick = 5;
    // Half the view plus half the wall puts the inner face right on the edge: for a width of 20
    // the middle of the wall is 12.5 away and it reaches from 10 to 15. The extra length closes
    // the corners.
    const Vec2 across{(seen.Width + thick) / 2, 0}, up{0, (seen.Height + thick) / 2};
    const auto place = [&seen](SceneObject& wall, Vec2 offset, Vec2 size) {
        wall.SetLocalScale({size.X, size.Y, 1});
        wall.SetPosition(seen.Center() + offset);
    };
    place(*Left, -across, {thick, seen.Height + 2 * thick});
    place(*Right, across, {thick, seen.Height + 2 * thick});
    place(*Top, up, {seen.Width + 2 * thick, thick});
    place(*Bottom, -up, {seen.Width + 2 * thick, thick});
}

void StageTrigger::WhenContact(const Contact& contact) {
    // Only the begin of a contact counts, so a hero who stays inside is not reported again.
    BattleUnitInfo* unit = contact.Phase == eContact::Begin ? BattleUnitView::UnitOf(contact.Other) : nullptr;
    if (unit && unit->AsHero()) MainView->WhenEvent.Execute(EventOf(*unit->AsHero()));
}

void StageLookAt::Setup(const BattleUnitInfo& unit, SceneObject& target) {
    const auto follow = [this, &unit, target = Ref(target)] {
        Object().SetPosition(unit.Position());
        if (target) Object().SetLocalEuler({0, 0, AngleOf(target->Position().XY() - unit.Position())});
    };
    // Takes its place before it is switched on, so that it does not appear where it stood last.
    follow();
    // Renewing the slot ends the earlier callback, so a second Setup replaces the unit and the
    // target.
    EachFrame(Phase::LateUpdate, follow, _following.Renew(Life()));
    Object().SetActive(true);
}

void StageLookAt::Play() {
    const auto show = [this, start = FrameLoop::Current().Now(Clock::Real)] {
        const double seconds = FrameLoop::Current().Now(Clock::Real) - start;
        ShowChevron(*SR1, seconds);
        ShowChevron(*SR2, seconds - 0.5);
    };
    show();
    EachFrame(Phase::Update, show, _playing.Renew(Life()));
}

void StageLookAt::WhenDisabled() {
    _following.End();
    _playing.End();
}

void FitSpriteToScreen::WhenStarted() {
    const auto* renderer = Get<SpriteRenderer>();
    if (!renderer) return LogError(Object().Path() + " has no sprite to fit to the screen");
    const Camera* camera = Camera::Find(eCameraLayers::World);
    if (!camera) return;
    const float scale = Ratio(2 * camera->Seen().HalfSize.Y, renderer->Bounds().Height, 1);
    Object().SetLocalScale({scale, scale, 1});
}
