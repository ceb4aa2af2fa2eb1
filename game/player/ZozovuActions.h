#pragma once

#include "game/player/GameEvents.h"

// What the screen and the server both know of Zozovu's event.
namespace ZozovuActions {

constexpr int32_t SlotCount = 3, FightStep = 3;
constexpr int32_t FirstLevelReward = 9;  // among the row's rewards

// Which of the row's costs a slot stands for at present: three for each chapter of work, then the four commands of
// the fight. None when all is done.
inline std::optional<int32_t> OfSlot(const EventZozovuInfo& info, int32_t slot) {
    const int32_t step = info.GetCurrentStep();
    if (step > FightStep || slot < 0 || slot >= SlotCount) return {};
    const int32_t action =
        SlotCount * (step - 1) + (step == FightStep ? info.GetStep3Commands()[size_t(slot)] : slot);
    return size_t(action) < info.EventData.MaterialCounts.size() ? std::optional(action) : std::nullopt;
}

}  // namespace ZozovuActions
