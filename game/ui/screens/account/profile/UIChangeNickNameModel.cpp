/*
 * Sends a new name to the server and stores it once accepted. A refusal ends up in Fault, which
 * the view explains, and the next edit clears it.
 */
#include "game/ui/screens/account/profile/UIChangeNickNameModel.h"

#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

void UIChangeNickNameModel::WhenOpenView(Showing& it) {
    it.Written.Subscribe([&it](const std::string&) { it.Fault = eNickNameFault::None; }, it.Life);
}

Task<> UIChangeNickNameModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Confirm) co_await ConfirmAsync(it);
}

Task<> UIChangeNickNameModel::ConfirmAsync(Showing& it) {
    // A copy, so that typing during the request can't make the stored name differ from the one
    // sent.
    const std::string name = it.Written;
    // The name is checked once, here. If the check finds nothing but the server still refuses, the
    // fault becomes Refused, as None would show no error.
    const auto explain = [&it, fault = FaultOfNickName(name)] {
        it.Fault = fault == eNickNameFault::None ? eNickNameFault::Refused : fault;
    };
    // An empty name is explained at once and never sent.
    if (name.empty()) co_return explain();

    // The reply doesn't repeat the name, so it is stored here, whatever has become of the screen.
    const Sending how{.OutlivesScreen = true, .OnError = {{int32_t(eErrorCode::FailChangeNickName), explain}}};
    if (!co_await RequestAsync(it, _server, CS_ChangeNickName{.NickName = name}, how)) co_return;
    _player.Progress->SetupNickName(name);
    // Checked only after storing: a closed screen skips the message, not the name.
    if (it.Closed()) co_return;
    co_await _boxes.AskAsync({TextTable::Get("UI_Name_Change_Title"), TextTable::Get("UI_Name_Change_Content")},
                             it.Life);
    it.Close();
}
