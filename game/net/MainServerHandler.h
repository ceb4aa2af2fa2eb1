#pragma once

#include <memory>

#include "engine/base/Reactive.h"
#include "game/net/Packets.h"
#include "game/net/WebServerHandler.h"

class App;
class IAccount;
class IConfirmBox;
class ITokenSource;

ENUM(eMainServerType, int32_t, Local = 0, Localtunnel, Real)

// Where this build of the game finds its server. The addresses end in "/".
struct ServerSettings {
    eMainServerType MainServerType = eMainServerType::Local;
    std::string LocalTunnelURL;
    std::string RealURL;

    std::string BaseURL() const;
};

// The game server, as everybody in the game talks to it:
//
//     const auto reply = co_await server.Send(CS_CharacterChangeTitle{.Group = hero, .Title = title});
class MainServerHandler : public WebServerHandler {
public:
    MainServerHandler(const ServerSettings& settings, Device& device, App& app, IAccount& account,
                      ITokenSource& tokens, IConfirmBox& box);

    // There is always a reply, and the account has changed when it comes. Whatever went wrong stands in its Error,
    // which ErrorHandling shows.
    template <class CS>
    Task<typename CS::Reply> Send(const CS& request, eSend how = CS::How) {
        using SC = CS::Reply;
        return Expect<SC>(
            SendAsync({CS::Path, SC::Type, CS::IsNumbered, CS::LeavesDoubt}, ToJson(request.Body()), how));
    }

    // Tells every reply that succeeded, after the account has changed and before whoever asked goes on.
    ReactiveCommand<ISC_Common> WhenReply;

    // Tells the player what went wrong and ends when that was confirmed. After some errors the game ends as well.
    Task<> ErrorHandling(int32_t error);

    // The server may have made a change that the account lacks: nobody knows what became of a request, or a reply
    // has skipped a number. It lasts until the whole account has come.
    bool IsAccountInDoubt() const { return _lastCertain.has_value(); }
    // Fetches the account then. True when it brought a change that the player hasn't seen. He is told of no
    // failure, unless the account was deleted: then the game ends. On a silent line he goes on at once; with
    // Resend he waits again, and sees to a lost connection.
    Task<bool> SettleDoubtAsync(eSend how = eSend::Once);
    // For a while after a long wait in vain.
    bool IsSilent() const;

private:
    // What a request is, apart from its body.
    struct Kind {
        const char* Path;
        ePacketType Answer;
        bool IsNumbered, LeavesDoubt;
    };
    struct Call;

    static int32_t ErrorOf(const ISC_Common& failure);

    template <class SC>
    static Task<SC> Expect(Task<std::unique_ptr<ISC_Common>> sending) {
        const auto reply = co_await std::move(sending);
        if (auto* expected = dynamic_cast<SC*>(reply.get())) co_return std::move(*expected);
        SC failed;
        failed.Error = ErrorOf(*reply);
        co_return failed;
    }
    Task<std::unique_ptr<ISC_Common>> SendAsync(Kind kind, Json body, eSend how);
    Call Write(Kind kind, Json body, eSend how) const;
    Task<std::unique_ptr<ISC_Common>> AskAsync(Call& call);
    Task<std::unique_ptr<ISC_Common>> ExchangeAsync(Call& call, std::string token, double limit);
    std::unique_ptr<ISC_Common> PacketHandling(Call& call, const WebReply& reply, double leftAt);
    void DoubtSince(int32_t number) { _lastCertain = _lastCertain.value_or(number); }

    const std::string _baseURL;
    App& _app;
    IAccount& _account;
    ITokenSource& _tokens;
    IConfirmBox& _box;
    std::string _session = "none";        // the server's name for the sign-in, which each request bears
    std::optional<int32_t> _lastCertain;  // while in doubt: the number of the last change before it
    double _silentUntil = 0;              // on the device's clock
};
