/*
 * Leads the player from the terms through a sign-in to the start of play. WhenOpenView fills the
 * state and picks the first step, On answers the buttons, and the methods behind it write to the
 * Showing that the view watches. ShowUser is the one place that chooses between CreateAccount and
 * Login, so opening, accepting the terms and each successful sign-in end there. Logout wipes what
 * was stored and leads back to Term.
 */
#include "game/ui/screens/login/UILoginModel.h"

#include "engine/platform/Device.h"
#include "game/core/Language.h"
#include "game/core/LocalSettingsController.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/login/StartFailure.h"

void UILoginModel::WhenOpenView(Showing& it) {
    it.AppVersion = _device.AppVersion;
    it.HasTermsPage = !TermsPage().empty();
    it.IsDevAccount = _player.IsDevAccount;
    InviteToTouch(it);
    // Without a saved answer the default of false leads to Term, so a fresh device begins there,
    // as does one after Logout.
    if (_local.GetValue(eLocalSettingType::AcceptTerm, false))
        ShowUser(it);
    else
        it.LoginStep = eLoginStep::Term;
    // Who has played here is known once the services have started, and must not have to begin anew.
    const auto recognize = [this, &it](bool) {
        // Looked at again only on CreateAccount. On Term the player has yet to accept, and on
        // Login the account is shown already.
        if (it.LoginStep == eLoginStep::CreateAccount) ShowUser(it);
    };
    _auth.IsInitialize().Subscribe(recognize, it.Life);
}

void UILoginModel::InviteToTouch(Showing& it) { it.Progress.Step = TextTable::Get("TOUCHTOCONTINUE"); }

void UILoginModel::ShowUser(Showing& it) {
    const AuthUser* user = _auth.GetUserInfo();
    it.LoginStep = user ? eLoginStep::Login : eLoginStep::CreateAccount;
    if (!user) return;
    it.UserId = user->Id;
    // The first provider in the list names the kind of account; a user without one is told of as
    // "guest".
    _common.SetUserId(user->Id, user->Providers.empty() ? "guest" : user->Providers.front());
}

Task<> UILoginModel::On(Showing& it, eEventType event) {
    using enum eEventType;
    switch (event) {
    case None: break;
    case Term_1: it.IsTerm1 = !it.IsTerm1; break;
    case Term_3: TogglePush(it); break;
    case Term_4: ToggleNightPush(it); break;
    case Term_All:
        it.IsTerm1 = true;
        // The order counts, as ToggleNightPush refuses while IsTerm3 is false. Each toggle is
        // called only for what is off: with 3 on and 4 off just 4 changes, and a second press
        // changes neither.
        if (!it.IsTerm3) TogglePush(it);
        if (!it.IsTerm4) ToggleNightPush(it);
        break;
    case Term_GameStart: AcceptTerms(it); break;
    case Term_2_View:
        it.OpenedPage = TermsPage();
        _device.OpenLink(TermsPage());
        break;
    case SignInWithGuest:
    case SignInWithGoogle:
    case SignInWithApple:
    case CreateWithEmail:
    case SignInWithEmail: co_await SignInAsync(it, event); break;
    case PlayGame: co_await PlayGameAsync(it); break;
    case Logout: co_await AskToLogoutAsync(it); break;
    }
}

// --- Terms ---

void UILoginModel::Agree(ReactiveProperty<bool>& consent, const char* text) {
    consent = true;
    ToastConsent(_device, text);
}

// Turning these off takes the ones at night along, so IsTerm4 doesn't stay on without IsTerm3.
void UILoginModel::TogglePush(Showing& it) {
    if (!it.IsTerm3) return Agree(it.IsTerm3, "UI_Push_Normal_Agree");
    it.IsTerm3 = false;
    it.IsTerm4 = false;
}

void UILoginModel::ToggleNightPush(Showing& it) {
    if (!it.IsTerm3) return;
    if (!it.IsTerm4) return Agree(it.IsTerm4, "UI_Push_Night_Agree");
    it.IsTerm4 = false;
}

void UILoginModel::AcceptTerms(Showing& it) {
    // Kept here too, whatever the view lets through. The reminders may be declined; they are then
    // saved as false.
    if (!it.IsTerm1) return;
    _local.Save(eLocalSettingType::AcceptTerm, true);
    _local.Save(eLocalSettingType::AcceptPush, it.IsTerm3.Value());
    _local.Save(eLocalSettingType::AcceptPushNight, it.IsTerm4.Value());
    _common.SetupUserProperties("accept_push", it.IsTerm3);
    _common.SetupUserProperties("accept_push_night", it.IsTerm4);
    ShowUser(it);
}

