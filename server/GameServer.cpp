#include "server/GameServer.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <mutex>
#include <regex>
#include <stdexcept>
#include <thread>
#include <utility>

#include <httplib.h>

#include "engine/base/Dates.h"
#include "engine/base/Text.h"
#include "engine/platform/Codec.h"
#include "game/net/requests/AccountRequests.h"
#include "server/AccountStore.h"
#include "server/Requests.h"
#include "server/TestSwitches.h"

namespace {

constexpr size_t ShortestToken = 32;  // whoever knows a token is the player, so it must not be guessed
constexpr size_t WorthPacking = 1024;

struct FaultSwitch {
    eFault Fault = eFault::None;
    int32_t Times = 1;
    double Seconds = 1;
    FIELDS(Fault, Times, Seconds)
};

std::string Envelope(const Answer& answer) {
    Json envelope(Json::Kind::Object);
    envelope.Add("ptype", ToJson(int32_t(answer.Type)));
    envelope.Add("param1", Json(Json::Kind::Text, answer.Reply.Write()));
    return envelope.Write();
}

// Of the change that a request asks for, 0 when it has none. No game comes as far as the highest one.
int32_t NumberOf(const Json& body) {
    constexpr int32_t highest = 1'000'000'000;
    WithPID request;
    FieldReader reader;
    ReadJson(request, body, reader);
    return reader.Ok() ? std::clamp(request.PID, 0, highest) : 0;
}

std::string WithoutNumber(const std::string& envelope) {
    static const std::regex number(R"(\\"PID\\":\d+)");
    return std::regex_replace(envelope, number, R"(\"PID\":0)");
}

}  // namespace

struct GameServer::State {
    explicit State(const Options& options) : Options(options), Accounts(options.Accounts) {}

    void Start();
    void HandleApi(const httplib::Request& request, httplib::Response& response);
    void HandleTest(const httplib::Request& request, httplib::Response& response);
    void Break(const FaultSwitch& wanted);

    struct Result {
        std::string Text;
        std::string Note;          // for the log
        std::string Session = {};  // that the game's requests have to bear from now on
    };
    Result Run(const std::string& path, bool isDeveloper, const httplib::Request& request);
    Result Refuse(eErrorCode code) { return {Envelope(RefusalFor(code)), EnumName(code)}; }
    void Send(Result result, eFault fault, const httplib::Request& request, httplib::Response& response);

    const GameServer::Options Options;
    AccountStore Accounts;
    TestSwitches Switches;
    httplib::Server Http;
    std::thread Serving;
    int Port = 0;

    std::mutex Mutex;  // one request at a time
    FaultSwitch Coming;
    std::string LastText;
    std::function<void()> HeldUp;
    SC_GetRemoteConfig Config;
};

void GameServer::State::Start() {
    Config.AOSVersion = Config.IOSVersion = APP_VERSION;
    Config.Live = true;

    // Here the content of the next release is the live one.
    for (const char* place : {"/Assets/ServerData/Android", "/Assets/ServerData/NextUpdate/Android"})
        if (!Options.Content.empty() && !Http.set_mount_point(place, Options.Content.string()))
            throw std::runtime_error("there is no content in " + Options.Content.string());
    const auto api = [this](const auto& request, auto& response) { HandleApi(request, response); };
    Http.Post(R"(/(api2?)/(\w+/\w+))", api);
    Http.Get(R"(/(api2?)/(Remote/GetRemoteConfig))", api);
    if (Options.TakesTestRequests)
        Http.Post(R"(/test/(\w+))",
                  [this](const auto& request, auto& response) { HandleTest(request, response); });

    constexpr size_t LargestRequest = 1 << 20;
    Http.set_payload_max_length(LargestRequest);
    Http.set_pre_routing_handler([this](const auto& request, auto& response) {
        using enum httplib::Server::HandlerResponse;
        // The game packs no request, and the library would unpack one to any size.
        if (request.has_header("Content-Encoding")) {
            response.status = 415;
            return Handled;
        }
        // Nor does the library hold a body to the limit that doesn't tell its length beforehand.
        const bool hasLength = request.has_header("Content-Length") && !request.has_header("Transfer-Encoding");
        if (!hasLength && request.method != "GET" && request.method != "HEAD") {
            response.status = 411;
            return Handled;
        }
        const bool isAnswered =
            Options.TakesTestRequests && Switches.Intercept(request, response, Options.Content);
        return isAnswered ? Handled : Unhandled;
    });

    // A full disk, a file of accounts that is damaged: the player is told that there is no answer, we are told
    // why.
    Http.set_exception_handler([](const auto& request, auto& response, std::exception_ptr error) {
        response.status = 500;
        try {
            std::rethrow_exception(error);
        } catch (const std::exception& known) {
            std::fprintf(stderr, "%s failed: %s\n", request.path.c_str(), known.what());
        }
    });

    // A second server must not share the port with the first one, as the library would have it.
    Http.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    Http.set_keep_alive_max_count(1);  // or ending would wait for idle connections
    Port = Options.Port ? (Http.bind_to_port(Options.Host, Options.Port) ? Options.Port : -1)
                        : Http.bind_to_any_port(Options.Host);
    if (Port <= 0)
        throw std::runtime_error(
            Format("can't listen on {0}:{1}. Is it taken, not this machine's, or for root alone?", Options.Host,
                   Options.Port));
    Serving = std::thread([this] { Http.listen_after_bind(); });
}

