/*
 * Runs the lobby's home screen: the hero with picture and speech, the sub-menus and the buttons.
 * Opening starts a check at the end of each frame that renews the status, a subscription that
 * accompanies visits to other screens, and the drawing of the hero. Buttons with behaviour of
 * their own are handled in On, the others are looked up in the tables by Lead. State lives in the
 * Showing, and tasks started on its Life are bound to that opening.
 */
#include "game/ui/screens/lobby/UILobbyModel.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "game/core/Language.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/lobby/LobbyActions.h"
#include "game/ui/screens/lobby/LobbyEntry.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

using eLobbyEvent = UILobbyModel::eEventType;
using Content = eContentsType;

// Seconds until the hero says something.
constexpr double SpeechAfterOpening = 2, SpeechAfterChange = 1;

// Buttons that follow a link, as any other screen could.
constexpr std::pair<eLobbyEvent, Content> Links[] = {
    {eLobbyEvent::Story, Content::StageStory},
    {eLobbyEvent::Rudevavev, Content::Rudevavev},
    {eLobbyEvent::IntensiveMajor, Content::IntensiveMajor},
    {eLobbyEvent::PointShop, Content::PointShop},
    {eLobbyEvent::CharacterStory, Content::CharacterStory},
    {eLobbyEvent::RollingOffer, Content::RollingOffer},
    {eLobbyEvent::EventOnBoarding, Content::EventOnBoarding},
    {eLobbyEvent::Button_ChangeLobby, Content::ChangeLobbyCharacter},
    {eLobbyEvent::Button_Attendance28, Content::Attendance28},
    {eLobbyEvent::Button_Attendance7, Content::Attendance7},
    {eLobbyEvent::Button_Attendance5, Content::Attendance5},
    {eLobbyEvent::Button_BattlePass, Content::BattlePass},
    {eLobbyEvent::Button_StoryStagePass, Content::StoryStagePass},
    {eLobbyEvent::Button_Mail, Content::Mail},
    {eLobbyEvent::Button_CurrencyList, Content::CurrencyList},
    {eLobbyEvent::Button_FirstPurchase, Content::FirstPurchase},
    {eLobbyEvent::Button_GotoDiscord, Content::NoticeView},
    {eLobbyEvent::Button_Achievement, Content::Achievement},
    {eLobbyEvent::Button_CoordiHouse, Content::CoordiHouse},
};

// Buttons that are the only way to their screen.
struct Door {
    eLobbyEvent Event;
    ScreenId Screen;
    // Points to the flag in LobbyStatus that has to be set at the tap; null leaves the door open
    // at any time.
    bool LobbyStatus::* While = nullptr;
};
constexpr Door Doors[] = {
    {eLobbyEvent::Dormitory, "UIDormitory"},
    {eLobbyEvent::Comics, "UIComicsMain"},
    {eLobbyEvent::EventDavudu, "UIEventDavudu", &LobbyStatus::IsEnableEventDavudu},
    {eLobbyEvent::EventVavi, "UIEventVavi", &LobbyStatus::IsEnableEventVavi},
    {eLobbyEvent::EventZozovu, "UIEventZozovu", &LobbyStatus::IsEnableEventZozovu},
    {eLobbyEvent::EventSevenMission, "UIEventSevenMission", &LobbyStatus::IsEnableEventSevenMission},
    {eLobbyEvent::EventRoullet, "UIEventRoullet", &LobbyStatus::IsEnableEventRoullet},
    {eLobbyEvent::EventGachaBoard, "UIEventGachaBoard", &LobbyStatus::IsEnableEventGachaBoard},
    {eLobbyEvent::EventMarble, "UIEventMarble", &LobbyStatus::IsEnableEventMarble},
    {eLobbyEvent::EventSkin, "UIEventSkin", &LobbyStatus::IsEnableEventSkin},
};

// What a visit to another screen changes here: some fold sub-menus away as they open, and after some a tutorial
// may be due.
enum class eFolds { Nothing, Attendance, All };
struct Visited {
    ScreenId Screen;
    eFolds Folds;
    bool MayTeach = false;
};
constexpr Visited Visits[] = {
    {"UIStageMain", eFolds::All},
    {"UIComicsMain", eFolds::All},
    {"UIRudevavev", eFolds::All, true},
    {"UIAchievementMain", eFolds::All, true},
    {"UIAttendance28", eFolds::Attendance},
    {"UIAttendance5", eFolds::Attendance},
    {"UIAttendance7", eFolds::Nothing, true},
    {"UIPointShop", eFolds::Nothing, true},
    {"UIIntensiveMajor", eFolds::Nothing, true},
};
// A screen missing from the table folds nothing and teaches nothing: UIDormitory gives Nothing and
// false, UIAchievementMain gives All and true.
Visited VisitOf(ScreenId screen) {
    const auto visit = std::ranges::find(Visits, screen, &Visited::Screen);
    return visit == std::end(Visits) ? Visited{screen, eFolds::Nothing} : *visit;
}

}  // namespace

