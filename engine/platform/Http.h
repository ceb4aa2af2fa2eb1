#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Task.h"

struct HttpHeader {
    std::string Name, Value;
};

// What is held in memory breaks off beyond this, and so must whatever unpacks it: nothing of ours comes near.
constexpr size_t LargestReply = 4 << 20;
// Bytes a second. What comes more slowly is of no use to anybody.
constexpr int SlowestTransfer = 1000;

struct HttpRequest {
    std::string Url;
    std::vector<HttpHeader> Headers;  // sent in this order
    std::optional<std::string> Body;  // raw bytes; with one it is a POST, else a GET
    double Limit = 20;                // seconds for all of it; 0 = none
    double SilenceLimit = 0;          // seconds in which nothing comes, or too slowly; 0 = none

    // For what is too long to hold: gets the body piece by piece, on another thread. False ends the transfer.
    std::function<bool(int status, std::string_view piece)> Receive;
};

enum class eHttp { NoConnection, ErrorStatus, TooLong, Delivered };

struct HttpReply {
    eHttp Outcome = eHttp::NoConnection;
    int Status = 0;
    bool TimedOut = false;  // one of the limits ended it
    std::vector<HttpHeader> Headers;
    std::string Body;    // as it came: nothing is unpacked
    std::string Reason;  // of this outcome, for the log

    // Empty when there is none. Case of the name doesn't matter.
    std::string_view Header(std::string_view name) const;
};

// Never fails: what went wrong stands in the reply. The end of the scope ends the transfer.
Task<HttpReply> SendAsync(HttpRequest request, Scope& scope);

// How many have been sent whose replies are not yet on their way to a frame.
int RequestsUnderWay();
