#pragma once

#include "game/core/LocalSettingsController.h"
#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/lobby/LobbyIndicators.h"
#include "game/ui/screens/lobby/LobbySpeech.h"

class App;
class LobbyActions;
class LobbyEntry;
struct ContentLink;

// The home page: the player's hero in front of the academy, and around the hero the ways to everything else.
// LobbyIndicators says what is shown, LobbySpeech what is said, LobbyEntry what happens on arrival, and
// LobbyActions does what takes more than opening a screen.
class UILobbyModel final : public GameScreen<UILobbyModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UILobby", .From = eOrderFrom::Fixed, .Back = eBackKey::PassIdle, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Story, Rudevavev, ExitGame, Facilities, IntensiveMajor, PointShop,
                  Dormitory, Comics, Button_ChangeLobby, Button_Attendance28, Button_Attendance7,
                  Button_BattlePass, Button_Mail, Button_CurrencyList, Button_TouchActor, Button_FirstPurchase,
                  EventDavudu, EventVavi, EventZozovu, EventSevenMission, EventFarmingBonus, EventOnBoarding,
                  Button_GotoDiscord, Button_SpecialPackage, Button_StudentIDPackage, Button_Achievement,
                  RollingOffer, CharacterStory, EventRoullet, Button_StoryStagePass, EventGachaBoard, EventMarble,
                  EventSkin, Button_Attendance5, Button_AttendanceMainSubMenu, Button_CoordiHouse, Button_HideUI,
                  Button_ShowUI, Button_SpeechBoxTeacher, Button_EventsSubMenu)

    struct Showing : CallUIEvent {
        std::string IllustAddress;
        ReactiveProperty<IllustRef> BackgroundInfo;  // is loaded from there
        ReactiveProperty<LobbyStatus> Status;
        LobbySpeech::Talk Talk{Life};
        // As they were at the opening: the tutorial that unlocks one takes its cover away, with an effect.
        bool IsLockPointShop = false, IsLockIntensiveMajor = false, IsLockCoordiHouse = false;
        ReactiveProperty<bool> IsEnableFacilitiesSubMenu{false}, IsEnableAttendanceMainSubMenu{false};
        ReactiveProperty<bool> IsEnableEventsSubMenu{false}, IsHideUI{false};
        ScopeSlot HidesUI;
    };

    UILobbyModel(ScreenServices& services, LobbyNavigation& navigation, LobbyIndicators& indicators,
                 LobbySpeech& speech, LobbyEntry& entry, LobbyActions& actions, ContentLocks& locks,
                 LocalSettingsController& settings, App& app)
        : GameScreen(services),
          _navigation(navigation),
          _indicators(indicators),
          _speech(speech),
          _entry(entry),
          _actions(actions),
          _locks(locks),
          _settings(settings),
          _app(app) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

    // The one that the player chose, else the first.
    int32_t ChosenActorGroup() const;
    // Shows another hero. Ends when that one stands there, or when it is clear that the old one stays.
    Task<> SetupLobbyActorAsync(int32_t actorGroup);
    // The pictures of the hero with whom it will open.
    Task<IllustRef> LoadActorAsync(Scope& scope) const;

private:
    std::string IllustAddressOf(int32_t actorGroup) const;
    Task<> ShowActorAsync(Showing& it, int32_t actorGroup, double firstSpeech);
    Task<> DrawActorAsync(Showing& it);
    void FollowStatus(Showing& it);
    void Lead(eEventType event);
    void HideUI(Showing& it);
    Task<> VisitAsync(Showing& it, ScreenId screen, ContentLink link);
    Task<> VisitFarmingBonusAsync(Showing& it);

    LobbyNavigation& _navigation;
    LobbyIndicators& _indicators;
    LobbySpeech& _speech;
    LobbyEntry& _entry;
    LobbyActions& _actions;
    ContentLocks& _locks;
    LocalSettingsController& _settings;
    App& _app;
};
