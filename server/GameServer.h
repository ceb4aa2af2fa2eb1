#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/base/fields/Enum.h"
#include "game/net/PacketTypes.h"

// What can go wrong on the way, for tests.
ENUM(eFault, int32_t, None = 0,
     Delay,       // the answer takes its time
     Lose,        // the request never arrives
     HoldUp,      // it gets no answer, and arrives right behind the next sign-in, or when the next fault is set
     Cut,         // it is carried out, but the answer breaks off in the middle
     Status,      // an HTTP error
     BrokenGzip,  // carried out; the answer can't be unpacked
     NotJson,     // carried out; somebody on the way answers with a page of his own
     OldNumber,   // carried out; the answer claims to be older than all before
     Twice)       // carried out; the answer is once more the one of the request before

// The game server, as one process for one machine: it hands out the content and keeps the accounts. The tables
// have to be loaded before it starts.
class GameServer {
public:
    struct Options {
        std::string Host = "127.0.0.1";
        int Port = 5000;  // 0: any that is free
        std::filesystem::path Content, Accounts;
        // Lets requests to "/test/..." break things and set what the configuration says.
        bool TakesTestRequests = false;
        bool Quiet = false;
    };
    explicit GameServer(const Options& options);
    ~GameServer();

    int Port() const;

    // The next requests fail in this way. Seconds are for Delay.
    void Break(eFault fault, int times = 1, double seconds = 1);
    // Sets the server's clock ahead, where it stands from then on.
    void PassTime(int64_t milliseconds);

private:
    struct State;
    std::unique_ptr<State> _state;
};
