#pragma once

#include "game/player/PlayerState.h"

// Tells the whole seconds that are left until a moment of the server's clock: at once, then each second of real
// time. It ends with 0, which is told once.
void Countdown(const PlayerState& clock, DateTime deadline, std::function<void(int64_t seconds)> tell,
               Scope& scope);

// 49:05:09, with all hours.
std::string ClockText(int64_t seconds);
