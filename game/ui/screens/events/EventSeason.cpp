/*
 * Ties a timed event's screen to the end of its season: a countdown starts a farewell that waits
 * for a quiet moment, tells the player, refreshes the account and closes the screen.
 */
#include "game/ui/screens/events/EventSeason.h"

#include "engine/base/Services.h"
#include "game/data/EventTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

namespace {

DateTime EndOf(const EventMainData& season) { return GetDateFromyyyyMMdd(season.EndTime); }

Task<> LeaveEndedEventAsync(EventShowing& it) {
    // Keeps the showing alive over the waits below, as the reference alone would not.
    const auto kept = it.shared_from_this();
    const auto isAtRest = [&it] {
        return !it.BlockReasons.Any() && Service<UIController>().AllEvents().back().get() == &it;
    };
    co_await Delay(1, Clock::Real, it.Life);
    co_await Until(isAtRest, it.Life);  // what the last turn has won is seen first
    // Taken only after the wait, since this block reason would itself keep the screen from being
    // at rest.
    const Guard busy = it.Busy("Ended");
    co_await Service<UIMessageBoxModel>().AskAsync(
        {.Title = TextTable::Get(it.Season->Name), .Text = TextTable::Get("UI_Event_Ended")}, it.Life);
    co_await FetchAccountAsync(Service<MainServerHandler>());  // so that the lobby no longer offers it
    it.Close();
}

}  // namespace

void EventShowing::FollowSeason(const EventMainData& season) {
    Season = &season;
    // A season without a real end date keeps its name but is never closed by the clock.
    if (!EndOf(season).IsReal()) return;
    const auto leave = [this](int64_t seconds) {
        if (seconds == 0) Life.Start(LeaveEndedEventAsync(*this));
    };
    Countdown(Service<PlayerDataManager>(), EndOf(season), leave, Life, eDeadline::GameClock);
}

void ShowSeason(const EventShowing& it, UIText& title, UICountdown& countdown) {
    // Without a season the title stays untouched.
    if (!it.Season) return countdown.Object().SetActive(false);
    title.Set(TextTable::Get(it.Season->Name));
    countdown.Setup(EndOf(*it.Season), eDeadline::GameClock);
}
