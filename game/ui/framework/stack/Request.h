#pragma once

#include <map>

#include "engine/base/Services.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/stack/CallUIEvent.h"

// What a few requests do differently.
struct Sending {
    // It is one step of a flow whose own reason keeps the screen busy.
    bool IsInFlow = false;
    // What it brings is shown whatever became of the screen: the caller goes on after a close, and leaves the view
    // alone.
    bool OutlivesScreen = false;
    // The screen's own answers to single codes, in place of the error box.
    std::map<int32_t, std::function<void()>> OnError = {};
    // Whether the player saw today's account when he pressed. Right after midnight he may press what was
    // yesterday's: then a refusal brings the new day in place of an error box.
    bool IsOfToday = Service<PlayerDataManager>().IsOfToday();
};

// Before and after a request, for those who do more in between than RequestAsync.
bool MaySend(const CallUIEvent& it, const Sending& how);
// Before the player spends or claims anything: fetches an account that is in doubt. False when it has changed
// since he pressed, as he should see what there is. He has been told so.
Task<bool> KnowsAccountAsync(MainServerHandler& server);
Task<bool> TakeReplyAsync(CallUIEvent& it, const Sending& how, MainServerHandler& server, const ISC_Common& reply);

// The whole account, as the server has it.
Task<> FetchAccountAsync(MainServerHandler& server);

// Sends a request of a screen and gives its reply, by which the account has changed already:
//
//     if (co_await RequestAsync(it, _server, CS_CharacterChangeTitle{.Group = hero, .Title = title})) it.Close();
//     const auto bonus = co_await RequestAsync(it, _server, CS_IAPFirstBonus(), {.OutlivesScreen = true});
//
// The screen is busy meanwhile; a busy one sends nothing. What went wrong has been shown when nothing comes back,
// and the screen shows the account as it is then (see ShowAccount). One that was closed in the meantime does
// nothing further: the caller goes on as cancelled.
template <class CS>
Task<std::optional<typename CS::Reply>> RequestAsync(CallUIEvent& it, MainServerHandler& server, CS request,
                                                     Sending how = {}) {
    if (!MaySend(it, how)) co_return std::nullopt;
    const auto kept = it.shared_from_this();
    Guard busy = it.Busy(CS::Path);
    if (request.SpendsOrClaims() && !co_await KnowsAccountAsync(server)) co_return std::nullopt;
    auto reply = co_await server.Send(request);
    busy.Drop();
    if (!co_await TakeReplyAsync(it, how, server, reply)) co_return std::nullopt;
    co_return reply;
}
