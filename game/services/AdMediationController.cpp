#include "game/services/AdMediationController.h"

#include "game/services/ServiceCommon.h"

namespace {

constexpr double LongestLoad = 5;  // seconds that a player waits for an ad

}  // namespace

AdMediationController::AdMediationController(ServiceCommon& common, IAds& ads) : _common(common), _ads(ads) {
    ads.WhenPaid.Subscribe([this](const AdRevenue& revenue) { _common.SendAdEvent(revenue); }, _life);
    ads.Load();
}

Task<eAdShowResult> AdMediationController::ShowRewardedAsync() {
    if (_showing.Any()) co_return eAdShowResult::Fail;
    const Guard showing = _showing.Hold("ShowRewarded");

    _ads.Load();
    if (!co_await Until([this] { return _ads.IsReady(); }, LongestLoad, _life)) co_return eAdShowResult::Fail;
    _common.IsIgnoreApplicationPauseWork = true;
    const bool isRewarded = co_await _ads.ShowAsync();
    _ads.Load();
    co_return isRewarded ? eAdShowResult::Success : eAdShowResult::Fail;
}
