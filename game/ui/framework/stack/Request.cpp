#include "game/ui/framework/stack/Request.h"

bool MaySend(const CallUIEvent& it, const Sending& how) {
    return !it.Closed() && (how.IsInFlow || !it.BlockReasons.Any());
}

Task<bool> TakeReplyAsync(const CallUIEvent& it, const Sending& how, MainServerHandler& server,
                          const ISC_Common& reply) {
    if (how.Counts && !reply.Error && !reply.IsOutdated) how.Counts(reply);
    if (const auto own = how.OnError.find(reply.Error); own != how.OnError.end() && !it.Closed()) {
        own->second();
        co_return false;
    }
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
    co_await server.SettleDoubtAsync();

    const bool succeeded = !reply.Error && !reply.IsOutdated;
    if (it.Closed() && !(succeeded && how.IsPaidFor)) throw Cancelled();
    co_return succeeded;
}

Task<> FetchAccountAsync(MainServerHandler& server) {
    const auto reply = co_await server.Send_AccountGet();
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
}
