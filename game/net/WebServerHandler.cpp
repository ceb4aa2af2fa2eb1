/*
 * Sends POST and GET requests to the game server and turns what comes back into a text or an
 * error. Both ways build an HttpRequest and hand it to ReceiveAsync, which waits, sorts failures
 * and unpacks gzip. Neither looks at _isReq, so a caller has to take the guard first and hold it
 * until the reply is dealt with.
 */
#include "game/net/WebServerHandler.h"

#include <cassert>

#include "engine/base/Log.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Device.h"
#include "engine/platform/Http.h"
#include "game/net/PacketTypes.h"

// The guard captures this handler and must not outlive it. Taking the place while it is taken
// trips the assert.
Guard WebServerHandler::Occupy() {
    assert(!_isReq.Value());
    _isReq = true;
    return Guard([this] { _isReq = false; });
}

// Several may wait: the first whose turn it is may take the place, and the others go on waiting.
Task<> WebServerHandler::WhenFreeAsync() {
    while (_isReq.Value()) co_await Until([this] { return !_isReq.Value(); }, _life);
}

Task<Guard> WebServerHandler::OccupyWhenFreeAsync() {
    co_await WhenFreeAsync();
    co_return Occupy();
}

Task<WebReply> WebServerHandler::PostAsync(std::string url, std::string json, std::string token,
                                           std::string session, double limit) {
    HttpRequest request{
        .Url = std::move(url),
        .Headers = {{"Content-Type", "application/json"}, {"Accept-Encoding", "gzip,zlib"}},
        .Body = std::move(json),
        .Limit = limit,
    };
    if (!token.empty()) request.Headers.push_back({"authorization", std::move(token)});
    request.Headers.push_back({"duid", _device.Id});
    if (!session.empty()) request.Headers.push_back({"session", std::move(session)});
    return ReceiveAsync(std::move(request));
}

Task<WebReply> WebServerHandler::GetAsync(std::string url, double limit) {
    return ReceiveAsync({
        .Url = std::move(url),
        .Headers = {{"Content-Type", "application/json"}, {"Accept-Encoding", "gzip,zlib"}},
        .Limit = limit,
    });
}

Task<WebReply> WebServerHandler::ReceiveAsync(HttpRequest request) {
    auto reply = co_await SendAsync(std::move(request), _life);
    if (reply.Outcome != eHttp::Delivered) {
        LogWarning("The game server did not answer: " + reply.Reason);
        // TooLong counts as a reply that came but cannot be read; the other failures are put down
        // to the network.
        const bool hasCome = reply.Outcome == eHttp::TooLong;
        co_return WebReply{hasCome ? eSendError::UnreadableReply : eSendError::NetworkFailure};
    }
    // The server says it in its own way; whoever stands between may say it in the usual one.
    std::string session(reply.Header("session"));
    // Either header alone is enough to have the body unpacked.
    if (reply.Header("body-encoding") != "gzip" && reply.Header("Content-Encoding") != "gzip")
        co_return WebReply{{}, std::move(reply.Body), std::move(session)};
    // Without a text the reply becomes UnreadableReply, and the session it told is dropped with
    // it.
    auto text = Gunzip(reply.Body, LargestReply);
    if (!text) LogWarning("A reply of the game server was damaged on its way, or is too long");
    co_return text ? WebReply{{}, std::move(*text), std::move(session)} : WebReply{eSendError::UnreadableReply};
}
