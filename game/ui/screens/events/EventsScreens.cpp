/*
 * Joins the mission events and the played events into the one family of timed events, so the game
 * registers them through a single entry.
 */
#include "game/ui/screens/events/EventsScreens.h"

#include "game/ui/screens/events/EventGames.h"
#include "game/ui/screens/events/EventMissions.h"

namespace {

void AddEventsComponents() {
    AddEventMissionComponents();
    AddEventGameComponents();
}

void AddEventsModels(Services& services) {
    AddEventMissionModels(services);
    AddEventGameModels(services);
}

std::vector<ScreenSample> EventsSamples(UIController& ui) {
    // The samples keep their order: missions first, then the games.
    std::vector<ScreenSample> samples = EventMissionSamples(ui);
    for (const ScreenSample& sample : EventGameSamples(ui)) samples.push_back(sample);
    return samples;
}

}  // namespace

ScreenFamily EventsScreens() {
    return {.AddComponents = AddEventsComponents, .AddModels = AddEventsModels, .Samples = EventsSamples};
}
