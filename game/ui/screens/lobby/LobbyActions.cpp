/*
 * Puts conditions in front of four screens and handles the student package's daily reward. The
 * constructor registers an opener for each of the four with the navigation, so links by screen
 * name run through the checks here. An opener's result tells whether its screen really opened, and
 * a refusal may come with a message.
 */
#include "game/ui/screens/lobby/LobbyActions.h"

#include "game/data/ShopTables.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/LobbyIndicators.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {
constexpr int64_t MailStaysFresh = 30 * OneSecond;
}  // namespace

LobbyActions::LobbyActions(UIController& ui, LobbyNavigation& navigation, LobbyIndicators& indicators,
                           PlayerDataManager& player, ContentLocks& locks, MainServerHandler& server,
                           ShopHelper& shop, UIMessageBoxModel& boxes)
    : _ui(ui),
      _indicators(indicators),
      _player(player),
      _locks(locks),
      _server(server),
      _shop(shop),
      _boxes(boxes) {
    // The openers capture this, so the object has to live for as long as the navigation can call
    // them.
    navigation.OpenWith("UIMail", [this](ContentLink) { return OpenMailAsync(); });
    navigation.OpenWith("UIBattlePass", [this](ContentLink) { return OpenBattlePassAsync(); });
    navigation.OpenWith("UIAttendance7", [this](ContentLink) { return OpenAttendance7Async(); });
    navigation.OpenWith("UIIAPFirstBonus", [this](ContentLink) { return OpenFirstPurchaseAsync(); });
}

Task<bool> LobbyActions::OpenMailAsync() {
    // A list fetched 12 seconds ago is shown as it is. From 30 seconds on it is requested again
    // before the screen opens.
    if (_player.GetCurrentServerUTCTimeMilliseconds() - _player.Shop->GetMailListTime >= MailStaysFresh) {
        // The request runs on behalf of the lobby's screen, so stale mail can't be opened while
        // that screen is absent.
        CallUIEvent* lobby = _ui.Find("UILobby");
        if (!lobby || !co_await RequestAsync(*lobby, _server, CS_MailGetList())) co_return false;
        // The time is noted only after a successful request, so a failed one is tried again at the
        // next opening.
        _player.Shop->SetGetMailListTime();
    }
    co_return _ui.Open("UIMail") != nullptr;
}

Task<bool> LobbyActions::OpenBattlePassAsync() {
    // The season's name stays empty when there is no pass with data, which makes it the test for a
    // running season.
    if (!_indicators.Now().BattlePassSeasonName.empty()) co_return _ui.Open("UIBattlePass") != nullptr;
    _boxes.Tell("UI_Battlepass_None_Title", "UI_Battlepass_None_Content");
    co_return false;
}

Task<bool> LobbyActions::OpenAttendance7Async() {
    if (_indicators.Now().HasAttendance7) co_return _ui.Open("UIAttendance7") != nullptr;
    _locks.ShowLockContentsMessage(eContentsType::Attendance7);
    co_return false;
}

Task<bool> LobbyActions::OpenFirstPurchaseAsync() {
    // Once the bonus has been taken this refuses without a message, and Open isn't called.
    co_return !_player.Shop->IsGetedFirstIAPBonus() && _ui.Open("UIIAPFirstBonus") != nullptr;
}

void LobbyActions::ShowSpecialPackages() { _shop.ShowPackagePopup(); }

Task<> LobbyActions::ClaimStudentRewardAsync(CallUIEvent& lobby) {
    // There are three answers: empty means there is nothing to claim and ends silently, true means
    // today's reward is already taken, and false starts the claim.
    const std::optional<bool> isTaken = _player.Shop->TryGetedStudentIDPackageDailyReward();
    if (!isTaken) co_return;
    if (*isTaken)
        _boxes.Tell("UI_StudentID_Reward_Receive_Title", "UI_StudentID_Reward_Receive");
    else
        co_await ClaimAsync(lobby, _server,
                            CS_IAPStudentPackage{.Index = _player.Shop->GetStudentIDPackageData()->Index});
}
