#pragma once

#include "engine/animation/TweenNodes.h"
#include "engine/base/Services.h"
#include "game/core/SoundController.h"

// The step of a tween graph that plays a sound when all steps before it are over.
struct TweenPlaySfx final : TweenNode {
    std::string Address;
    int LimitPlayCount = 0;  // silent while it sounds so many times already; 0: no limit
    FIELDS_OF(TweenNode, Address, LimitPlayCount)

    void AddTo(Sequence& sequence) override {
        sequence.Call([this] {
            auto& sound = Service<SoundController>();
            if (LimitPlayCount <= 0 || sound.GetPlayingSfxCount(Address) < LimitPlayCount) sound.PlaySfx(Address);
        });
    }
};
