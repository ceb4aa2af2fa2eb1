#pragma once

#include <string>
#include <string_view>

// Like that of any store, a receipt of the local one tells in which currency it was paid. So the local game server
// knows whose country's rules hold.
inline std::string ReceiptOf(const std::string& currencyCode, const std::string& secret) {
    return currencyCode + " " + secret;
}
inline bool IsPaidInYen(std::string_view receipt) { return receipt.starts_with("JPY "); }
