#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/net/PacketTypes.h"

class IAccount;
struct ISC_Common;

// Reads the text of a reply, changes the account as it says and gives the reply. One that reports an error, or is
// not newer than the last one applied, changes nothing. A text that doesn't fit its class is no reply at all:
// nothing is applied, and the reason stands in fault.
//
// requestTime is when the request was made, on the device's clock: the server's time belongs to that moment.
std::unique_ptr<ISC_Common> HandleReply(ePacketType type, std::string_view text, double requestTime,
                                        IAccount& account, std::string& fault);

inline bool TellsServerTime(ePacketType type) {
    return type == ePacketType::Login || type == ePacketType::AccountGet || type == ePacketType::GetTime;
}
