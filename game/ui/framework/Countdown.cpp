/*
 * Counts down to a moment of the server's clock, and writes seconds as a clock's text. The count
 * runs within the caller's scope, and the PlayerState is held by reference, so it must live as
 * long.
 */
#include "game/ui/framework/Countdown.h"

#include "engine/base/Text.h"

namespace {

Task<> CountAsync(const PlayerState& clock, DateTime deadline, std::function<void(int64_t)> tell, Scope& scope) {
    while (true) {
        // Asked anew each time: the app may have slept.
        const int64_t left = deadline.Milliseconds - clock.GetCurrentServerUTCTimeMilliseconds();
        // With 2500 ms left it tells 2, about a second later 1, then 0 at some 500 ms, and ends. A
        // deadline already past tells 0 at once.
        tell(std::max<int64_t>(left / 1000, 0));
        if (left < 1000) co_return;
        co_await Delay(1, Clock::Real, scope);
    }
}

}  // namespace

void Countdown(const PlayerState& clock, DateTime deadline, std::function<void(int64_t)> tell, Scope& scope) {
    scope.Start(CountAsync(clock, deadline, std::move(tell), scope));
}

std::string ClockText(int64_t seconds) {
    // 176709 seconds give 49:05:09; the hours aren't wrapped at 24.
    return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
