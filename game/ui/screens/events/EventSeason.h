#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"

struct EventMainData;

// An opening of a timed event's screen.
struct EventShowing : CallUIEvent {
    const EventMainData* Season = nullptr;  // none: the event doesn't run

    // Once the season is over and the screen is at rest, the player is told, and it closes.
    void FollowSeason(const EventMainData& season);
};

// The season's name and the time that is left of it, for the head of the template `EventPage`.
void ShowSeason(const EventShowing& it, UIText& title, UICountdown& countdown);
