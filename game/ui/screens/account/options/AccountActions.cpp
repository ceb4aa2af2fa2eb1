/*
 * Links a guest to a sign-in, claims the reward for it, and deletes the account. Two sides are
 * involved, the sign-in and the game server, and each action has to cope with one of them being
 * ahead of the other. Deletion goes to the game server first and touches the sign-in only once the
 * game account is known to be gone. LeaveAsync is a separate step, so that the caller can close
 * its screen in between.
 */
#include "game/ui/screens/account/options/AccountActions.h"

#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/services/AuthService.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/Request.h"

Task<> AccountActions::LinkAsync(CallUIEvent& it, eLinkTo provider) {
    const bool isGoogle = provider == eLinkTo::Google;
    // Held until the coroutine ends, so through the message about a failure too.
    const Guard busy = it.Busy(isGoogle ? "SignInWithGoogle" : "SignInWithApple");
    const auto credential = co_await (isGoogle ? _auth.GetCredentialGoogleTask() : _auth.GetCredentialAppleTask());
    // Without a credential it ends here, with nothing linked and no message.
    if (!credential) co_return;

    // C++ allows no co_await inside a catch block, so the handlers only keep the text and the box
    // is opened after them.
    std::string failure;
    try {
        co_return co_await _auth.LinkAnonymously(*credential);
    } catch (const WriteError&) {
        failure = TextTable::Get("UI_Start_Full_Content");
    } catch (const std::runtime_error& error) {
        failure = error.what();
    }
    co_await _services.Boxes.AskAsync(
        {TextTable::Get("UI_Error_Title"), failure + "\n" + TextTable::Get("UI_Setting_Account_Unchanged")},
        it.Life);
}

bool AccountActions::HasLinkReward() const { return _services.Player.Data.Guest && !_auth.IsGuestUser(); }

Task<> AccountActions::ClaimLinkRewardAsync(CallUIEvent& it) {
    // The rewards run as a task of their own in the screen's Life, so this one ends without
    // waiting for the player to close them. Without a reply nothing is shown.
    if (const auto reply = co_await RequestAsync(it, _services.Server, CS_ChangeAccountType()))
        it.Life.Start(
            ShowRewardsAsync(_services.UI, _services.Player.Items->ToRewardInfos(reply->RewardInfos), it.Life));
}

Task<bool> AccountActions::DeleteAsync(CallUIEvent& it) {
    UIMessageBoxModel& boxes = _services.Boxes;
    const MessageBox question{.Title = TextTable::Get("UI_Setting_Account_Delete"),
                              .Text = TextTable::Get("UI_Setting_Account_Delete_Content"),
                              .Button1 = "UI_Setting_Account_Delete_Verb",
                              .Button2 = "UI_Cancle",
                              .Destroys = true,
                              .Option = eMessageBoxOption::AccountDelete2};
    if (co_await boxes.AskAsync(question, it.Life) != eAnswer::Ok) co_return false;

    // The reference alone doesn't keep the screen's state alive. This does, through all the waits
    // below, even if the screen is closed meanwhile.
    const auto kept = it.shared_from_this();
    const Guard busy = it.Busy("AccountDelete");
    const auto reply = co_await _services.Server.Send(CS_AccountDelete());
    // An error isn't taken at its word: only when IsGoneAsync finds the account still there does
    // the deletion count as failed.
    if (reply.Error && !co_await IsGoneAsync(reply.Error)) co_return false;
    // If the sign-in account can't be deleted, the player is at least signed out. The result is
    // true either way, as the game account no longer exists.
    if (!co_await _auth.DeleteUserAsync()) _auth.SignOut();
    co_return true;
}

Task<> AccountActions::LeaveAsync() {
    // Done before the box, so that it doesn't wait for the player's answer.
    _settings.DeleteAll();
    // Bound to the life of this object and not to a screen's, because the screen that asked for
    // the deletion is closed before this runs.
    co_await _services.Boxes.AskUntilAnsweredAsync(
        {.Title = TextTable::Get("UI_Setting_Account_Delete"),
         .Text = TextTable::Get("UI_Setting_Account_Delete_Complete_Content"),
         .Option = eMessageBoxOption::AccountDelete},
        _life);
    _app.Quit();
}

// Its answer may have got lost on the way back, or it arrives while the player reads of that: he doesn't play on
// with an account that is gone. Or it was refused for a change that the game has missed: the next try counts, as
// it is numbered behind that one.
Task<bool> AccountActions::IsGoneAsync(int32_t error) {
    constexpr auto gone = int32_t(eErrorCode::FailAuthenticatedInvalidUser);
    auto& server = _services.Server;
    // Fetching the account is the test: only this one error code proves that it is gone. Success
    // or another error leads on to the checks below.
    if ((co_await server.Send(CS_AccountGet())).Error == gone) co_return true;
    if (error == int32_t(eErrorCode::AccountDelete)) {
        _services.Boxes.Tell("UI_Setting_Account_Delete", "UI_Setting_Account_Delete_Fail");
        co_return false;
    }
    co_await server.ErrorHandling(error);
    // Only a negative error earns a second question. With -1 the account is fetched once more, as
    // a resend; with 5 the left side is false, nothing is sent and the deletion counts as failed.
    co_return error < 0 && (co_await server.Send(CS_AccountGet(), eSend::Resend)).Error == gone;
}
