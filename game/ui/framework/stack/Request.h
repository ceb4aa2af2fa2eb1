#pragma once

#include <map>

#include "game/net/MainServerHandler.h"
#include "game/ui/framework/stack/CallUIEvent.h"

// What a few requests do differently.
struct Sending {
    // It is one step of a flow whose own reason keeps the screen busy.
    bool IsInFlow = false;
    // What it brings is shown whatever became of the screen: the caller goes on after a close, and leaves the view
    // alone.
    bool IsPaidFor = false;
    // The screen's own answers to single codes, in place of the error box.
    std::map<int32_t, std::function<void()>> OnError = {};
    // What the reply leaves to the game to count. An account that is fetched right after it has counted that
    // already.
    std::function<void(const ISC_Common& reply)> Counts = {};
};

// Before and after a request, for those who do more in between than RequestAsync.
bool MaySend(const CallUIEvent& it, const Sending& how);
Task<bool> TakeReplyAsync(const CallUIEvent& it, const Sending& how, MainServerHandler& server,
                          const ISC_Common& reply);

// The whole account, as the server has it.
Task<> FetchAccountAsync(MainServerHandler& server);

// Sends a request of a screen and gives its reply, by which the account has changed already:
//
//     if (co_await RequestAsync(it, _server.Send_CS_ChangeTitle, hero, title)) it.Close();
//     const auto draw = co_await RequestAsync(it, {.IsPaidFor = true}, _server.Send_CS_Gacha, banner, 10);
//
// The screen is busy meanwhile; a busy one sends nothing. What went wrong has been shown when nothing comes back.
// A screen that was closed in the meantime does nothing further: the caller goes on as cancelled.
template <class SC, class... Values>
Task<std::optional<SC>> RequestAsync(CallUIEvent& it, Sending how, const Request<SC, Values...>& request,
                                     std::type_identity_t<Values>... values) {
    if (!MaySend(it, how)) co_return std::nullopt;
    const auto kept = it.shared_from_this();
    Guard busy = it.Busy(request.Path);
    SC reply = co_await request(std::move(values)...);
    busy.Drop();
    if (!co_await TakeReplyAsync(it, how, request.Server, reply)) co_return std::nullopt;
    co_return reply;
}

template <class SC, class... Values>
Task<std::optional<SC>> RequestAsync(CallUIEvent& it, const Request<SC, Values...>& request,
                                     std::type_identity_t<Values>... values) {
    return RequestAsync(it, Sending(), request, std::move(values)...);
}
