#pragma once

#include "engine/base/Reasons.h"
#include "game/services/Providers.h"

class ServiceCommon;

ENUM(eAdShowResult, int32_t, Success = 0, Fail)

// Shows the ads that players watch for a reward.
class AdMediationController {
public:
    AdMediationController(ServiceCommon& common, IAds& ads);

    // Fail as well when there is none, or when it was closed before its end.
    Task<eAdShowResult> ShowRewardedAsync();

private:
    ServiceCommon& _common;
    IAds& _ads;
    Reasons _showing;
    Scope _life;
};
