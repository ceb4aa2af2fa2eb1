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

// Something has come that is no answer: it was damaged on its way, answers an earlier request, or asks for another
// session.
bool IsDamaged(const ISC_Common& reply) { return reply.Error == int32_t(eSendError::UnreadableReply); }
bool IsAnswer(const ISC_Common& reply) {
    return !IsDamaged(reply) && reply.Error != int32_t(eSendError::NetworkFailure);
}

constexpr double LongestWait = 20;  // seconds, until the player hears of it
constexpr int TriesOfAWait = 4;     // while what comes is damaged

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
    std::string Body, Session;
    int32_t Number;  // of the change that it asks for, or 0
    ePacketType Answer;
    bool IsGet;
    bool HasGotLost = false;  // a try had no answer, and may have been carried out all the same
    int LowerAnswers = 0;     // so many had a lower number, as one to an earlier request has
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
    if (how == eSend::Get && IsReq()) co_return Failure(int32_t(eErrorCode::FailPacketAlreadySend));
    Call call = Write(kind, std::move(body), how);
    auto reply = co_await AskAsync(call);
    while (!IsAnswer(*reply) && how == eSend::Resend) {
        co_await ErrorHandling(int32_t(eSendError::NetworkFailure));  // the player has to see to the connection
        reply = co_await AskAsync(call);
    }
    // A refusal doesn't tell of what an earlier try has done. Nor does the answer to a request without a number,
    // which names only what the last try has changed.
    const bool tellsAll = !reply->Error && call.Number;
    if (call.HasGotLost && !tellsAll && kind.LeavesDoubt) DoubtSince(_account.PID());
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
        .Session = _session,
        .Number = number,
        .Answer = kind.Answer,
        .IsGet = how == eSend::Get,
    };
}

// One wait of the player. In it, what comes damaged is asked for again without a word.
Task<std::unique_ptr<ISC_Common>> MainServerHandler::AskAsync(Call& call) {
    constexpr double worthATry = 1, longWait = 3;  // seconds
    const auto token = call.IsGet ? std::string() : co_await _tokens.GetUserToken();
    if (!token) co_return Failure(int32_t(eSendError::NoToken));
    const Guard busy = co_await OccupyWhenFreeAsync();
    const double start = _device.Seconds();
    const auto left = [this, start] { return start + LongestWait - _device.Seconds(); };
    auto reply = co_await ExchangeAsync(call, *token, LongestWait);
    for (int tries = 1; tries < TriesOfAWait && IsDamaged(*reply) && left() >= worthATry; tries++)
        reply = co_await ExchangeAsync(call, *token, left());
    const double now = _device.Seconds();
    _silentUntil = !IsAnswer(*reply) && now - start >= longWait ? now + LongestWait : 0;
    co_return reply;
}

Task<std::unique_ptr<ISC_Common>> MainServerHandler::ExchangeAsync(Call& call, std::string token, double limit) {
    const double leaves = _device.Seconds();
    const auto reply =
        co_await (call.IsGet ? GetAsync(call.Url, limit)
                             : PostAsync(call.Url, call.Body, std::move(token), call.Session, limit));
    auto handled = PacketHandling(call, reply, leaves);
    if (!IsAnswer(*handled)) call.HasGotLost = true;
    co_return handled;
}

std::unique_ptr<ISC_Common> MainServerHandler::PacketHandling(Call& call, const WebReply& reply, double leftAt) {
    if (reply.Error) return Failure(int32_t(*reply.Error));
    const int32_t before = _account.PID();
    std::string fault = "it is damaged, or answers another request";
    SC_PacketCommon packet;
    FieldReader reader;
    std::unique_ptr<ISC_Common> handled;
    if (const auto json = Json::Parse(reply.Text); json && json->IsObject()) ReadJson(packet, *json, reader);
    if (reader.Ok() && (packet.ptype == call.Answer || packet.ptype == ePacketType::Error))
        handled = _account.Take(packet.ptype, packet.param1, leftAt, fault);

    // An answer to an earlier request has a lower number. So has every answer once the server counts from one: it
    // was set back to a backup, or the player has signed in with a copy of this device's data. Who gets nothing
    // else takes it.
    const auto* change = dynamic_cast<const WithPID*>(handled.get());
    const bool isLower = change && handled->IsOutdated && change->PID < call.Number;
    if (isLower && ++call.LowerAnswers < TriesOfAWait) {
        fault = "it answers an earlier request";
        handled = nullptr;
    }
    if (!handled) {
        LogError("A reply of the game server could not be read: " + fault);
        return Failure(int32_t(eSendError::UnreadableReply));
    }

    // Refused for its session: the account was signed in to since, on another device or by a copy of our own
    // sign-in that was held up. Nothing was done yet.
    if (!reply.Session.empty()) _session = reply.Session;
    if (handled->Error && !reply.Session.empty()) {
        call.Session = _session;
        DoubtSince(before);
        return Failure(int32_t(eSendError::UnreadableReply));
    }

    const bool isWhole = !handled->Error && dynamic_cast<const AccountSnapshot*>(handled.get());
    if (isWhole || handled->Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser))
        _lastCertain.reset();
    else if (isLower || _account.PID() > int64_t(before) + 1)
        DoubtSince(before);
    if (!handled->Error) WhenReply.Execute(*handled);
    return handled;
}

bool MainServerHandler::IsSilent() const { return _device.Seconds() < _silentUntil; }

Task<bool> MainServerHandler::SettleDoubtAsync(eSend how) {
    if (!_lastCertain) co_return false;
    const int32_t lastSeen = *_lastCertain;
    co_await WhenFreeAsync();  // it may be on its way already
    if (_lastCertain && (how == eSend::Resend || !IsSilent())) {
        const auto reply = co_await Send(CS_AccountGet(), how);
        if (reply.Error == int32_t(eErrorCode::FailAuthenticatedInvalidUser)) {
            co_await ErrorHandling(reply.Error);
            _app.Quit();
            co_return false;
        }
    }
    co_return !_lastCertain && _account.PID() != lastSeen;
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
