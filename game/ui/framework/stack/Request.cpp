#include "game/ui/framework/stack/Request.h"

#include "game/net/requests/AccountRequests.h"

bool MaySend(const CallUIEvent& it, const Sending& how) {
    return !it.Closed() && (how.IsInFlow || !it.BlockReasons.Any());
}

Task<bool> KnewAccountAsync(MainServerHandler& server) {
    if (!server.IsAccountInDoubt()) co_return true;
    co_await server.SettleDoubtAsync();
    co_return server.IsAccountInDoubt();  // it can't be had: the request will tell why
}

Task<bool> TakeReplyAsync(CallUIEvent& it, const Sending& how, MainServerHandler& server,
                          const ISC_Common& reply) {
    if (const auto own = how.OnError.find(reply.Error); own != how.OnError.end() && !it.Closed()) {
        own->second();
        co_return false;
    }
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
    Guard busy = it.Busy("SettleDoubt");  // an offer of before must not be pressed now
    co_await server.SettleDoubtAsync();
    busy.Drop();

    const bool succeeded = !reply.Error && !reply.IsOutdated;
    if (it.Closed() && !(succeeded && how.IsPaidFor)) throw Cancelled();
    co_return succeeded;
}

Task<> FetchAccountAsync(MainServerHandler& server) {
    const auto reply = co_await server.Send(CS_AccountGet());
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
}
