/*
 * Looks at the newcomers' event at the end of each frame and raises an alarm once the active
 * mission can be taken. The row last told of is kept across restarts, so coming back to the lobby
 * doesn't repeat the news.
 */
#include "game/player/EventOnBoardingObserver.h"

#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"

namespace {

constexpr int QuietFrames = 24;  // while the lobby appears

}  // namespace

void EventOnBoardingObserver::StartEventOnBoardingObserver(Scope& scope) {
    const auto start = FrameLoop::Current().Number();
    const auto look = [this, start] {
        // The first look comes 25 frames after the start. A blocked frame leaves the mark
        // untouched, so the news waits until the last blocker is gone.
        if (!_blockers.Any() && FrameLoop::Current().Number() > start + QuietFrames) Look();
    };
    EachFrame(Phase::End, look, _watch.Renew(scope));
}

void EventOnBoardingObserver::Look() {
    const auto event = _player.GetEventOnBoardingInfo();
    // The reward of a day is no news.
    const bool isDone = event && !event->IsGetableFinal(event->GetActiveDay()) &&
                        event->IsGetable(event->GetActiveDay(), event->GetActiveMissionIndex());
    const AchievementData* done = isDone ? event->GetActiveMission() : nullptr;
    // A look that finds nothing done clears the mark, which makes the next finished mission news
    // again.
    if (std::exchange(_announced, done) != done && done)
        _player.WhenAlarm.Execute({TextTable::Get("UI_Orientation_Complete_Guide")});
}
