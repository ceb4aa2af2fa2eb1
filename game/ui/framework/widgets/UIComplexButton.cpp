/*
 * Shows a lock as a cover that fades away under a particle effect, and passes a button's lock and
 * red dot on to their parts. Playing begins with a locked Setup(), so it can follow any earlier
 * state.
 */
#include "game/ui/framework/widgets/UIComplexButton.h"

#include "engine/animation/ObjectTweens.h"
#include "game/core/SoundController.h"

void UIUnlockFxPlayer::Setup(bool isLock) {
    // A fade still running would go on making the new cover pale and hide it at its end.
    _fades = Tween();
    CanvasGroupBg->Alpha = 1;
    CanvasGroupBg->Object().SetActive(isLock);
    Particle->SetActive(false);
    Object().SetActive(true);
}

Task<> UIUnlockFxPlayer::Play(Scope& scope) {
    // Before Setup(), so an ended scope leaves the looks as they are.
    if (scope.Ended()) throw Cancelled();
    Setup(true);
    const Ref<SceneObject> particle = Particle;  // this may be gone when the wait is over
    particle->SetActive(true);
    _fades = TweenTo(AlphaOf(*CanvasGroupBg), 0, ParticleDuration / 2)
                 .WhenFinished([this] { CanvasGroupBg->Object().SetActive(false); })
                 .Play(Clock::Real, Life());
    SFX::Play(SFX::CardEnchant);
    co_await Delay(ParticleDuration, Clock::Real, scope);
    if (particle) particle->SetActive(false);
}

void UIComplexButton::SetRedDot(bool isRedDot) {
    if (!RedDot) throw std::logic_error("레드닷 오브젝트가 없습니다.");  // there is no red dot
    RedDot->SetActive(isRedDot);
}

void UIComplexButton::SetLock(bool isLock) {
    if (!UnlockFxPlayer) throw std::logic_error("UnlockFxPlayer 오브젝트가 없습니다.");  // there is none
    UnlockFxPlayer->Setup(isLock);
}