void UILobbyModel::WhenOpenView(Showing& it) {
    it.IsLockPointShop = _locks.IsLockContents(Content::PointShop);
    it.IsLockIntensiveMajor = _locks.IsLockContents(Content::IntensiveMajor);
    it.IsLockCoordiHouse = _locks.IsLockContents(Content::CoordiHouse);
    FollowStatus(it);
    // Subscribed before Enter is called below, so that a screen opened from there would be
    // accompanied as well.
    _navigation.WhenOpened.Subscribe(
        [this, &it](ScreenId screen, const ContentLink& link) { it.Life.Start(VisitAsync(it, screen, link)); },
        it.Life);
    // Has to precede the task, which sets it to true and may get there without waiting when the
    // group is unknown.
    it.IsCompleteLoading = false;
    it.Life.Start(ShowActorAsync(it, ChosenActorGroup(), SpeechAfterOpening));
    _entry.Enter();
}

// Renews the status when the player's data, the language or the whole second changes. Time is cut
// to seconds, so 12,999 ms and 12,001 ms are the same moment and 13,000 ms is a new one; otherwise
// nearly every frame would count as a change.
void UILobbyModel::FollowStatus(Showing& it) {
    const auto moment = [this] {
        return std::tuple(_player.Revision(), _player.GetCurrentServerUTCTimeMilliseconds() / OneSecond,
                          CurrentLanguage.Value());
    };
    it.Status = _indicators.Now();
    it.Status.Subscribe(
        [&it](const LobbyStatus& status) {
            // Without this the sub-menu would stay unfolded after its last event has ended.
            if (!status.HasEvents()) it.IsEnableEventsSubMenu = false;
        },
        it.Life);
    EachFrame(
        Phase::End,
        [this, &it, moment, shown = moment()]() mutable {
            // The exchange stores the new moment and returns the former one for the comparison, so
            // a change is noticed once.
            if (const auto now = moment(); std::exchange(shown, now) != now) it.Status = _indicators.Now();
        },
        it.Life);
}

// --- The hero ---

int32_t UILobbyModel::ChosenActorGroup() const {
    const int32_t saved = _settings.GetValue(eLocalSettingType::LobbyActorGroup, 0);
    const auto first = _player.Heroes->GetFirstCharacterInfo();
    // The whole chain of conditions decides between the two groups. A saved hero the player has is
    // kept; otherwise the first hero steps in, so a saved 0 becomes 12 if that is the first one's
    // group. With no hero to fall back on, the saved number is returned as it is, and callers must
    // cope with an unknown group.
    return _player.Heroes->GetCharacterInfoByGroup(saved) || !first || !first->Data ? saved : first->Data->Group;
}

// Does nothing while the lobby isn't open. The choice isn't saved here.
Task<> UILobbyModel::SetupLobbyActorAsync(int32_t actorGroup) {
    if (Showing* it = _ui.Find<UILobbyModel>())
        co_await Settle(ShowActorAsync(*it, actorGroup, SpeechAfterChange));
}

// Prefers the address of the skin and falls back to the hero's own when there is no skin or its
// address is empty. An unknown group gives an empty string.
std::string UILobbyModel::IllustAddressOf(int32_t actorGroup) const {
    const ActorData* hero = Service<ActorTable>().FirstOfGroup(actorGroup);
    if (!hero) return "";
    const ActorSkinData* skin = _player.Heroes->GetActorSkinData(*hero);
    return skin && !skin->IllustDataAddress.empty() ? skin->IllustDataAddress : hero->GetIllustDataAddress();
}

Task<IllustRef> UILobbyModel::LoadActorAsync(Scope& scope) const {
    return LoadIllustAsync(IllustAddressOf(ChosenActorGroup()), scope);
}

Task<> UILobbyModel::ShowActorAsync(Showing& it, int32_t actorGroup, double firstSpeech) {
    if (Service<ActorTable>().FirstOfGroup(actorGroup)) {
        // Comes before the drawing, because Begin sets the Talk's ActorGroup, from which
        // DrawActorAsync derives the address.
        _speech.Begin(it.Talk, actorGroup, firstSpeech);
        co_await DrawActorAsync(it);
    }
    // Set for an unknown group as well, so that nothing waits forever for a picture that won't
    // come.
    it.IsCompleteLoading = true;
}

// In what she wears now.
Task<> UILobbyModel::DrawActorAsync(Showing& it) {
    // Keeps the address twice: in the Showing as the latest wish and here as the one this call
    // loads. If A is requested, then B, and A arrives last, the two differ and A is dropped. A
    // failed load leaves the old background.
    const std::string address = it.IllustAddress = IllustAddressOf(it.Talk.ActorGroup);
    const IllustRef picture = co_await LoadIllustAsync(address, it.Life);
    if (picture && it.IllustAddress == address) it.BackgroundInfo = picture;  // the latest choice wins
}

