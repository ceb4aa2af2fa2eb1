/*
 * Covers the screen by fading Alpha to 1 and lifts it when no guard is held. CoverAsync counts
 * holders and starts one loop, which sets the state that waiting calls watch. Later holders join
 * the running loop.
 */
#include "game/ui/framework/stack/UITransitionModel.h"

#include "engine/animation/Tween.h"
#include "game/ui/framework/stack/UIController.h"

Task<Guard> UITransitionModel::CoverAsync(Scope& scope, float secondsToLift) {
    _holders++;
    // Made before the wait, so a caller who gives up midway still lowers the count. The guard
    // dropped last decides how long the lift takes.
    Guard cover([this, secondsToLift] {
        _holders--;
        _secondsToLift = secondsToLift;
    });
    if (!IsCovered()) _life.Start(CloseAndLiftAsync());
    co_await Until([this] { return _state == eState::Closed; }, scope);
    co_return cover;
}

Task<> UITransitionModel::LiftedAsync(Scope& scope) {
    co_await Until([this] { return !IsCovered(); }, scope);
}

// Once more for whoever came while it was lifting.
Task<> UITransitionModel::CloseAndLiftAsync() {
    const Guard rest = _ui.BlockEscape(UIController::eBlock::Everybody);
    while (_holders > 0) {
        co_await FadeAsync(1, Seconds);
        _state = eState::Closed;
        while (_holders > 0) co_await NextFrame(_life);
        co_await FadeAsync(0, _secondsToLift);
    }
    _state = eState::Lifted;
    Tip = "";
}

Task<> UITransitionModel::FadeAsync(float to, float seconds) {
    _state = eState::Fading;
    co_await TweenValue<float>(Alpha, to, seconds, [this](float alpha) {
        Alpha = alpha;
    }).Play(Clock::Real, _life);
}
