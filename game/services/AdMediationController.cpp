/*
 * Shows one rewarded ad at a time and reports whether the reward was earned. ShowRewardedAsync
 * waits for a loaded ad, then IsRewardedAsync listens for the ad's own result and for a timeout
 * after resuming; both report through one shared signal.
 */
#include "game/services/AdMediationController.h"

#include "engine/platform/App.h"
#include "game/services/ServiceCommon.h"

namespace {

constexpr double LongestLoad = 5;      // seconds that a player waits for an ad
constexpr double LongestSilence = 10;  // after the game is in front again

// One that breaks off has earned nothing.
Task<> ReportAsync(Task<bool> showing, std::shared_ptr<Signal<bool>> end) {
    // Runs on every way out, so an ad that throws still ends the wait with false.
    const Guard without([end] { end->Set(false); });
    end->Set(co_await std::move(showing));
}

}  // namespace

AdMediationController::AdMediationController(ServiceCommon& common, IAds& ads, App& app)
    : _common(common),
      _ads(ads),
      _app(app) {
    ads.WhenPaid.Subscribe([this](const AdRevenue& revenue) { _common.SendAdEvent(revenue); }, _life);
    ads.Load();
}

Task<eAdShowResult> AdMediationController::ShowRewardedAsync() {
    if (_showing.Any()) co_return eAdShowResult::Fail;
    const Guard showing = _showing.Hold("ShowRewarded");

    _ads.Load();
    if (!co_await Until([this] { return _ads.IsReady(); }, LongestLoad, _life)) co_return eAdShowResult::Fail;
    const Guard away = _common.IsIgnoreApplicationPauseWork.Hold("ShowRewarded");
    const bool isRewarded = co_await IsRewardedAsync();
    _ads.Load();
    co_return isRewarded ? eAdShowResult::Success : eAdShowResult::Fail;
}

Task<bool> AdMediationController::IsRewardedAsync() {
    // Shared, since the detached report can outlive this coroutine.
    const auto end = std::make_shared<Signal<bool>>();
    ScopeSlot patience;
    Scope showing(_life);
    // Each return to the game renews the ten seconds, so a second trip away starts them afresh.
    _app.WhenResumed.Subscribe(
        [&](double) { After(LongestSilence, Clock::Real, [end] { end->Set(false); }, patience.Renew()); },
        showing);
    ReportAsync(_ads.ShowAsync(), end).Detach();
    co_return co_await end->Wait(showing);
}
