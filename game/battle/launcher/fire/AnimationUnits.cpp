/*
 * Plays the clips of a firing and turns their events into calls of `hit`, so that a launcher's
 * coroutine can strike in time with a figure. What is held meanwhile, such as a weapon in use or
 * an aimed bow, sits in a Guard local to the coroutine, so it is let go when the coroutine ends,
 * also when that is cut short. Where the hero, bow or dragon is missing, the task ends at once and
 * `hit` is not called.
 */
#include "game/battle/launcher/fire/AnimationUnits.h"

#include "engine/animation/Tween.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/view/weapons/WeaponControls.h"
#include "game/battle/view/weapons/ZozovuDragonWeaponView.h"

namespace {

// The listener copies the name before the name is moved into the order; the other way round it
// would compare with a moved-from string. An empty `hit` is allowed.
Animator::Order WithHit(std::string clip, std::function<void()> hit) {
    const auto hear = [clip, hit = std::move(hit)](const std::string& event) {
        if (hit && event == clip) hit();
    };
    return {.Clip = std::move(clip), .Hear = hear};
}

Task<> TellOfEventAsync(BattleUnitInfo& unit, std::string clip, std::string event,
                        std::shared_ptr<Signal<bool>> came, Scope& scope) {
    const auto hear = [&](const std::string& told) {
        if (told == event) came->Set(true);
    };
    if (!clip.empty()) co_await unit.PlayAnimationAsync({.Clip = clip, .Hear = hear}, scope);
    // Wakes the waiter when the clip ended without the event, and at once for an empty clip name.
    // Without this the wait would go on.
    came->Set(false);
}

}  // namespace

Guard UseWeapon(WeaponView* weapon) { return weapon ? weapon->Use() : Guard(); }

Task<> SkillLauncherAnmPlayUnit::PlayAsync(SkillContext it, std::string clip, std::function<void()> hit,
                                           Scope& firing) {
    co_await it.Owner->PlayAnimationAsync(WithHit(std::move(clip), std::move(hit)), firing);
}

Task<> SkillLauncherAnmPlayUnit::UntilHitAsync(SkillContext it, Scope& firing) const {
    co_await PlayUntilEventAsync(*it.Owner, AnimationName, AnimationName, firing);
}

// The clip runs as a task of its own in the scope, so this one can return at the event while the
// clip goes on. The signal is shared because that task still sets it after this coroutine is gone.
Task<bool> PlayUntilEventAsync(BattleUnitInfo& unit, std::string clip, std::string event, Scope& scope) {
    const auto came = std::make_shared<Signal<bool>>();
    scope.Start(TellOfEventAsync(unit, std::move(clip), std::move(event), came, scope));
    co_return co_await came->Wait(scope);
}

Task<> SkillLauncherWeaponAnmUnit::PlayAsync(SkillContext it, std::string clip, std::function<void()> hit,
                                             Scope& firing) {
    const Guard inUse = UseWeapon(it.Owner->GetWeapon());
    co_await PlayIgnoreWeaponStatusAsync(it, std::move(clip), std::move(hit), firing);
}

Task<> SkillLauncherWeaponAnmUnit::PlayIgnoreWeaponStatusAsync(SkillContext it, std::string clip,
                                                               std::function<void()> hit, Scope& firing) {
    if (BattleHeroInfo* hero = it.Owner->AsHero())
        co_await hero->PlayWeaponAnimationAsync(WithHit(std::move(clip), std::move(hit)), firing);
}

void SkillLauncherWeaponAnmUnit::PlayAnimationIgnoreWeaponStatus(const SkillContext& it) const {
    Animator* figure = it.Owner->View ? it.Owner->View->GetAnimator() : nullptr;
    if (figure) figure->Play(AnimationName, "Weapon Layer");
}

Task<> SkillLauncherWeaponAnmDavuduUnit::PlayAsync(SkillContext it, float angle, std::function<void()> ready,
                                                   std::function<void()> hit, Scope& firing) const {
    auto* bow = it.Owner->GetExtraControlView<DavuduWeaponController>();
    // Without the bow `ready` is not called either, so a caller can't count on it.
    if (!bow) co_return;
    bow->PlayWeaponAnimation(angle);
    // Turns the bow back on every way out of the coroutine. The Ref is tested then, as the bow may
    // have gone during the clip.
    const Guard aimed([bow = Ref(bow)] {
        if (bow) bow->SetRotate();
    });
    if (ready) ready();
    co_await SkillLauncherWeaponAnmUnit::PlayAsync(it, std::move(hit), firing);
}

Task<> SkillLauncherZozovuDragonAnmUnit::PlayAsync(SkillContext it, std::function<void()> hit,
                                                   Scope& firing) const {
    auto* dragon = dynamic_cast<ZozovuDragonWeaponView*>(it.Owner->GetWeapon(ZozovuDragonAddress));
    if (!dragon || !dragon->MainAnimator) co_return;
    // Locals end in reverse order: the hold on following is released before the dragon stops being
    // in use.
    const Guard inUse = UseWeapon(dragon), still = dragon->StopFollow(std::string(it.Launcher->Kind().Name));
    // `hit` is called untested, so it has to be set here.
    const auto hear = [&hit](const std::string&) { hit(); };
    co_await dragon->MainAnimator->PlayAsync({.Clip = AnimationName, .Hear = hear}, firing);
}

Task<> SetWeaponAngle2ZeroAsync(SkillContext it, float from, float seconds, Scope& firing) {
    const Ref weapon = it.Owner->GetWeapon();
    if (!weapon) co_return;
    const Vec3 ahead(it.Owner->IsLeftDirection ? -1.f : 1.f, 0);
    // Taken once, at the start: with an unturned parent this is 0 degrees facing right and 180
    // facing left.
    const float rest = AngleOf((weapon->Object().Parent()->Rotation() * ahead).XY());
    const auto turn = [weapon](float angle) {
        if (weapon) weapon->SetRotation(angle);
    };
    // The remainder lies between -180 and 180, so the weapon never takes the long way: from 350 to
    // a rest of 0 it is 10, and the turn runs from 350 to 360.
    const float shorterWay = std::remainder(rest - from, 360.f);
    co_await TweenValue(from, from + shorterWay, seconds, turn).Ease(eEase::Linear).Play(Clock::Game, firing);
}