// A page over the lobby may have changed her outfit.
void UILobbyModel::ShowAccount(Showing& it) {
    // Compares addresses, so an unchanged outfit loads nothing. A new one is just drawn; Begin
    // isn't called, and the speech goes on undisturbed.
    if (it.IllustAddress != IllustAddressOf(it.Talk.ActorGroup)) it.Life.Start(DrawActorAsync(it));
}

// --- Buttons ---

void UILobbyModel::On(Showing& it, eEventType event) {
    using enum eLobbyEvent;
    switch (event) {
    case ExitGame: return _app.Quit();
    // The lock of PointShop stands for the whole sub-menu.
    case Facilities:
        // What only a tutorial still keeps locked begins with that, by the buttons inside.
        if (_locks.IsLockContents(Content::PointShop, true))
            return _locks.ShowLockContentsMessage(Content::PointShop);
        return it.IsEnableFacilitiesSubMenu.Set(!it.IsEnableFacilitiesSubMenu);
    case Button_AttendanceMainSubMenu:
        return it.IsEnableAttendanceMainSubMenu.Set(!it.IsEnableAttendanceMainSubMenu);
    case Button_EventsSubMenu: return it.IsEnableEventsSubMenu.Set(!it.IsEnableEventsSubMenu);
    case Button_HideUI: return HideUI(it);
    case Button_ShowUI: return it.HidesUI.End();
    case Button_TouchActor: return _speech.Touch(it.Talk);
    case Button_SpeechBoxTeacher: return _speech.FollowHint(it.Talk);
    case Button_SpecialPackage: return _actions.ShowSpecialPackages();
    case Button_StudentIDPackage: return it.Life.Start(_actions.ClaimStudentRewardAsync(it));
    case EventFarmingBonus: return it.Life.Start(VisitFarmingBonusAsync(it));
    default: return Lead(event);
    }
}

// Looks the button up in both tables; one found in neither does nothing. The loops don't stop at a
// match, so a button listed twice would open two screens.
void UILobbyModel::Lead(eEventType event) {
    for (const auto& [button, content] : Links)
        if (button == event) _navigation.Goto(content);
    // Asks for the status anew instead of using the one shown, so an event that has ended since
    // can't be entered.
    for (const Door& door : Doors)
        if (door.Event == event && (!door.While || _indicators.Now().*door.While)) _navigation.Open(door.Screen);
}

// Ties hiding to a scope, so the button, the escape key and the closing of the lobby all bring the
// bars back the same way, by ending it.
void UILobbyModel::HideUI(Showing& it) {
    Scope& hidden = it.HidesUI.Renew(it.Life);
    hidden.Hold(_navigation.HideUI());
    hidden.WhenEnds([&it] { it.IsHideUI = false; });
    // Set last, as renewing the slot may end an earlier scope whose callback sets it to false.
    it.IsHideUI = true;
}

// From the opening of another screen over the lobby until the player is back.
Task<> UILobbyModel::VisitAsync(Showing& it, ScreenId screen, ContentLink link) {
    const Visited visit = VisitOf(screen);
    if (visit.Folds != eFolds::Nothing) it.IsEnableAttendanceMainSubMenu = false;
    if (visit.Folds == eFolds::All) it.IsEnableEventsSubMenu = false;
    if (visit.Folds == eFolds::All) it.IsEnableFacilitiesSubMenu = false;

    // What precedes this happens as the other screen opens, what follows happens on the return. If
    // the lobby's Life ends first, the return has no one to serve.
    co_await _ui.WaitForCloseAsync(screen, it.Life);
    if (visit.MayTeach) _entry.ComeBack();
    if (link.Content == Content::StageStory) _entry.ComeBackFromLessons();
}

// The event lets the player in even while farming is locked.
Task<> UILobbyModel::VisitFarmingBonusAsync(Showing& it) {
    if (!_indicators.Now().IsEnableEventFarmingBonus) co_return;
    // Gives up when the screen didn't open, as there would be no closing to wait for.
    if (!co_await _navigation.OpenAsync("UIStageMain", {Content::Farming})) co_return;
    co_await _ui.WaitForCloseAsync("UIStageMain", it.Life);
    // Called here because VisitAsync does so just for links to StageStory, and this one leads to
    // Farming.
    _entry.ComeBackFromLessons();
}

// Undoes one layer per press, sub-menus before the hidden bars. With events and facilities both
// unfolded, the first press folds events, the second facilities. False says that nothing was left
// to undo.
bool UILobbyModel::OnEscape(Showing& it) {
    if (it.IsEnableEventsSubMenu)
        it.IsEnableEventsSubMenu = false;
    else if (it.IsEnableAttendanceMainSubMenu)
        it.IsEnableAttendanceMainSubMenu = false;
    else if (it.IsEnableFacilitiesSubMenu)
        it.IsEnableFacilitiesSubMenu = false;
    else if (it.IsHideUI)
        it.HidesUI.End();
    else
        return false;
    return true;
}
