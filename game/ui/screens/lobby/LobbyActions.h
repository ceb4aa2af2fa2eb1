/*
 * Declares the lobby's guarded actions. Two are public and called directly, while the four openers
 * are private and reached through the navigation, with which the constructor registers them.
 */
#pragma once

#include "engine/base/Task.h"

class CallUIEvent;
class ContentLocks;
class LobbyIndicators;
class LobbyNavigation;
class MainServerHandler;
class PlayerDataManager;
class ShopHelper;
class UIController;
class UIMessageBoxModel;

// What the lobby does beyond opening a screen. Links from anywhere pass the same checks as its own buttons.
class LobbyActions {
public:
    // The navigation is used only during construction and isn't kept.
    LobbyActions(UIController& ui, LobbyNavigation& navigation, LobbyIndicators& indicators,
                 PlayerDataManager& player, ContentLocks& locks, MainServerHandler& server, ShopHelper& shop,
                 UIMessageBoxModel& boxes);

    void ShowSpecialPackages();
    Task<> ClaimStudentRewardAsync(CallUIEvent& lobby);

private:
    Task<bool> OpenMailAsync();
    Task<bool> OpenBattlePassAsync();
    Task<bool> OpenAttendance7Async();
    Task<bool> OpenFirstPurchaseAsync();

    // These are references to services owned elsewhere, so each of them must outlive this object.
    UIController& _ui;
    LobbyIndicators& _indicators;
    PlayerDataManager& _player;
    ContentLocks& _locks;
    MainServerHandler& _server;
    ShopHelper& _shop;
    UIMessageBoxModel& _boxes;
};
