#pragma once

#include "engine/base/Reasons.h"
#include "game/services/Providers.h"

class App;
class ServiceCommon;

ENUM(eAdShowResult, int32_t, Success = 0, Fail)

// Shows the ads that players watch for a reward.
class AdMediationController {
public:
    AdMediationController(ServiceCommon& common, IAds& ads, App& app);

    // Fail as well when there is none, when it was closed before its end, or when nobody says how it went.
    Task<eAdShowResult> ShowRewardedAsync();

private:
    Task<bool> IsRewardedAsync();

    ServiceCommon& _common;
    IAds& _ads;
    App& _app;
    Reasons _showing;
    Scope _life;
};
