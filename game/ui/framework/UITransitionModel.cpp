/*
 * Counts who wants the screen covered and lets a single loop fade towards 1 while there are
 * holders and towards 0 once there are none.
 */
#include "game/ui/framework/UITransitionModel.h"

#include "engine/animation/Tween.h"
#include "game/ui/framework/UIController.h"

Task<Guard> UITransitionModel::CoverAsync(Scope& scope, float seconds) {
    Turn(+1, seconds);
    // Made before the wait, so that the hold is given back even if the caller is cancelled
    // halfway.
    Guard cover([this, seconds] { Turn(-1, seconds); });
    co_await Until([this] { return Alpha == 1; }, scope);
    co_return cover;
}

Task<> UITransitionModel::LiftedAsync(Scope& scope) {
    co_await Until([this] { return !IsCovered() && _holders == 0; }, scope);
}

void UITransitionModel::Turn(int holders, float seconds) {
    _holders += holders;
    _seconds = seconds;
    if (!_fades) _life.Start(FadeAsync());
}

Task<> UITransitionModel::FadeAsync() {
    const Guard rest = _ui.BlockEscape(UIController::eBlock::Everybody);
    _fades = true;
    const auto goal = [this] { return _holders > 0 ? 1.f : 0.f; };
    // The goal is read anew after each fade, so a Turn that comes while _fades is set needs no
    // second loop.
    while (Alpha != goal()) {
        co_await TweenValue<float>(Alpha, goal(), _seconds, [this](float alpha) {
            Alpha = alpha;
        }).Play(Clock::Real, _life);
        // Nobody sees the back key's work while all is covered.
        if (Alpha == 1) co_await Until([this] { return _holders == 0; }, _life);
    }
    _fades = false;
}