GameServer::GameServer(const Options& options) : _state(std::make_unique<State>(options)) { _state->Start(); }

GameServer::~GameServer() {
    while (!_state->Http.is_running()) std::this_thread::yield();  // stopping does nothing before
    _state->Switches.LetAllGo();
    _state->Http.stop();
    _state->Serving.join();
}

int GameServer::Port() const { return _state->Port; }

void GameServer::Break(eFault fault, int times, double seconds) {
    std::lock_guard lock(_state->Mutex);
    _state->Break({fault, times, seconds});
}

void GameServer::State::Break(const FaultSwitch& wanted) {
    if (HeldUp) std::exchange(HeldUp, nullptr)();
    Coming = wanted;
}

void GameServer::PassTime(int64_t milliseconds) { _state->Switches.PassTime(milliseconds); }

void GameServer::State::HandleApi(const httplib::Request& request, httplib::Response& response) {
    const auto start = std::chrono::steady_clock::now();
    const std::string path = request.matches[2];
    const bool isDeveloper = request.matches[1] == "api2";
    eFault fault = eFault::None;
    double delay = 0;
    Result result;
    {
        std::lock_guard lock(Mutex);
        if (Coming.Times > 0) {
            Coming.Times--;
            fault = Coming.Fault;
            delay = fault == eFault::Delay ? Coming.Seconds : 0;
        }
        if (fault == eFault::HoldUp)
            HeldUp = [this, path, isDeveloper, request] { Run(path, isDeveloper, request); };
        if (fault == eFault::Lose || fault == eFault::HoldUp || fault == eFault::Status) {
            result.Note = EnumName(fault);
        } else {
            result = Run(path, isDeveloper, request);
            const std::string before = std::exchange(LastText, result.Text);
            if (fault == eFault::Twice) result.Text = before;
            if (fault == eFault::OldNumber) result.Text = WithoutNumber(result.Text);
        }
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(delay));
    Send(result, fault, request, response);

    if (Options.Quiet) return;
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
    std::printf("%s  %-34s %s, %.0f ms\n", DateTime::UtcNow().ToDeviceClock().Text("HH:mm:ss").c_str(),
                path.c_str(), result.Note.c_str(), took.count());
    std::fflush(stdout);
}

