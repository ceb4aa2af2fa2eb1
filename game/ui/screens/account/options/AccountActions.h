#pragma once

#include "engine/base/Task.h"

class App;
class AuthService;
class CallUIEvent;
class LocalSettingsController;
struct ScreenServices;

enum class eLinkTo { Google, Apple };

// What the options can do to the account as a whole. The screen is busy during each; whatever fails has been told
// when the task ends, and has changed nothing.
class AccountActions {
public:
    AccountActions(ScreenServices& services, AuthService& auth, LocalSettingsController& settings, App& app)
        : _services(services),
          _auth(auth),
          _settings(settings),
          _app(app) {}

    // A guest becomes somebody who can sign in on any device.
    Task<> LinkAsync(CallUIEvent& it, eLinkTo provider);
    // The sign-in knows of the link, the game server doesn't yet.
    bool HasLinkReward() const;
    Task<> ClaimLinkRewardAsync(CallUIEvent& it);
    // Asks first. True when there is no account to play with any more: then the game has to be left.
    Task<bool> DeleteAsync(CallUIEvent& it);
    // The device forgets who played here, the player is told, and the game ends. Screens that save something as
    // they close have to be closed before.
    Task<> LeaveAsync();

private:
    // After a deletion that seems to have failed. If it has, the player is told.
    Task<bool> IsGoneAsync(int32_t error);

    ScreenServices& _services;
    AuthService& _auth;
    LocalSettingsController& _settings;
    App& _app;
    Scope _life;
};
