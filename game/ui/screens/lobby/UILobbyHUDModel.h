/*
 * Separates the HUD's model, which holds references to services, from the Showing, which holds the
 * observable state of one opening. Buttons arrive in On as event types, while taps on currencies
 * go to a handler of their own. The model owns none of the services, so they have to outlive it.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/account/profile/PlayerFace.h"
#include "game/ui/screens/lobby/CurrencyBar.h"

class App;
class AuthService;
class EventOnBoardingObserver;
class InAppPurchasingController;
class LobbyNavigation;

// The frame around all menus of the lobby: the player and the currencies above, the menus below. Where its
// buttons lead is the business of LobbyNavigation.
class UILobbyHUDModel final : public GameScreen<UILobbyHUDModel> {
public:
    // LobbySpeech compares against this order: whatever lies above it silences the loop, so a
    // change here also changes when the hero speaks.
    static constexpr ScreenInfo Screen{
        .Id = "UILobbyHUD", .From = eOrderFrom::Fixed, .Order = 100, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Menu_Lobby, Menu_Formation, Menu_Character, Menu_Gacha, Menu_Shop,
                  Button_Option, Button_ChangeProfile)

    struct Showing : CallUIEvent {
        ReactiveProperty<PlayerName> NickName;
        ReactiveProperty<std::string> Portrait, AcademyRank;
        Rows<ItemCellInfo> ItemCellInfos;
        ReactiveProperty<bool> IsQuest{false};  // the newcomer's days aren't over
    };

    UILobbyHUDModel(ScreenServices& services, LobbyNavigation& navigation, AuthService& auth,
                    InAppPurchasingController& store, EventOnBoardingObserver& onBoarding, App& app)
        : GameScreen(services),
          _navigation(navigation),
          _auth(auth),
          _store(store),
          _onBoarding(onBoarding),
          _app(app) {}

    void WhenOpenView(Showing& it);
    // Sets its values from scratch and starts nothing, so it may be called repeatedly for the same
    // opening.
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);
    // True means the key has been used up.
    bool OnEscape(Showing& it);

private:
    void OnClickItemSlotCell(const ItemCellInfo& row);
    Task<> CheckIAPPendingShopData(Showing& it);
    Task<> AskToQuitAsync(Showing& it);

    LobbyNavigation& _navigation;
    AuthService& _auth;
    InAppPurchasingController& _store;
    EventOnBoardingObserver& _onBoarding;
    App& _app;
};
