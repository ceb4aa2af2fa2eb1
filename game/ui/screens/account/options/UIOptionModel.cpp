/*
 * Runs the options screen. Language and push consents are only noted in Showing while it is open
 * and take effect in WhenCloseView, so switching back and forth costs nothing. Account actions
 * start at once instead, through AccountActions, and the guest state is read again afterwards.
 * Deletion has to undo the pending language choice and close the screen before it leaves the game.
 */
#include "game/ui/screens/account/options/UIOptionModel.h"

#include "engine/platform/Device.h"
#include "game/core/LogCatcher.h"
#include "game/core/OptionController.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/PushMessageService.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/account/options/AccountActions.h"
#include "game/ui/screens/account/options/Community.h"
#include "game/ui/screens/account/options/LanguageChange.h"
#include "game/ui/screens/account/profile/UIChangeNickNameModel.h"

void UIOptionModel::WhenOpenView(Showing& it) {
    // With nobody signed in the UID keeps its initial value.
    if (const AuthUser* user = _auth.GetUserInfo()) it.UID = user->Id;
    it.AppVersion = _device.AppVersion;
    it.HasCommunity = !_community.ChatLink().empty();
    it.Options.Edit(_settings, _sound, _options, it.Life);
    // Starts as the running language, so that the comparison on closing finds a difference only if
    // the player chose another one.
    it.SelectLanguage = CurrentLanguage.Value();
    it.IsPush = _settings.GetValue(eLocalSettingType::AcceptPush, false);
    it.IsPushNight = _settings.GetValue(eLocalSettingType::AcceptPushNight, false);
    ReadAccount(it);
}

void UIOptionModel::ShowAccount(Showing& it) { it.NickName = NameOf(_player, _auth); }

void UIOptionModel::WhenCloseView(Showing& it) {
    SaveConsents(it);
    // The change runs in the life of LanguageChange, so it can still ask its question and go on
    // after this screen has closed.
    if (it.SelectLanguage.Value() != CurrentLanguage.Value()) _language.Begin(it.SelectLanguage);
}

Task<> UIOptionModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: break;
    // The language toggles only note the choice. Korean, then English, then Korean again leaves a
    // Korean game untouched.
    case Toggle_KR: it.SelectLanguage = eSystemLanguage::Korean; break;
    case Toggle_EN: it.SelectLanguage = eSystemLanguage::English; break;
    case Toggle_JP: it.SelectLanguage = eSystemLanguage::Japanese; break;
    case Toggle_TC: it.SelectLanguage = eSystemLanguage::ChineseTraditional; break;
    case Push: TogglePush(it); break;
    case PushNight: TogglePushNight(it); break;
    case Button_ChangeNickName: _ui.Open<UIChangeNickNameModel>(); break;
    case Button_SocialDiscord: _device.OpenLink(_community.ChatLink()); break;
    case Button_SpecialThanks: ShowCredits(); break;
    // The action is handed over as a task, and ChangeAccountAsync awaits it before it reads the
    // account again.
    case SignInWithGoogle: co_await ChangeAccountAsync(it, _account.LinkAsync(it, eLinkTo::Google)); break;
    case SignInWithApple: co_await ChangeAccountAsync(it, _account.LinkAsync(it, eLinkTo::Apple)); break;
    case AccountWithCredentialReward: co_await ChangeAccountAsync(it, _account.ClaimLinkRewardAsync(it)); break;
    case AccountDelete: co_await DeleteAccountAsync(it); break;
    case Button_CopyUID:
        _device.SetClipboard(it.UID);
        _boxes.Tell("UI_Option_UID_Copy_Title", "UI_Option_UID_Copy_Content");
        break;
    }
}

void UIOptionModel::ShowCredits() {
    _ui.Open<UISpecialThanksModel>();
    // The log comes on top of the credits, only for a developer account and only if it has been
    // initialized.
    if (_player.IsDevAccount && _log.IsInitialized()) _log.Show();
}

// --- Reminders ---

void UIOptionModel::TogglePush(Showing& it) {
    it.IsPush = !it.IsPush;
    // Consent for the night can't stand without the general one. With both on, switching push off
    // clears both, and switching it on again leaves the night off.
    if (!it.IsPush) it.IsPushNight = false;
    ToastConsent(_device, it.IsPush ? "UI_Push_Normal_Agree" : "UI_Push_Normal_Rejection");
}

void UIOptionModel::TogglePushNight(Showing& it) {
    if (!it.IsPush) return it.IsPushNight.Notify();  // its switch springs back
    it.IsPushNight = !it.IsPushNight;
    ToastConsent(_device, it.IsPushNight ? "UI_Push_Night_Agree" : "UI_Push_Night_Rejection");
}

void UIOptionModel::SaveConsents(const Showing& it) {
    bool hasChanged = false;
    const auto save = [this, &hasChanged](eLocalSettingType setting, const char* property, bool accepts) {
        // An unchanged consent is neither saved nor reported. A missing one counts as false, so a
        // player who never agreed causes no write.
        if (_settings.GetValue(setting, false) == accepts) return;
        _settings.Save(setting, accepts);
        _events.SetupUserProperties(property, accepts);
        hasChanged = true;
    };
    save(eLocalSettingType::AcceptPush, "accept_push", it.IsPush);
    save(eLocalSettingType::AcceptPushNight, "accept_push_night", it.IsPushNight);
    // Comes after both saves, so the reminders are built once and with both consents settled. From
    // on/on to off/off there are two saves but one rebuild.
    if (hasChanged) _reminders.BuildAllLocalNotifications();
}

// --- The account ---

void UIOptionModel::ReadAccount(Showing& it) const {
    // The two flags change together after a link: the account is no longer a guest, and the reward
    // is open until the server's data stops calling it one.
    it.IsGuestAccount = _auth.IsGuestUser();
    it.IsActiveGuestAccountReward = _account.HasLinkReward();
}

Task<> UIOptionModel::DeleteAccountAsync(Showing& it) {
    // False means that the player declined or the account still exists, so the screen stays open.
    if (!co_await _account.DeleteAsync(it)) co_return;
    it.SelectLanguage = CurrentLanguage.Value();  // nobody is left who wants another one
    // Closing runs WhenCloseView, which saves the consents. After LeaveAsync it would write into
    // settings that were just wiped, and without the line above it could begin a language change.
    it.Close();
    co_await _account.LeaveAsync();
}

// Takes the task by value, so this coroutine owns it for as long as it runs.
Task<> UIOptionModel::ChangeAccountAsync(Showing& it, Task<> change) {
    co_await std::move(change);
    // Read again whether or not the change succeeded, but not for a screen that was closed during
    // the wait.
    if (!it.Closed()) ReadAccount(it);
}
