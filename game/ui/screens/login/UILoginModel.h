/*
 * Declares the login's steps, the events of its buttons and the Showing that holds the state of
 * one opening. Events enter through On, the private methods change the Showing, and the view
 * follows its reactive properties. The plain members have no watchers: the view reads some of them
 * once, so WhenOpenView must set those, and writes e-mail and password itself.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/login/GameStart.h"

class AuthService;
class Device;
class LocalSettingsController;
class OptionController;
class ServiceCommon;
class SoundController;

// Where every start of the game passes: the terms, then a sign-in, then a touch.
class UILoginModel final : public GameScreen<UILoginModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UILogin", .From = eOrderFrom::Fixed, .Order = 1, .Back = eBackKey::Ignore};
    // The view has one root for each step but None, which a Showing holds until WhenOpenView has
    // chosen.
    ENUM_IN_CLASS(eLoginStep, int32_t, None, Term, CreateAccount, Login)
    ENUM_IN_CLASS(eEventType, int32_t, None, SignInWithGoogle, SignInWithGuest, CreateWithEmail, SignInWithEmail,
                  SignInWithApple, PlayGame, Logout, Term_1, Term_3, Term_4, Term_All, Term_GameStart, Term_2_View)

    struct Showing : CallUIEvent {
        ReactiveProperty<eLoginStep> LoginStep{eLoginStep::None};
        ReactiveProperty<bool> IsTerm1{false};                  // the terms themselves
        ReactiveProperty<bool> IsTerm3{false}, IsTerm4{false};  // reminders, and those at night
        ReactiveProperty<std::string> UserId;
        // True from the touch until a start fails; the view hides the logout meanwhile.
        ReactiveProperty<bool> IsPlayGame{false};
        // Filled by GameStart while it runs; between runs its step invites to touch.
        StartProgress Progress;
        std::string AppVersion;
        bool HasTermsPage = false;
        ReactiveProperty<std::string> OpenedPage;  // stays readable, as not every device has a browser
        bool IsDevAccount = false;                 // only developers sign in by e-mail
        std::string Email, Password;
    };

    // Where the terms can be read. Without a page there is no button for it.
    struct Settings {
        std::string KoreanTerms, EnglishTerms;
    };

    // The services are kept as references and must outlive the model, while the settings are
    // copied.
    UILoginModel(ScreenServices& services, const Settings& settings, GameStart& start, AuthService& auth,
                 ServiceCommon& common, LocalSettingsController& local, OptionController& options,
                 SoundController& sound, InAppPurchasingController& store, Device& device)
        : GameScreen(services),
          _settings(settings),
          _start(start),
          _auth(auth),
          _common(common),
          _local(local),
          _options(options),
          _sound(sound),
          _store(store),
          _device(device) {}

    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    static void InviteToTouch(Showing& it);
    void ShowUser(Showing& it);
    void Agree(ReactiveProperty<bool>& consent, const char* text);
    void TogglePush(Showing& it);
    // Does nothing while the reminders by day are off.
    void ToggleNightPush(Showing& it);
    void AcceptTerms(Showing& it);
    // Refers into _settings, so the result lasts as long as the model.
    const std::string& TermsPage() const;
    Task<> SignInAsync(Showing& it, eEventType how);
    // True if the player agrees to a new account.
    Task<bool> BeginsAnewAsync(Showing& it);
    // E-mail and password are read just for the two ways that need them.
    Task<bool> AskServiceAsync(const Showing& it, eEventType how);
    Task<> PlayGameAsync(Showing& it);
    Task<> AskToLogoutAsync(Showing& it);
    void Logout(Showing& it);

    const Settings _settings;
    GameStart& _start;
    AuthService& _auth;
    ServiceCommon& _common;
    LocalSettingsController& _local;
    OptionController& _options;
    SoundController& _sound;
    InAppPurchasingController& _store;
    Device& _device;
};
