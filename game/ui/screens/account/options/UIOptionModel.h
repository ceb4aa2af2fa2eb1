/*
 * Declares the model behind the options screen: the data it shows, the events it takes and the
 * services it works through. Showing carries the data to UIOptionView, which reads the plain
 * fields once in Initialize and subscribes to the reactive ones. Events come back to On as
 * eEventType values, and On returns a Task, so handling one can be awaited.
 */
#pragma once

#include "game/core/Language.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/PlayOptions.h"
#include "game/ui/screens/account/profile/PlayerFace.h"

// Forward declarations are enough here, as the model keeps only references to these. AuthService
// is missing from the list because PlayerFace.h declares it.
class AccountActions;
class Device;
class LanguageChange;
class LocalSettingsController;
class LogCatcher;
class OptionController;
class PushMessageService;
class ServiceCommon;
class SoundController;
struct Community;

// The lobby's options. Volumes and frame rate count at once, the rest when the screen closes, however it does.
class UIOptionModel final : public GameScreen<UIOptionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIOption", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ChangeNickName, Button_CopyUID, Toggle_KR, Toggle_EN,
                  Toggle_JP, Toggle_TC, Push, PushNight, Button_SocialDiscord, Button_SpecialThanks, AccountDelete,
                  SignInWithGoogle, SignInWithApple, AccountWithCredentialReward)

    struct Showing : CallUIEvent {
        ReactiveProperty<PlayerName> NickName;
        // UIOptionView copies both strings once, so a value set after its Initialize is not shown.
        // A UID that was never filled in appears as ERROR.
        std::string UID = "ERROR", AppVersion;
        PlayOptions Options;
        // One value drives four toggles: the view turns on the one whose language equals it and
        // turns the others off, so two are never lit together.
        ReactiveProperty<eSystemLanguage> SelectLanguage{eSystemLanguage::English};
        ReactiveProperty<bool> IsPush{false}, IsPushNight{false};
        ReactiveProperty<bool> IsGuestAccount{false}, IsActiveGuestAccountReward{false};
        bool HasCommunity = false;
    };

    // Stores references to everything it is given, so all of it must outlive the model.
    UIOptionModel(ScreenServices& services, AccountActions& account, LanguageChange& language,
                  const Community& community, AuthService& auth, OptionController& options, SoundController& sound,
                  LocalSettingsController& settings, Device& device, LogCatcher& log, ServiceCommon& events,
                  PushMessageService& reminders)
        : GameScreen(services),
          _account(account),
          _language(language),
          _community(community),
          _auth(auth),
          _options(options),
          _sound(sound),
          _settings(settings),
          _device(device),
          _log(log),
          _events(events),
          _reminders(reminders) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenCloseView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void TogglePush(Showing& it);
    void TogglePushNight(Showing& it);
    // Reads the choices from a const Showing, so it can't change what is on display.
    void SaveConsents(const Showing& it);
    void ShowCredits();
    void ReadAccount(Showing& it) const;
    Task<> DeleteAccountAsync(Showing& it);
    // The change comes in as a task, so that one method can serve different kinds of account
    // change.
    Task<> ChangeAccountAsync(Showing& it, Task<> change);

    AccountActions& _account;
    LanguageChange& _language;
    const Community& _community;
    AuthService& _auth;
    OptionController& _options;
    SoundController& _sound;
    LocalSettingsController& _settings;
    Device& _device;
    LogCatcher& _log;
    ServiceCommon& _events;
    PushMessageService& _reminders;
};

using UISpecialThanksModel = PlainScreenModel<"UISpecialThanks">;
