/*
 * Registers the components and models of the event games, and offers a list of sample screens in
 * chosen states. Most samples write a made-up record into the player's data and then open the
 * screen that shows it, so the record must be in place before the call to Open. Some go on to
 * press a button or open a popup once the screen has been filled. The samples find seasons, goals
 * and teachers in the game's tables, and these have to be loaded first.
 */
#include "game/ui/screens/events/EventGames.h"

#include <numeric>

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/screens/events/board/UIEventGachaBoardView.h"
#include "game/ui/screens/events/characters/UIEventDavuduView.h"
#include "game/ui/screens/events/characters/UIEventVaviView.h"
#include "game/ui/screens/events/characters/UIEventZozovuView.h"
#include "game/ui/screens/events/marble/UIEventMarbleView.h"

void AddEventGameComponents() {
    // Static, so the array stays valid after this function has returned.
    static constexpr ComponentKind kinds[] = {
        KindOf<UICharacterEventFrame>("UICharacterEventFrame"),
        KindOf<UIEventZozovuMainSlotCell>("UIEventZozovuMainSlotCell"),
        KindOf<UIEventZozovuView>("UIEventZozovuView"),
        KindOf<UIEventZozovuResultView>("UIEventZozovuResultView"),
        KindOf<UIEventDavuduMainSlotCell>("UIEventDavuduMainSlotCell"),
        KindOf<UIEventDavuduTeacherMissionSlotCell>("UIEventDavuduTeacherMissionSlotCell"),
        KindOf<UIEventDavuduView>("UIEventDavuduView"),
        KindOf<UIEventDavuduResultView>("UIEventDavuduResultView"),
        KindOf<UIEventVaviMainSlotCell>("UIEventVaviMainSlotCell"),
        KindOf<UIEventVaviView>("UIEventVaviView"),
        KindOf<UIEventGachaBoardSlotCell>("UIEventGachaBoardSlotCell"),
        KindOf<UIEventGachaBoardBottomSlotCell>("UIEventGachaBoardBottomSlotCell"),
        KindOf<UIEventGachaBoardView>("UIEventGachaBoardView"),
        KindOf<UIDie>("UIDie"),
        KindOf<UIEventMarbleSlotCell>("UIEventMarbleSlotCell"),
        KindOf<UIEventMarbleView>("UIEventMarbleView"),
    };
    AddComponentKinds(kinds);
}

// The samples below rely on this: OpenSampleThesis, for one, fetches its model as a service to
// send it an event.
void AddEventGameModels(Services& services) {
    services.Add<UIEventZozovuModel>();
    services.Add<UIEventZozovuHelpModel>();
    services.Add<UIEventZozovuResultModel>();
    services.Add<UIEventDavuduModel>();
    services.Add<UIEventDavuduHelpModel>();
    services.Add<UIEventDavuduResultModel>();
    services.Add<UIEventVaviModel>();
    services.Add<UIEventVaviHelpModel>();
    services.Add<UIEventVaviResultModel>();
    services.Add<UIEventGachaBoardModel>();
    services.Add<UIEventMarbleModel>();
}

