#pragma once

#include "engine/animation/Ease.h"
#include "engine/base/Reasons.h"
#include "game/battle/core/bases/WeaponView.h"

// A companion that nobody holds: it trails behind a point of its hero.
class ZozovuDragonWeaponView final : public WeaponView {
public:
    float FollowDuration = 0.3f;
    eEase FollowEase = eEase::Linear;
    FIELDS_OF(WeaponView, FollowDuration, FollowEase)

    bool Setup(BattleUnitInfo& owner) override;
    // It stays where it is for as long as anybody holds one of these.
    Guard StopFollow(std::string reason) { return _stopFollowReasons.Hold(std::move(reason)); }

private:
    void Follow();

    Ref<SceneObject> _followObject;
    Reasons _stopFollowReasons;
};
