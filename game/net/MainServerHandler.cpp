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

// Nothing has come, or something that is no answer: damaged on its way, or to an earlier request.
bool IsLost(const ISC_Common& reply) { return reply.Error == int32_t(eSendError::NetworkFailure); }
bool IsAnswer(const ISC_Common& reply) {
    return !IsLost(reply) && reply.Error != int32_t(eSendError::UnreadableReply);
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

// A request as it leaves, and leaves again: to the letter the same, by which the server knows it.
struct MainServerHandler::Call {
    std::string Url;
    std::string Body;
    int32_t Number;  // of the change that it asks for, or 0
    ePacketType Answer;
    bool IsGet;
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
    return failure.Error ? failure.Error : int32_t(eErrorCode::FailPacketIsNull);  // it names none
}

// Asks until there is an answer. Nothing is done twice by that: the server answers a numbered request as it did
// the first time, and any other only reads, or sets a value.
Task<std::unique_ptr<ISC_Common>> MainServerHandler::SendAsync(Kind kind, Json body, eSend how) {
    constexpr int quietTries = 3;
    if (how == eSend::Get && IsReq()) co_return Failure(int32_t(eErrorCode::FailPacketAlreadySend));
    const Call call = Write(kind, std::move(body), how);
    auto reply = co_await ExchangeAsync(call);
    const bool isCertain = IsAnswer(*reply);
    for (int tries = 1; !IsAnswer(*reply); tries++) {
        if (IsLost(*reply) || tries % quietTries == 0) {  // the player has to see to the connection
            if (how != eSend::Resend) break;
            co_await ErrorHandling(int32_t(eSendError::NetworkFailure));
        }
        reply = co_await ExchangeAsync(call);
    }
    // An earlier try may have been carried out. A refusal doesn't tell of it. Nor does the answer to a request
    // without a number, which names only what the last try has changed.
    const bool tellsAll = !reply->Error && call.Number;
    if (!isCertain && !tellsAll && !kind.OnlyReads) _lastCertain = _lastCertain.value_or(_account.PID());
    co_return reply;
}

MainServerHandler::Call MainServerHandler::Write(Kind kind, Json body, eSend how) const {
    const int32_t number = kind.IsNumbered ? _account.PID() + 1 : 0;
    if (number) {
        Json numbered(Json::Kind::Object);
        numbered.Add("PID", ToJson(number));
        for (const Json& member : body.Items()) numbered.Add(member);
        body = std::move(numbered);
    }
    return {
        .Url = _baseURL + (_account.IsDeveloper() ? "api2/" : "api/") + kind.Path,
        .Body = body.IsObject() && body.Items().empty() ? "" : body.Write(),
        .Number = number,
        .Answer = kind.Answer,
        .IsGet = how == eSend::Get,
        .Time = _device.Seconds(),
    };
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::ExchangeAsync(const Call& call) {
    const auto token = call.IsGet ? std::string() : co_await _tokens.GetUserToken();
    if (!token) co_return Failure(int32_t(eSendError::NoToken));
    const Guard busy = co_await OccupyWhenFreeAsync();
    const auto reply = co_await (call.IsGet ? GetAsync(call.Url) : PostAsync(call.Url, call.Body, *token));
    const int32_t before = _account.PID();
    auto handled = PacketHandling(call, reply);
    const bool isWhole = !handled->Error && dynamic_cast<const AccountSnapshot*>(handled.get());
    if (isWhole || handled->Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser))
        _lastCertain.reset();
    else if (_account.PID() > int64_t(before) + 1)
        _lastCertain = _lastCertain.value_or(before);
    co_return handled;
}

std::unique_ptr<ISC_Common> MainServerHandler::PacketHandling(const Call& call, const WebReply& reply) {
    if (reply.Error) return Failure(int32_t(*reply.Error));
    std::string fault = "it is damaged, or answers an earlier request";
    SC_PacketCommon packet;
    FieldReader reader;
    if (const auto json = Json::Parse(reply.Text); json && json->IsObject()) ReadJson(packet, *json, reader);
    if (reader.Ok() && (packet.ptype == call.Answer || packet.ptype == ePacketType::Error)) {
        auto handled = _account.Take(packet.ptype, packet.param1, call.Time, fault);
        const auto* change = dynamic_cast<const WithPID*>(handled.get());
        const bool isEarlier = change && handled->IsOutdated && change->PID < call.Number;
        if (handled && !isEarlier) {
            if (!handled->Error) WhenReply.Execute(*handled);
            return handled;
        }
    }
    LogError("A reply of the game server could not be read: " + fault);
    return Failure(int32_t(eSendError::UnreadableReply));
}

Task<bool> MainServerHandler::SettleDoubtAsync(eSend how) {
    if (!_lastCertain) co_return false;
    const int32_t lastSeen = *_lastCertain;
    const auto reply = co_await Send(CS_AccountGet(), how);
    if (reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser)) {
        co_await ErrorHandling(reply.Error);
        _app.Quit();
    }
    co_return !reply.Error && _account.PID() != lastSeen;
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
