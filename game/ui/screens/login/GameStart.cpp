/*
 * Runs the whole start in a fixed order: content, tables, store, overlay, then login and the way
 * into the lobby or the first battle. RunAsync is the one entry and turns whatever happens below
 * it into an eStart, except a cancellation, which it passes on. The steps report through
 * StartProgress, which the login screen can watch. Errors thrown in any step end up in TellAsync;
 * the store step has its own retry loop before that.
 */
#include "game/ui/screens/login/GameStart.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "game/core/AssetPool.h"
#include "game/core/GameContent.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TableExtension.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/login/StartFailure.h"
#include "game/ui/screens/login/UIConfirmAgeModel.h"

Task<eStart> GameStart::RunAsync(StartProgress& progress, Scope& scope) {
    // Settle catches the outcome, so that a cancellation, a result and an error can be told apart
    // here.
    const auto outcome = co_await Settle(StartAsync(progress, scope));
    // A cancelled start is not a failure: it goes on as Cancelled, and the player sees no error
    // box.
    if (outcome.WasCancelled) throw Cancelled();
    if (outcome.Value) co_return *outcome.Value;
    co_await TellAsync(outcome.Error);
    co_return eStart::Failed;
}

Task<eStart> GameStart::StartAsync(StartProgress& progress, Scope& scope) {
    co_await PrepareAsync(progress, scope);
    co_return co_await LoginAsync(progress, scope);
}

Task<> GameStart::PrepareAsync(StartProgress& progress, Scope& scope) {
    progress.Step = "Download Resource";
    co_await DownloadContentAsync(_assets, progress.Share, scope);

    progress.Step = "Load Data";
    const auto faults = co_await LoadTableAsync(_assets, scope);
    // Only the first fault is reported. As a runtime_error it matches neither kind that FaultOf
    // knows, so the player gets the text for eStartFault::Other.
    if (!faults.empty()) {
        // Has to come before the throw, or the next run would load the same faulty tables from the
        // cache.
        _assets.ClearCache("Tables");  // the next try fetches them anew
        throw std::runtime_error(faults.front());
    }
    progress.Step = "Build Data";
    BuildTableDatas();
    co_await _common.InitializeSocialSdkAsync();

    progress.Step = "Initialize InAppPurchasing";
    const auto startStore = [this] { return StartStoreAsync(); };
    // Repeats StartStoreAsync for as long as it gives false or throws and the player wants another
    // try. If the player quits instead, Cancelled comes out of here and ends the whole start.
    co_await UntilDoneAsync("InitializeInAppPurchasing", eStartFault::Connection, startStore, scope);
    co_await OpenOverlaysAsync({"UIAlarmView"}, _pool, scope);
}

Task<bool> GameStart::StartStoreAsync() {
    const bool isThere = co_await _store.InitializePurchasing();
    // A store that can't start is a false, not an exception; UntilDoneAsync treats both as a
    // failed try.
    if (!isThere) _common.LogError("InitializeInAppPurchasing Error");
    co_return isThere;
}

// Not a coroutine itself: it logs at once and hands back the task of the box, which RunAsync waits
// for.
Task<> GameStart::TellAsync(std::exception_ptr error) {
    const std::string why = MessageOf(error);
    _common.LogError("LoginError " + why);
    return _boxes.OpenConfirmOverlay(TextTable::Get("UI_Error_Title"),
                                     StartFailureText(FaultOf(error, eStartFault::Other), why));
}

// --- The account ---

Task<eStart> GameStart::LoginAsync(StartProgress& progress, Scope& scope) {
    progress.Step = "Connect Server";
    co_await Delay(BeforeLogin, Clock::Game, scope);
    const SC_Login reply =
        co_await _server.Send(CS_Login{.DUID = _device.Id, .AccountType = _auth.GetAccountType()});
    // Send isn't given the scope, so an end during the wait is noticed only here, before the reply
    // is acted on.
    if (scope.Ended()) throw Cancelled();
    if (reply.Error) {
        const bool isUnknown = reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser);
        // Local settings go only when the server doesn't know the user; after other errors they
        // stay, and the result is Failed instead of Rejected.
        if (isUnknown) _local.DeleteAll();
        co_await _server.ErrorHandling(reply.Error);
        co_return isUnknown ? eStart::Rejected : eStart::Failed;
    }
    // Ban is 0 for an account in good standing; a higher number also picks the reason text.
    if (_player.Data.Ban > 0) {
        co_await ShowBanAsync(scope);
        co_return eStart::Failed;
    }
    // Asked only when the store's country is Japan and no birthday is on record, and before
    // EnterAsync, which closes all screens.
    if (_store.IsCountryJP() && _player.Data.BirthDay.empty()) co_await _ui.OpenAsync<UIConfirmAgeModel>(scope);
    _reminders.BuildAllLocalNotifications();
    co_await EnterAsync(progress, scope);
    co_return eStart::Entered;
}

Task<> GameStart::ShowBanAsync(Scope& scope) {
    // Ban 3 looks for UI_Ban_Reason_3; if the text table lacks that key, the common reason is
    // shown.
    std::string reason = Format("UI_Ban_Reason_{0}", _player.Data.Ban);
    if (!Service<TextTable>().ContainsKey(reason)) reason = "UI_Ban_Reason_Common";
    // Lets the player copy the user id for the support; the confirmation runs in the login's
    // scope, apart from the ban box.
    const auto copy = [this, &scope] {
        if (const AuthUser* user = _auth.GetUserInfo()) _device.SetClipboard(user->Id);
        scope.Start(_boxes.OpenConfirm(TextTable::Get("UI_Option_UID_Copy_Title"),
                                       TextTable::Get("UI_Option_UID_Copy_Content")));
    };
    co_await _boxes.AskUntilAnsweredAsync({.Title = TextTable::Get("UI_MessegeBox_Title"),
                                           .Text = TextTable::Get(reason),
                                           .Button2 = "UI_Option_UID_Copy_Title",
                                           .Button2Does = copy},
                                          scope);
    _app.Quit();
}

// A new account sees the lobby after its first battle.
Task<> GameStart::EnterAsync(StartProgress& progress, Scope& scope) {
    progress.Step = "";
    progress.IsLeaving = true;
    // Called ahead of the Farewell wait, so that those two seconds already serve to prepare the
    // lobby. A player who still has the first battle ahead doesn't need it yet.
    if (_tutorial.IsCleared(eTutorialType::TutorialBattle)) _scenes.PrepareLobby();
    co_await Delay(Farewell, Clock::Game, scope);
    // True means that the tutorial battle has taken over, so the lobby must not be opened on top
    // of it.
    if (co_await _tutorial.StartTutorial(eTutorialType::TutorialBattle)) co_return;
    // The cover must be up before CloseAll, or the player would see the screens vanish.
    Guard cover = co_await _transition.CoverAsync(scope);
    _ui.CloseAll();  // the login screen as well, and with it the scope: nothing may wait from here on
    // The guard is moved along, so the cover doesn't end with this coroutine but with whoever
    // holds it next.
    _scenes.OpenLobby(std::move(cover));
}
