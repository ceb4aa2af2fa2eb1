/*
 * Plays effects made of a clip or of particles and ends their objects. Begin starts the show,
 * arranges its end and returns true; it returns false where no end is left to wait for, as with a
 * loop, an upkeep effect or an object just destroyed. Particles end in two stages, first the
 * emission and then the fading.
 */
#include "game/battle/view/fx/FxPlayers.h"

#include <algorithm>

#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Numbers.h"
#include "engine/ui/UIRect.h"

void FxAnmPlayer::WhenCreated() {
    if (!MainAnimator) MainAnimator = Object().GetBelow<Animator>();
}

bool FxAnmPlayer::Begin(Clock clock) {
    if (!MainAnimator || !MainAnimator->Play(AnimationName)) {
        Object().Destroy();
        return false;
    }
    if (MainAnimator->Loops(AnimationName)) return false;
    // Speed shortens the wait: a clip of 1.2 seconds at speed 2 goes after 0.6.
    DestroyAfter(Ratio(MainAnimator->Length(AnimationName), MainAnimator->Speed), clock);
    return true;
}

Task<> FxAnmEventPlayerAsync::PlayAsync(std::string clip, Clock clock, Hear hear, Scope& scope) {
    Show(clock);
    Life().Start(RunAsync({.Clip = std::move(clip), .Layer = Layer, .Hear = std::move(hear), .UntilLeft = true}));
    if (!Object().Destroyed()) co_await UntilGoneAsync(scope);
}

// It waits for the animator, not for a time, so that an event at the very end is still heard.
Task<> FxAnmEventPlayerAsync::RunAsync(Animator::Order order) {
    if (MainAnimator) co_await MainAnimator->PlayAsync(std::move(order), Life());
    Object().Destroy();
}

Task<> FxAnmEventPlayerAsync::TweenMoveAsync(Vec2 from, Vec2 to, float duration, Scope& scope) {
    UIRect* rect = Get<UIRect>();
    if (!rect) co_return;
    // Two tweens must not write the same place, so the older one stops first. The wait below is on
    // the local copy, because the next move overwrites the slot.
    _tweenMove->Stop();
    const Tween move = TweenTo(FieldOf(*rect, &UIRect::At), to, duration).From(from).Play(Clock::Real, scope);
    _tweenMove = move;
    co_await move;
}

void FxParticlePlayer::WhenCreated() {
    if (!Particle) Particle = Object().GetBelow<ParticlePlayer>();
}

bool FxParticlePlayer::Begin(Clock clock) {
    if (!Particle) {
        Object().Destroy();
        return false;
    }
    Particle->Play();
    After(Particle->Emitter.Duration, clock, [this] { FadeOut(); }, Life());
    return true;
}

void FxParticlePlayer::FadeOut() {
    const auto all = Object().GetAllBelow<ParticlePlayer>();
    // The list already holds all the players below, so each is stopped alone.
    for (ParticlePlayer* particles : all) particles->StopEmitting(ParticlePlayer::Reach::Alone);
    // What was emitted lives on after the stop, so the object stays until every player in the list
    // is over.
    const auto endWithLast = [this, all] {
        if (std::ranges::all_of(all, &ParticlePlayer::Over)) Object().Destroy();
    };
    EachFrame(Phase::Update, endWithLast, Life());
}

bool FxParticleUpkeepPlayer::Begin(Clock) {
    if (Particle) Particle->Play();
    return false;
}

void ParticleClear::WhenEnabled() {
    if (IsEnable && ParticleAfterEffect) ParticleAfterEffect->Clear();
}

void ParticleClear::WhenDisabled() {
    if (IsDisable && ParticleAfterEffect) ParticleAfterEffect->Clear();
}
