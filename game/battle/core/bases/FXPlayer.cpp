/*
 * Switches an effect's object on under the chosen clock and begins it; its end is then told
 * through a callback or awaited by a task.
 */
#include "game/battle/core/bases/FXPlayer.h"

#include "engine/animation/Animator.h"
#include "engine/world/ParticlePlayer.h"

void FXPlayer::Play(Clock clock, Done gone) {
    // Stored before Begin, so that an effect which ends at once still tells it.
    _gone = std::move(gone);
    Show(clock);
    Begin(clock);
}

Task<> FXPlayer::PlayAsync(Clock clock, Scope& scope) {
    Show(clock);
    if (Begin(clock)) co_await UntilGoneAsync(scope);
}

void FXPlayer::Show(Clock clock) {
    if (clock == Clock::Real) {
        for (Animator* animator : Object().GetAllBelow<Animator>()) animator->RealTime = true;
        for (ParticlePlayer* particles : Object().GetAllBelow<ParticlePlayer>()) particles->RealTime = true;
    }
    Object().SetActive(true);
}

void FXPlayer::DestroyAfter(float seconds, Clock clock) {
    After(seconds, clock, [this] { Object().Destroy(); }, Life());
}

Task<> FXPlayer::UntilGoneAsync(Scope& scope) {
    const Ref<SceneObject> object = Object();
    // On a cancelled wait this destroys the object; after a normal end the Ref is already empty.
    const Guard cancelled([object] {
        if (object) object->Destroy();
    });
    co_await Until([&object] { return !object; }, scope);
}
