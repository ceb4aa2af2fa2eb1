#pragma once

#include "game/ui/framework/stack/GameScreen.h"

class LobbyNavigation;
class LocalSettingsController;
class ShopHelper;

// The gifts for the first purchase with money: it leads to the shop before, and hands them out after.
class UIIAPFirstBonusModel final : public GameScreen<UIIAPFirstBonusModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIIAPFirstBonus", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, ButtonGet, ButtonGotoShop)
    struct Showing : CallUIEvent {
        ReactiveProperty<bool> IsGetable{false};
    };

    UIIAPFirstBonusModel(ScreenServices& services, ShopHelper& shop, LocalSettingsController& settings,
                         LobbyNavigation& navigation)
        : GameScreen(services),
          _shop(shop),
          _settings(settings),
          _navigation(navigation) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    Task<> ClaimAsync(Showing& it);

    ShopHelper& _shop;
    LocalSettingsController& _settings;
    LobbyNavigation& _navigation;
    Scope _life;  // a claim goes on after the close
};
