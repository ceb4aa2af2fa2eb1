#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/world/ParticlePlayer.h"
#include "game/battle/core/bases/FXPlayer.h"

// An effect that is one clip, and lasts as long. Without the clip it goes at once.
class FxAnmPlayer : public FXPlayer {
public:
    Ref<Animator> MainAnimator;  // left out: the first below it
    std::string AnimationName = "Play";
    FIELDS(MainAnimator, AnimationName)

protected:
    void WhenCreated() override;
    bool Begin(Clock clock) override;
};

// One whose user acts on the events of its clip.
class FxAnmEventPlayerAsync final : public FxAnmPlayer {
public:
    std::string Layer = "Base Layer";
    FIELDS_OF(FxAnmPlayer, Layer)

    using Hear = std::function<void(const std::string& event)>;
    using FXPlayer::PlayAsync;
    // Until the copy is gone. With a clip that loops that is up to its user.
    Task<> PlayAsync(Clock clock, Hear hear, Scope& scope) {
        return PlayAsync(AnimationName, clock, std::move(hear), scope);
    }
    Task<> PlayAsync(std::string clip, Clock clock, Hear hear, Scope& scope);

    // Of one that sits on a canvas; on real time. Also ends when the next move or its own end cuts it short.
    Task<> TweenMoveAsync(Vec2 from, Vec2 to, float duration, Scope& scope);

private:
    Task<> RunAsync(Animator::Order order);

    TweenSlot _tweenMove;
};

// An effect of particles: it emits for their duration, and goes when the last has faded.
class FxParticlePlayer : public FXPlayer {
public:
    Ref<ParticlePlayer> Particle;  // left out: the first below it
    FIELDS(Particle)

protected:
    void WhenCreated() override;
    bool Begin(Clock clock) override;

private:
    void FadeOut();
};

// One that emits for as long as its user keeps it.
class FxParticleUpkeepPlayer final : public FxParticlePlayer {
protected:
    bool Begin(Clock clock) override;
};

// Clears the particles of another object when its own is switched.
class ParticleClear final : public Component {
public:
    Ref<ParticlePlayer> ParticleAfterEffect;
    bool IsEnable = false, IsDisable = true;
    FIELDS(ParticleAfterEffect, IsEnable, IsDisable)

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;
};