GameServer::State::Result GameServer::State::Run(const std::string& path, bool isDeveloper,
                                                 const httplib::Request& request) {
    if (path == "Remote/GetRemoteConfig") return {Envelope({ePacketType::GetRemoteConfig, ToJson(Config)}), "ok"};

    const std::string token = request.get_header_value("authorization");
    if (token.size() < ShortestToken) return Refuse(eErrorCode::FailAuthenticated);
    auto player = Accounts.Find(token);
    const bool isLogin = path == "Account/Login";
    // Who deletes once more has missed the first answer, and still has a sign-in to give up.
    const bool needsAccount = !isLogin && path != "Account/Create" && path != "Account/Delete";
    if (!player && needsAccount) return Refuse(eErrorCode::FailAuthenticatedInvalidUser);
    const int64_t now = Switches.Now();
    const std::string device = Sha256::Of(request.get_header_value("duid"));
    const std::string session = request.get_header_value("session");
    if (!player) {
        player = {0, NewAccount(now)};
        player->Account.Device = device;
    }
    if (!isLogin && player->Account.Device != device) return Refuse(eErrorCode::FailDUID_Different);
    // A banned player still gets the account, which tells why.
    if (player->Account.Ban > 0 && !isLogin && path != "Account/Get")
        return Refuse(eErrorCode::FailAuthenticatedInvalidUser);

    const auto body = request.body.empty() ? std::optional(Json(Json::Kind::Object)) : Json::Parse(request.body);
    if (!body) return Refuse(eErrorCode::DevError);
    // The same numbered request again: its first answer got lost on the way. Who asks has been looked at; what
    // else may stand in the way by now doesn't undo what was done.
    const int32_t number = NumberOf(*body);
    const std::string& last = player->Account.Session;
    const bool hasSession = !session.empty() && !last.empty();  // older games and accounts know of none
    const std::string signIn = hasSession ? session : std::to_string(player->Account.SignIns);
    const std::string key = number ? Sha256::Of(signIn + " " + path + " " + request.body) : "";
    const std::string who =
        player->Number ? "player " + std::to_string(player->Number) + ": " : std::string("new player: ");
    if (auto answer = number ? Accounts.AnswerTo(player->Number, key) : std::nullopt) {
        if (answer->empty()) return Refuse(eErrorCode::DevError);
        return {std::move(*answer), who + "ok, again"};
    }
    // It doesn't know of the last sign-in, so it may have been held up since before. Who is there to hear the
    // answer asks again. Only a sign-in on the same device needn't know: it ends no game but its own.
    const bool isElsewhere = player->Account.Device != device;
    if (hasSession && session != last && (!isLogin || isElsewhere))
        return {Envelope(RefusalFor(eErrorCode::DevError)), who + "before the last sign-in", last};
    if (!Config.Live && !isDeveloper) return Refuse(eErrorCode::FailRemoteConfigShutdownServer);
    if (const auto code = Switches.Refusal()) return Refuse(*code);

    const bool isOvertaken = number > 0 && number <= player->Account.PID;
    // The game knows of later changes: this account was set back to a backup, or has signed in with a copy of the
    // game's data. It goes on behind them, so that no number comes twice, and leaves one out, which lets the game
    // fetch the account.
    if (number > player->Account.PID + 1) player->Account.PID = number;

    Change change(player->Account, now);
    change.IsDeveloper = isDeveloper;
    change.IsOvertaken = isOvertaken;
    change.Leaderboard = [this](int32_t board) { return Accounts.Best(board); };
    change.OwnEntry = [this, &player](int32_t board) { return Accounts.EntryOf(player->Number, board); };
    if (isLogin || path == "Account/Get") Switches.GiveProgress(change);
    if (isLogin || path == "Account/Get" || path == "Mail/GetList") Switches.DeliverMail(change);
    const Answer answer = Carry(path, *body, change);
    std::string text = Envelope(answer);
    if (answer.Error != eErrorCode::None) return {std::move(text), who + EnumName(answer.Error)};
    if (change.DeletesAccount)
        Accounts.Delete(player->Number);
    else
        Accounts.Save({*player, token, change.Scores, key, number ? text : ""});
    if (isLogin && HeldUp) std::exchange(HeldUp, nullptr)();
    return {std::move(text), who + "ok", isLogin ? player->Account.Session : ""};
}

void GameServer::State::Send(Result result, eFault fault, const httplib::Request& request,
                             httplib::Response& response) {
    if (fault == eFault::Status) {
        response.status = 500;
        return;
    }
    std::string text = std::move(result.Text);
    if (!result.Session.empty()) response.set_header("session", result.Session);
    if (fault == eFault::NotJson) text = "<html>Welcome to our wireless network</html>";

    const bool isPacked =
        text.size() >= WorthPacking && request.get_header_value("Accept-Encoding").starts_with("gzip");
    if (isPacked) text = Gzip(text);
    if (isPacked || fault == eFault::BrokenGzip) response.set_header("body-encoding", "gzip");

    const size_t size = text.size();
    const bool breaks = fault == eFault::Lose || fault == eFault::HoldUp || fault == eFault::Cut;
    const size_t sent = breaks ? size / 2 : size;
    // Handed over piece by piece, as the library would pack a whole body in its own way.
    response.set_content_provider(size + breaks, "application/json",
                                  [text = std::move(text), sent](size_t from, size_t, httplib::DataSink& sink) {
                                      return from < sent && sink.write(text.data() + from, sent - from);
                                  });
}

// "/test/fault" {"Fault":"Cut","Times":2,"Seconds":1}, "/test/config" with the fields of the configuration, and
// those of TestSwitches.
void GameServer::State::HandleTest(const httplib::Request& request, httplib::Response& response) {
    FaultSwitch wanted;
    std::lock_guard lock(Mutex);
    FieldReader reader("", FieldReader::Unknown::Fault);
    const auto body = Json::Parse(request.body);
    if (!body)
        reader.Fault("no JSON");
    else if (request.matches[1] == "config")
        ReadJson(Config, *body, reader);
    else if (request.matches[1] == "fault")
        ReadJson(wanted, *body, reader);
    else if (!Switches.Set(request.matches[1].str(), *body, reader))
        reader.Fault("there is no such switch");
    if (request.matches[1] == "fault") Break(wanted);
    if (!reader.Ok()) {
        response.status = 400;
        response.set_content(reader.Faults().front() + "\n", "text/plain");
    }
}