namespace {

// The first row of the type gives the season. The table must have one, as the result is
// dereferenced directly.
int32_t SampleSeasonOf(eEventType type) {
    return std::ranges::find(Service<EventMainTable>(), type, &EventMainData::EventType)->Index;
}

// With the first mission of the day taken, and the second one done.
EventServerInfo SampleHeroRecord(eEventType type, int32_t own) {
    // The values go by position, so inserting one shifts all that follow. The fifteenth is the
    // game's own: points for Zozovu, and the bits of what has been taken for Vavi.
    return {SampleSeasonOf(type), {1, 1, 30, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, own, 60, 0b11'01'00}};
}

void OpenSampleThesis(UIController& ui, size_t goalsReached, UIEventZozovuModel::eEventType then) {
    const auto& goals = Service<EventZozovuTable>().begin()->RewardGoals;
    // Six points past the last goal reached. With none reached that is 6; with two reached and a
    // second goal of 20 it is 26. goalsReached may not exceed the number of goals.
    const int32_t points = (goalsReached ? goals[goalsReached - 1] : 0) + 6;
    Service<PlayerDataManager>().Data.GameEventZozovu.Setup(SampleHeroRecord(eEventType::Zozovu, points));
    // The event waits until the screen has been filled, because it acts on the showing. It is
    // captured by value, as this function may have returned by then.
    OnceFilled(ui.Open<UIEventZozovuModel>(),
               [then](UIEventZozovuModel::Showing& it) { Service<UIEventZozovuModel>().On(it, then); });
}

// Returns what Open gives, so that OpenSampleBasket can wait for the same screen and go on from
// there.
auto OpenSampleBaskets(UIController& ui) {
    Service<PlayerDataManager>().Data.GameEventDavudu.Setup({SampleSeasonOf(eEventType::Davudu), {42, 7}});
    return ui.Open<UIEventDavuduModel>();
}

void OpenSampleBasket(UIController& ui) {
    // Taps the second entry, so the list needs at least two.
    OnceFilled(OpenSampleBaskets(ui), [](UIEventDavuduModel::Showing& it) { it.MainInfos.Tap(it.MainInfos[1]); });
}

void OpenSampleTrays(UIController& ui, int32_t taken) {
    const EventServerInfo record = SampleHeroRecord(eEventType::Vavi, taken);
    Service<PlayerDataManager>().Data.GameEventVavi.Setup(record);
    // Notes this season's talk as the last one before the screen opens. This goes into the local
    // settings and not just into the sample's record.
    Service<LocalSettingsController>().Save(eLocalSettingType::LastEventVaviTalk, record.Season);
    ui.Open<UIEventVaviModel>();
}

void OpenSampleBlackboard(UIController& ui, int32_t round) {
    std::vector<int32_t> slots(EventGachaBoardData::MAX_ITEM_COUNT);
    // Each slot holds its own index, so four slots would hold 0, 1, 2 and 3.
    std::iota(slots.begin(), slots.end(), 0);
    Service<PlayerDataManager>().Data.GameEventGachaBoard = {
        SampleSeasonOf(eEventType::GachaBoard), round, {1, 7, 10, 11, 12, 13, 14}, slots};
    ui.Open<UIEventGachaBoardModel>();
}

auto OpenSampleWalk(UIController& ui) {
    // Unlike the records above, this one is assigned directly, without a Setup call.
    Service<PlayerDataManager>().Data.GameEventMarble = {SampleSeasonOf(eEventType::Marble), 25,
                                                         int32_t(eEventMarbleBonusType::AllReward)};
    return ui.Open<UIEventMarbleModel>();
}

void OpenSampleWalkBonus(UIController& ui) {
    OnceFilled(OpenSampleWalk(ui), [](UIEventMarbleModel::Showing& it) {
        // MainInfo is read only after the screen has been filled. The explanation is wrapped in an
        // optional, so the popup's property holds a value and isn't empty.
        it.BonusPopupInfo = std::optional(it.MainInfo.Value().BonusExplain);
    });
}

}  // namespace

std::vector<ScreenSample> EventGameSamples(UIController& ui) {
    using enum UIEventZozovuModel::eEventType;
    // Nothing is opened until an entry's function is called. The functions keep a reference to ui,
    // which therefore has to outlive the list. The second argument picks the state: for the trays,
    // 0b0110'0001 sets three bits and 0xFFFF sets sixteen.
    return {
        {"Thesis", "Cover", [&ui] { OpenSampleThesis(ui, 0, None); }},
        {"Thesis", "Work", [&ui] { OpenSampleThesis(ui, 1, ButtonStep4); }},
        {"Thesis", "Fight", [&ui] { OpenSampleThesis(ui, 11, ButtonStep6); }},
        {"Thesis", "Done", [&ui] { OpenSampleThesis(ui, 12, None); }},
        {"Thesis", "Tasks", [&ui] { OpenSampleThesis(ui, 2, ButtonMission); }},
        {"Thesis", "Help", [&ui] { ui.Open<UIEventZozovuHelpModel>(); }},
        {"Thesis", "Result", [&ui] { ui.Open<UIEventZozovuResultModel>(2); }},
        {"Apples", "List", [&ui] { OpenSampleBaskets(ui); }},
        {"Apples", "Basket", [&ui] { OpenSampleBasket(ui); }},
        {"Apples", "Help", [&ui] { ui.Open<UIEventDavuduHelpModel>(); }},
        {"Apples", "Result", [&ui] { ui.Open<UIEventDavuduResultModel>(&*Service<TeacherTable>().begin()); }},
        {"Cookies", "Trays", [&ui] { OpenSampleTrays(ui, 0b0110'0001); }},
        {"Cookies", "Done", [&ui] { OpenSampleTrays(ui, 0xFFFF); }},
        {"Cookies", "Help", [&ui] { ui.Open<UIEventVaviHelpModel>(); }},
        {"Cookies", "Result", [&ui] { ui.Open<UIEventVaviResultModel>(); }},
        {"Blackboard", "Round", [&ui] { OpenSampleBlackboard(ui, 0); }},
        {"Blackboard", "Done", [&ui] { OpenSampleBlackboard(ui, 99); }},
        {"Walk", "Board", [&ui] { OpenSampleWalk(ui); }},
        {"Walk", "Bonus", [&ui] { OpenSampleWalkBonus(ui); }},
    };
}
