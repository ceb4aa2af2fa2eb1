/*
 * Registers the component kinds and models of the mission events and the wheel, and offers sample
 * screens of their notable states. A sample that needs progress writes it into the player's data
 * first and then opens the screen, so no server is involved. The samples share that data, so each
 * helper sets the whole state of its event and doesn't build on the sample shown before.
 */
#include "game/ui/screens/events/EventMissions.h"

#include "engine/base/Services.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/events/orientation/OnBoardingPopups.h"
#include "game/ui/screens/events/orientation/UIEventOnBoardingView.h"
#include "game/ui/screens/events/roulette/UIEventRoulletView.h"
#include "game/ui/screens/events/seven/UIEventSevenMissionView.h"
#include "game/ui/screens/events/skin/UIEventSkinView.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

// The season's.
constexpr int32_t SevenSeason = 4001, WheelSeason = 6001, SkinSeason = 9001;

// Steps run through the days in sixteens, fifteen missions and then the day's end: 0 is the first
// mission of day 1, 31 = 16 + 15 the end of day 2. The showing is returned so that a caller can
// act on it further.
auto OpenSampleOrientation(UIController& ui, int32_t step) {
    Service<PlayerDataManager>().SetupEventOnBoardingInfo({.Season = 1, .Params = {step, 0}});
    return ui.Open<UIEventOnBoardingModel>();
}

// The reward list is a part of the orientation's screen, so that is opened first, at 40 = 2 * 16 +
// 8, the ninth mission of day 3, and then sent the event that toggles the list.
void OpenSampleDayRewards(UIController& ui) {
    Service<UIEventOnBoardingModel>().On(*OpenSampleOrientation(ui, 40),
                                         UIEventOnBoardingModel::eEventType::Toggle_DayRewardList);
}

void OpenSampleSevenDays(UIController& ui) {
    // Slots 16 to 22 hold a mask for each of the seven days, and slot 23 the day that has been
    // reached, counted from 0.
    constexpr size_t firstDay = 16, activeDay = 23;
    std::vector<int32_t> slots(activeDay + 1);
    // Five bits are the day's missions and the sixth its final reward. Day 1 has taken everything,
    // day 2 still has the final reward waiting, and day 3 has taken its first and third missions.
    slots[firstDay] = 0b111111;
    slots[firstDay + 1] = 0b11111;
    slots[firstDay + 2] = 0b101;
    // Counted from 0, so the first three days are open.
    slots[activeDay] = 2;
    Service<PlayerDataManager>().Data.GameEvent7.Setup({.Season = SevenSeason, .Params = slots});
    ui.Open<UIEventSevenMissionModel>();
}

// The value is out of 100, at which the wheel is in its fever.
void OpenSampleWheel(UIController& ui, int32_t fever) {
    Service<PlayerDataManager>().Data.GameEventRoullet.Setup({.Season = WheelSeason, .Params = {fever}});
    ui.Open<UIEventRoulletModel>();
}

// Eleven slots: five counts at which the missions started, five marks for those taken, and the
// final prize, 0 while none is won. With 5 and 12502, slots 5 to 9 become 1 and slot 10 becomes
// 12502. More than 5 taken would run past the marks.
void OpenSampleSkin(UIController& ui, size_t taken, int32_t won = 0) {
    constexpr size_t missions = 5;
    std::vector<int32_t> slots(2 * missions + 1);
    std::fill_n(slots.begin() + missions, taken, 1);
    slots.back() = won;
    Service<PlayerDataManager>().Data.GameEventSkin.Setup({.Season = SkinSeason, .Params = slots});
    ui.Open<UIEventSkinModel>();
}

}  // namespace

void AddEventMissionComponents() {
    // Static, so the table outlives the call, whatever is kept of it.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIEventOnBoardingRewardItemSlotCell>("UIEventOnBoardingRewardItemSlotCell"),
        KindOf<UIEventOnBoardingSlotCell>("UIEventOnBoardingSlotCell"),
        KindOf<UIEventOnBoardingDayRewardListSlotCell>("UIEventOnBoardingDayRewardListSlotCell"),
        KindOf<UIEventOnBoardingView>("UIEventOnBoardingView"),
        KindOf<UIEventOnBoardingNextDayView>("UIEventOnBoardingNextDayView"),
        KindOf<UIEventSevenMissionDaySlotCell>("UIEventSevenMissionDaySlotCell"),
        KindOf<UIEventSevenMissionView>("UIEventSevenMissionView"),
        KindOf<UIEventRoulletSlotCell>("UIEventRoulletSlotCell"),
        KindOf<UIEventRoulletView>("UIEventRoulletView"),
        KindOf<UIEventSkinSlotCell>("UIEventSkinSlotCell"),
        KindOf<UIEventSkinView>("UIEventSkinView"),
    };
    AddComponentKinds(kinds);
}

void AddEventMissionModels(Services& services) {
    services.Add<UIEventOnBoardingFirstDayModel>();
    services.Add<UIEventOnBoardingNextDayModel>();
    services.Add<UIEventOnBoardingModel>();
    services.Add<UIEventSevenMissionModel>();
    services.Add<UIEventRoulletModel>();
    services.Add<UIEventSkinModel>();
}

// Nothing opens here: each entry opens its screen when it's called. The entries refer to the
// controller, so it must outlive them.
std::vector<ScreenSample> EventMissionSamples(UIController& ui) {
    return {
        {"Orientation", "Welcome", [&ui] { ui.Open<UIEventOnBoardingFirstDayModel>(); }},
        {"Orientation", "First", [&ui] { OpenSampleOrientation(ui, 0); }},
        {"Orientation", "Day's end", [&ui] { OpenSampleOrientation(ui, 31); }},
        {"Orientation", "Next day", [&ui] { ui.Open<UIEventOnBoardingNextDayModel>(2); }},
        {"Orientation", "Rewards", [&ui] { OpenSampleDayRewards(ui); }},
        {"Missions", "Seven days", [&ui] { OpenSampleSevenDays(ui); }},
        {"Missions", "Skin", [&ui] { OpenSampleSkin(ui, 0); }},
        {"Missions", "Skin ready", [&ui] { OpenSampleSkin(ui, 5); }},
        {"Missions", "Skin won", [&ui] { OpenSampleSkin(ui, 5, 12502); }},
        {"Missions", "Spare won", [&ui] { OpenSampleSkin(ui, 5, EventSkinInfo::SpareTaken); }},
        {"Wheel", "Usual", [&ui] { OpenSampleWheel(ui, 43); }},
        {"Wheel", "Fever", [&ui] { OpenSampleWheel(ui, 100); }},
    };
}
