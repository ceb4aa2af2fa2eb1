/*
 * Keeps the requests for a game speed and sets the frame loop's TimeScale to the slowest of them.
 * Each update eases those still on their way; a plain request, a dropped guard and Clear apply the
 * result at once.
 */
#include "game/core/TimeController.h"

#include <algorithm>

#include "engine/base/math/Math.h"

TimeController::TimeController() {
    EachFrame(Phase::Update, [this] { Ease(); }, _life);
}

TimeController::~TimeController() { FrameLoop::Current().TimeScale = 1; }

Guard TimeController::AddScale(float to) {
    Guard guard = AddScale(to, to, 0);
    Apply();
    return guard;
}

Guard TimeController::AddScale(float from, float to, float seconds) {
    const int number = ++_lastNumber;
    _requests.push_back({number, from, to, FrameLoop::Current().Now(Clock::Real), seconds});
    return Guard([this, number] {
        // Found by number, since the vector moves its entries when it grows or shrinks.
        if (std::erase_if(_requests, [number](const Request& it) { return it.Number == number; })) Apply();
    });
}

void TimeController::Clear() {
    _requests.clear();
    Apply();
}

bool TimeController::HoldsPlay() const {
    // Looking at To as well counts an ease from 1 to 0 before it has slowed anything.
    return std::ranges::any_of(_requests, [](const Request& it) { return std::min(it.Now, it.To) < 1; });
}

void TimeController::Ease() {
    // Game time would stand still at scale 0, and an ease measured by it could not go on.
    const double now = FrameLoop::Current().Now(Clock::Real);
    bool changed = false;
    for (Request& it : _requests) {
        if (it.HasArrived) continue;
        const double share = it.Seconds > 0 ? std::min((now - it.Since) / it.Seconds, 1.0) : 1;
        // From 1 to 0.2 in 2 seconds gives 0.8 after half a second.
        it.Now = share < 1 ? Lerp(it.From, it.To, float(share)) : it.To;
        it.HasArrived = share >= 1;
        changed = true;
    }
    if (changed) Apply();
}

void TimeController::Apply() {
    const auto slowest = std::ranges::min_element(_requests, {}, &Request::Now);
    FrameLoop::Current().TimeScale = slowest == _requests.end() ? 1 : slowest->Now;
}
