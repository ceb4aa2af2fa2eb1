#pragma once

#include "game/net/MainServerHandler.h"
#include "game/ui/framework/CallUIEvent.h"

// Sends a request of a screen and gives its reply, by which the account has changed already:
//
//     if (co_await RequestAsync(it, _server.Send_CS_ChangeTitle, hero, title)) it.Close();
//
// The screen is busy meanwhile; a busy one sends nothing. What went wrong has been shown when nothing comes back.
// A screen that was closed in the meantime does nothing further: the caller goes on as cancelled.
template <class SC, class... Values>
Task<std::optional<SC>> RequestAsync(CallUIEvent& it, const Request<SC, Values...>& request,
                                     std::type_identity_t<Values>... values) {
    if (it.Closed() || it.BlockReasons.Any()) co_return std::nullopt;
    Guard busy = it.Busy(request.Path);
    SC reply = co_await request(std::move(values)...);
    busy.Drop();
    if (reply.Error) co_await request.Server.ErrorHandling(reply.Error);
    if (it.Closed()) throw Cancelled();
    if (reply.Error) co_return std::nullopt;
    co_return reply;
}
