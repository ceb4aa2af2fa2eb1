#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/net/Packets.h"

// What the network knows of the player's account.
class IAccount {
public:
    virtual ~IAccount() = default;

    // The number of the last change that was applied.
    virtual int32_t PID() const = 0;
    // Whether this version of the game is ahead of the live one and talks to the developers' server.
    virtual bool IsDeveloper() const = 0;

    // Reads the text of a reply, changes the account as it says and gives the reply. One that reports an error, or
    // is not newer than the last one applied, changes nothing. A text that doesn't fit its class is no reply at
    // all: nothing is applied, and the reason stands in fault.
    //
    // requestTime is when the request has left, on the device's clock: the server's time belongs to that moment.
    virtual std::unique_ptr<ISC_Common> Take(ePacketType type, std::string_view text, double requestTime,
                                             std::string& fault) = 0;
};