const std::string& UILoginModel::TermsPage() const {
    // The store's country counts once the store has started. Until then the language stands in for
    // it, so two calls may give different pages.
    const bool isKorean =
        _store.IsInitialized() ? _store.IsCountryKOR() : CurrentLanguage == eSystemLanguage::Korean;
    return isKorean ? _settings.KoreanTerms : _settings.EnglishTerms;
}

// --- Signing in, playing, signing out ---

Task<bool> UILoginModel::AskServiceAsync(const Showing& it, eEventType how) {
    switch (how) {
    case eEventType::SignInWithGoogle: return _auth.SignInWithGoogleAsync();
    case eEventType::SignInWithApple: return _auth.SignInWithAppleAsync();
    case eEventType::CreateWithEmail: return _auth.CreateUserWithEmailAsync(it.Email, it.Password);
    case eEventType::SignInWithEmail: return _auth.SignInWithEmailAsync(it.Email, it.Password);
    // SignInWithGuest ends up here.
    default: return _auth.SignInAnonymouslyAsync();
    }
}

Task<> UILoginModel::SignInAsync(Showing& it, eEventType how) {
    if (!_auth.Remembers()) {
        if (!co_await BeginsAnewAsync(it)) co_return;
        _auth.Remembers();  // it can be read by now, perhaps
    }
    if (_auth.GetUserInfo()) co_return ShowUser(it);  // a later look has found who plays here
    Guard busy = it.Busy("SignIn");
    const auto outcome = co_await Settle(AskServiceAsync(it, how));
    // Dropped before a result is shown, so that the screen isn't marked as busy while the message
    // below waits for an answer.
    busy.Drop();
    // The screen may have closed during the wait, and then nothing more is shown on it.
    if (outcome.WasCancelled || it.Closed()) co_return;
    if (outcome.Value.value_or(false)) co_return ShowUser(it);
    // A fault of the device has a text of its own; other failures share the general one.
    const bool isFull = FaultOf(outcome.Error, eStartFault::Other) == eStartFault::Device;
    co_await _boxes.OpenConfirm(TextTable::Get("UI_Login_Fail"),
                                TextTable::Get(isFull ? "UI_Start_Full_Content" : "UI_Error_SignIn"));
}

// The device knows of players, but can't read who they are. A new account takes the place of theirs.
Task<bool> UILoginModel::BeginsAnewAsync(Showing& it) {
    const MessageBox box{.Title = TextTable::Get("UI_Login_Unread_Title"),
                         .Text = TextTable::Get("UI_Login_Unread_Content"),
                         .Button1 = "UI_Login_Unread_New",
                         .Button2 = "UI_Login_Unread_Later",
                         .Destroys = true};
    co_return co_await _boxes.AskAsync(box, it.Life) == eAnswer::Ok;
}

Task<> UILoginModel::PlayGameAsync(Showing& it) {
    const Guard busy = it.Busy("PlayGame");
    // Stays true once the game is entered. After any other result it is taken back, and the player
    // may touch again.
    it.IsPlayGame = true;
    const eStart how = co_await _start.RunAsync(it.Progress, it.Life);
    if (how == eStart::Entered) co_return;
    // A rejected account is signed out, so the next try begins at the terms. Other failures keep
    // it.
    if (how == eStart::Rejected) Logout(it);
    it.IsPlayGame = false;
    InviteToTouch(it);
}

// Nothing leads back to a guest's account, and the button lies on a screen that wants to be touched anywhere.
Task<> UILoginModel::AskToLogoutAsync(Showing& it) {
    const MessageBox box{.Title = TextTable::Get("UI_Login_Logout"),
                         .Text = TextTable::Get("UI_Login_Logout_Guest"),
                         .Button1 = "UI_Login_Logout",
                         .Button2 = "UI_Login_Stay",
                         .Destroys = true};
    // The check for a guest comes first: anybody else is signed out without a question.
    if (!_auth.IsGuestUser() || co_await _boxes.AskAsync(box, it.Life) == eAnswer::Ok) Logout(it);
}

// Everything is as at the very first start, also what the settings have set already.
void UILoginModel::Logout(Showing& it) {
    _auth.SignOut();
    // Deleted before the two controllers read, so that they find no old values. The font follows
    // for the language that is current after that.
    _local.DeleteAll();
    _sound.ReadSettings();
    _options.ReadSettings();
    it.Life.Start(_options.SetLanguageFontAsync(CurrentLanguage, it.Life));
    InviteToTouch(it);
    it.IsTerm1 = false;
    it.IsTerm3 = false;
    it.IsTerm4 = false;
    it.UserId = "";
    // Set last, so that the terms appear with their boxes cleared.
    it.LoginStep = eLoginStep::Term;
}
