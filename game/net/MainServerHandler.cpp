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

// Nothing has come.
bool IsLost(const ISC_Common& reply) { return reply.Error == int32_t(eSendError::NetworkFailure); }
// Something has come that is no answer: it was damaged on its way, or belongs to an earlier request.
bool IsUnreadable(const ISC_Common& reply) {
    return reply.Error == int32_t(eSendError::UnreadableReply) ||
           reply.Error == int32_t(eErrorCode::FailPacketIsNull);
}
bool IsAnswer(const ISC_Common& reply) { return !IsLost(reply) && !IsUnreadable(reply); }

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

// Asks until there is an answer. That does no harm: the server answers a numbered request as it did the first time,
// and any other sets what it names, or only reads. As long as the connection holds, the player hears nothing of it.
Task<std::unique_ptr<ISC_Common>> MainServerHandler::SendAsync(Kind kind, Json body, eSend how) {
    constexpr int quietTries = 3;
    if (how == eSend::Get && IsReq()) co_return Failure(int32_t(eErrorCode::FailPacketAlreadySend));
    const int32_t number = kind.IsNumbered ? _account.PID() + 1 : 0;
    if (number) {
        Json numbered(Json::Kind::Object);
        numbered.Add("PID", ToJson(number));
        for (const Json& member : body.Items()) numbered.Add(member);
        body = std::move(numbered);
    }
    const Call call{
        .Url = _baseURL + (_account.IsDeveloper() ? "api2/" : "api/") + kind.Path,
        .Body = body.IsObject() && body.Items().empty() ? "" : body.Write(),
        .Number = number,
        .Answer = kind.Answer,
        .IsGet = how == eSend::Get,
        .Time = _device.Seconds(),
    };

    auto reply = co_await ExchangeAsync(call);
    const bool isCertain = IsAnswer(*reply);
    for (int tries = 1; !IsAnswer(*reply); tries++) {
        const bool isQuiet = IsUnreadable(*reply) && tries % quietTries != 0;
        if (!isQuiet && how != eSend::Resend) break;
        if (!isQuiet) co_await ErrorHandling(int32_t(eSendError::NetworkFailure));
        reply = co_await ExchangeAsync(call);
    }
    // Whatever is refused in the end may have been carried out before.
    if (!isCertain && reply->Error && !kind.OnlyReads) Doubt(_account.PID());
    co_return reply;
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::ExchangeAsync(const Call& call) {
    const auto token = call.IsGet ? std::string() : co_await _tokens.GetUserToken();
    if (!token) co_return Failure(int32_t(eSendError::NoToken));
    const Guard busy = co_await OccupyWhenFreeAsync();
    const auto reply = co_await (call.IsGet ? GetAsync(call.Url) : PostAsync(call.Url, call.Body, *token));
    const int32_t numberBefore = _account.PID();
    auto handled = PacketHandling(call, reply);
    NoteCertainty(call, *handled, numberBefore);
    co_return handled;
}

void MainServerHandler::NoteCertainty(const Call& call, const ISC_Common& reply, int32_t numberBefore) {
    const bool isGone = reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser);
    const bool isWhole = call.Answer == ePacketType::Login || call.Answer == ePacketType::AccountGet;
    if (isWhole && (!reply.Error || isGone))
        _lastCertain.reset();
    else if (!isWhole && _account.PID() > int64_t(numberBefore) + 1)
        Doubt(numberBefore);
}

void MainServerHandler::Doubt(int32_t lastCertain) {
    if (!_lastCertain) _lastCertain = lastCertain;
}

Task<bool> MainServerHandler::SettleDoubtAsync() {
    if (!_lastCertain) co_return false;
    const int32_t lastSeen = *_lastCertain;
    const auto reply = co_await Send(CS_AccountGet());
    if (reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser)) {
        co_await ErrorHandling(reply.Error);
        _app.Quit();
    }
    co_return !reply.Error && _account.PID() != lastSeen;
}

std::unique_ptr<ISC_Common> MainServerHandler::PacketHandling(const Call& call, const WebReply& reply) {
    if (reply.Error) return Failure(int32_t(*reply.Error));

    std::string fault = "its envelope is damaged";
    SC_PacketCommon packet;
    FieldReader reader;
    if (const auto json = Json::Parse(reply.Text); json && json->IsObject()) ReadJson(packet, *json, reader);
    const auto earlier = [] { return Failure(int32_t(eErrorCode::FailPacketIsNull)); };
    if (reader.Ok() && packet.ptype != ePacketType::None) {
        // It would set back what has changed since, as not every reply has a number.
        if (packet.ptype != call.Answer && packet.ptype != ePacketType::Error) return earlier();
        if (auto handled = _account.Take(packet.ptype, packet.param1, call.Time, fault)) {
            if (handled->Error) return handled;
            const auto* change = dynamic_cast<const WithPID*>(handled.get());
            if (handled->IsOutdated && change->PID < call.Number) return earlier();
            WhenReply.Execute(*handled);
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
