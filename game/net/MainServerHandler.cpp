#include "game/net/MainServerHandler.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "game/core/IConfirmBox.h"
#include "game/core/SmallLine.h"
#include "game/data/TextTable.h"
#include "game/net/IAccount.h"
#include "game/net/requests/AccountRequests.h"
#include "game/services/ITokenSource.h"

namespace {

// The envelope of every reply.
struct SC_PacketCommon {
    ePacketType ptype = ePacketType::None;
    std::string param1;
    FIELDS(ptype, param1)
};

std::unique_ptr<ISC_Common> Failure(int32_t error) {
    auto failure = std::make_unique<SC_Error>();
    failure->Error = error;
    return failure;
}

}  // namespace

std::string ServerSettings::BaseURL() const {
    switch (MainServerType) {
    case eMainServerType::Local: break;
    case eMainServerType::Localtunnel: return LocalTunnelURL;
    case eMainServerType::Real: return RealURL;
    }
    return "http://127.0.0.1:5000/";
}

// A request as it leaves, and leaves again: sending it once more changes nothing in it.
struct MainServerHandler::Call {
    std::string Url;
    std::string Body;
    eSend How;
    ePacketType Expected;
    double Time;  // of the device, when it was asked for
};

MainServerHandler::MainServerHandler(const ServerSettings& settings, Device& device, App& app, IAccount& account,
                                     ITokenSource& tokens, IConfirmBox& box)
    : WebServerHandler(device),
      _baseURL(settings.BaseURL()),
      _app(app),
      _account(account),
      _tokens(tokens),
      _box(box) {}

