#include "engine/base/NameOrder.h"

#include <cstdint>

namespace {

// Bytes of UTF-8 stand in the order of their code points. Capitals lie 32 before their small letters.
int Folded(std::string_view text, size_t at) {
    const int byte = uint8_t(text[at]);
    const bool accented =
        at > 0 && uint8_t(text[at - 1]) == 0xC3 && byte <= 0x9E && byte != 0x97;  // À to Þ, not ×
    return accented || (byte >= 'A' && byte <= 'Z') ? byte + 32 : byte;
}

}  // namespace

bool NameIsBefore(std::string_view a, std::string_view b) {
    for (size_t at = 0; at < a.size() && at < b.size(); at++)
        if (Folded(a, at) != Folded(b, at)) return Folded(a, at) < Folded(b, at);
    return a.size() < b.size();
}
