#include "game/ui/screens/events/EventsScreens.h"

#include "game/ui/screens/events/EventMissions.h"

ScreenFamily EventsScreens() {
    return {.AddComponents = AddEventMissionComponents,
            .AddModels = AddEventMissionModels,
            .Samples = EventMissionSamples};
}