int32_t MainServerHandler::ErrorOf(const ISC_Common& failure) {
    return failure.Error ? failure.Error : int32_t(eErrorCode::FailPacketIsNull);  // it answers another request
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::SendAsync(const char* path, Json body, bool isNumbered,
                                                               eSend how, ePacketType expected) {
    if (isNumbered) {
        Json numbered(Json::Kind::Object);
        numbered.Add("PID", ToJson(_account.PID() + 1));
        for (const Json& member : body.Items()) numbered.Add(member);
        body = std::move(numbered);
    }
    return SendAsync({
        .Url = _baseURL + (_account.IsDeveloper() ? "api2/" : "api/") + path,
        .Body = body.IsObject() && body.Items().empty() ? "" : body.Write(),
        .How = how,
        .Expected = expected,
        .Time = _device.Seconds(),
    });
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::SendAsync(Call call) {
    if (call.How == eSend::Get && IsReq()) co_return Failure(int32_t(eErrorCode::FailPacketAlreadySend));
    const auto isLost = [](const ISC_Common& reply) { return reply.Error == int32_t(eSendError::NetworkFailure); };
    auto reply = co_await SignAndExchangeAsync(call);
    if (call.How != eSend::Resend || !isLost(*reply)) co_return reply;
    do {
        co_await ErrorHandling(reply->Error);
        reply = co_await SignAndExchangeAsync(call);
    } while (isLost(*reply));
    if (reply->Error) _isInDoubt = true;  // what is refused now may have been carried out before
    co_return reply;
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::SignAndExchangeAsync(const Call& call) {
    if (call.How == eSend::Get) co_return co_await ExchangeAsync(call, "");
    auto token = co_await _tokens.GetUserToken();
    if (!token) co_return Failure(int32_t(eSendError::NoToken));
    co_return co_await ExchangeAsync(call, std::move(*token));
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::ExchangeAsync(const Call& call, std::string token) {
    const Guard busy = co_await OccupyWhenFreeAsync();
    const auto reply =
        co_await (call.How == eSend::Get ? GetAsync(call.Url) : PostAsync(call.Url, call.Body, std::move(token)));
    const int32_t numberBefore = _account.PID();
    auto handled = PacketHandling(call, reply);
    NoteDoubt(call, *handled, numberBefore);
    co_return handled;
}

void MainServerHandler::NoteDoubt(const Call& call, const ISC_Common& reply, int32_t numberBefore) {
    if (call.Expected == ePacketType::Login || call.Expected == ePacketType::AccountGet) {
        const bool isGone = reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser);
        if (!reply.Error || isGone) _isInDoubt = false;
        return;
    }
    if (call.How == eSend::Get) return;  // changes nothing
    const bool isLost = reply.Error == int32_t(eSendError::NetworkFailure) && call.How != eSend::Resend;
    const bool isNoAnswer = reply.Error == int32_t(eSendError::UnreadableReply) ||
                            reply.Error == int32_t(eErrorCode::FailPacketIsNull) || reply.IsOutdated;
    const bool hasSkipped = _account.PID() > int64_t(numberBefore) + 1;
    if (isLost || isNoAnswer || hasSkipped) _isInDoubt = true;
}

Task<> MainServerHandler::SettleDoubtAsync() {
    if (!_isInDoubt) co_return;
    const auto reply = co_await Send(CS_AccountGet());
    if (reply.Error != int32_t(eErrorCode::FailAuthenticatedInvalidUser)) co_return;
    co_await ErrorHandling(reply.Error);
    _app.Quit();
}

std::unique_ptr<ISC_Common> MainServerHandler::PacketHandling(const Call& call, const WebReply& reply) {
    if (reply.Error) return Failure(int32_t(*reply.Error));

    std::string fault = "its envelope is damaged";
    SC_PacketCommon packet;
    FieldReader reader;
    if (const auto json = Json::Parse(reply.Text); json && json->IsObject()) ReadJson(packet, *json, reader);
    // The answer to an earlier request. It has no number to show that, and would set the account and the clock
    // back.
    if (TellsServerTime(packet.ptype) && packet.ptype != call.Expected)
        return Failure(int32_t(eErrorCode::FailPacketIsNull));
    if (reader.Ok() && packet.ptype != ePacketType::None) {
        if (auto handled = _account.Take(packet.ptype, packet.param1, call.Time, fault)) {
            if (handled->Error) return handled;
            WhenReply.Execute(*handled);
            if (packet.ptype != call.Expected) return Failure(int32_t(eErrorCode::FailPacketIsNull));
            return handled;
        }
    }
    LogError("A reply of the game server could not be read: " + fault);
    return Failure(int32_t(eSendError::UnreadableReply));
}

Task<> MainServerHandler::ErrorHandling(int32_t error) {
    enum class eKind { Plain, Overlay, Quits, QuitsWithoutCode };
    struct Box {
        int32_t From, To;
        const char *Title, *Text;  // keys of the text table
        eKind Kind = eKind::Plain;
    };
    static constexpr Box boxes[] = {
        {-1002, -1000, "UI_NetworkError_Title", "UI_NetworkError_Content", eKind::Overlay},
        {2, 2, "UI_Account_Certification_Fail", "UI_Error_SignIn", eKind::Quits},
        {3, 3, "UI_Account_Certification_Fail", "UI_Error_SignIn"},
        {6, 6, "UI_Login_Fail", "UI_Error_SignIn", eKind::Quits},
        {461, 461, "UI_Error_Title", "UI_Error_Tutorial", eKind::Overlay},
        {10000, 10000, "UI_MultiDevice_Title", "UI_MultiDevice_Content", eKind::QuitsWithoutCode},
        {100020, 100022, "UI_Login_Fail_Downstime_Title", "UI_Login_Fail_Downstime_Content",
         eKind::QuitsWithoutCode},
        {INT32_MIN, INT32_MAX, "UI_Error_Title", "UI_Error_Content"},
    };
    if (error == int32_t(eErrorCode::FailPacketAlreadySend)) co_return;
    if (error == int32_t(eErrorCode::FailPacketIsNull)) error = -1;
    const Box& box =
        *std::ranges::find_if(boxes, [error](const Box& it) { return it.From <= error && error <= it.To; });
    const std::string title = TextTable::Get(box.Title);
    std::string text = TextTable::Get(box.Text);
    if (box.Kind != eKind::QuitsWithoutCode) text = WithSmallLine(text, Format("ERROR CODE {0}", error));
    co_await (box.Kind == eKind::Overlay ? _box.OpenConfirmOverlay(title, text) : _box.OpenConfirm(title, text));
    if (box.Kind == eKind::Quits || box.Kind == eKind::QuitsWithoutCode) _app.Quit();
}
