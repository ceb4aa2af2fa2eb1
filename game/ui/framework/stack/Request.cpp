/*
 * Guards the way of a screen's request: whether it may start, whether the account is known well
 * enough to spend from, and what follows a reply. TakeReplyAsync answers an error or fetches the
 * new day, settles a doubt, and then lets the caller go on, stop or be cancelled.
 */
#include "game/ui/framework/stack/Request.h"

#include "engine/base/Services.h"
#include "game/core/IConfirmBox.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"

bool MaySend(const CallUIEvent& it, const Sending& how) {
    return !it.Closed() && (how.IsInFlow || !it.BlockReasons.Any());
}

Task<bool> KnowsAccountAsync(MainServerHandler& server) {
    if (!co_await server.SettleDoubtAsync(eSend::Resend)) co_return true;
    co_await Service<IConfirmBox>().OpenConfirm(TextTable::Get("UI_Account_Changed_Title"),
                                                TextTable::Get("UI_Account_Changed_Content"));
    co_return false;
}

Task<bool> TakeReplyAsync(CallUIEvent& it, const Sending& how, MainServerHandler& server,
                          const ISC_Common& reply) {
    if (const auto own = how.OnError.find(reply.Error); own != how.OnError.end() && !it.Closed()) {
        own->second();
        co_return false;
    }
    // Or the day has ended while the request was on its way.
    const bool wasOfYesterday = reply.Error > 0 && !(how.IsOfToday && Service<PlayerDataManager>().IsOfToday());
    // After midnight an Error of 17 fetches the account instead; -1000 still comes here, as only
    // positive codes count as yesterday's.
    if (reply.Error && !wasOfYesterday) co_await server.ErrorHandling(reply.Error);
    Guard busy = it.Busy("SettleDoubt");  // an offer of before must not be pressed now
    if (wasOfYesterday) co_await FetchAccountAsync(server);
    co_await server.SettleDoubtAsync();
    busy.Drop();

    // Thrown only now, so that the error has been handled and the account settled even for a
    // closed screen.
    if (it.Closed() && (reply.Error || !how.OutlivesScreen)) throw Cancelled();
    co_return !reply.Error;
}

Task<> FetchAccountAsync(MainServerHandler& server) {
    const auto reply = co_await server.Send(CS_AccountGet());
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
}
