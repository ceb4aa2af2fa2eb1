/*
 * Bundles what the talk screens bring to the game: their component kinds, their models and a few
 * sample openings. TalkScreens only hands out the three functions; nothing is registered or opened
 * until its caller runs them.
 */
#include "game/ui/screens/talk/TalkScreens.h"

#include "engine/base/Services.h"
#include "game/core/SoundController.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/talk/UITalk2View.h"
#include "game/ui/screens/talk/UITalkView.h"

namespace {

void AddTalkComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UITalk2View>("UITalk2View"),     KindOf<UITalk2ActorSlotCell>("UITalk2ActorSlotCell"),
        KindOf<UITalk2Bubble>("UITalk2Bubble"), KindOf<UITalk2SubImageSlotCell>("UITalk2SubImageSlotCell"),
        KindOf<UITalkView>("UITalkView"),
    };
    AddComponentKinds(kinds);
}

void AddTalkModels(Services& services) {
    services.Add<UITalk2Model>();
    services.Add<UITalkModel>();
    services.Add<UITalkHalfModel>();
}

// The lambdas keep a reference to the controller, so it must outlive the returned samples.
std::vector<ScreenSample> TalkSamples(UIController& ui) {
    // The lesson serves both the full talk and the half one.
    static constexpr int32_t firstDay = 5001, firstLesson = 101;
    return {
        {"Story", "Scene", [&ui] { ui.Open<UITalk2Model>(firstDay); }, true},
        {"Story", "Talk", [&ui] { ui.Open<UITalkModel>(firstLesson); }, true},
        {"Story", "HalfTalk", [&ui] { ui.Open<UITalkHalfModel>(firstLesson); }},
    };
}

}  // namespace

ScreenFamily TalkScreens() {
    return {.AddComponents = AddTalkComponents, .AddModels = AddTalkModels, .Samples = TalkSamples};
}
