/*
 * Decodes UTF-8 one sign at a time and looks each sign up in tables of inclusive ranges.
 * IsInKnownScripts walks the text with SignAt; broken bytes come back as 0, which no range
 * contains, so they fail the lookup like a sign of any other script. An empty text passes.
 */
#include "engine/base/Scripts.h"

#include <algorithm>
#include <bit>

namespace {

bool IsInAScript(char32_t sign) {
    using enum eScript;
    const auto holds = [sign](SignRange range) { return range.First <= sign && sign <= range.Last; };
    for (const eScript script : {Latin, Hangul, Kana, Han})
        if (std::ranges::any_of(SignsOf(script), holds)) return true;
    return false;
}

}  // namespace

char32_t SignAt(std::string_view text, size_t& at) {
    const auto first = static_cast<unsigned char>(text[at++]);
    // The leading ones give the length: 0xE2 has three, so three bytes. None means ASCII, a single
    // one a byte that continues another sign.
    const auto bytes = size_t(std::countl_one(first));
    if (bytes == 0) return first;
    if (bytes == 1 || bytes > 4 || bytes - 1 > text.size() - at) return 0;

    // For E2 82 AC the mask 0x0F leaves 2, then come 0x82 and 0x20AC.
    char32_t sign = first & (0x7F >> bytes);
    for (const char byte : text.substr(at, bytes - 1)) {
        if (!ContinuesSign(byte)) return 0;
        sign = sign << 6 | (byte & 0x3F);
    }
    // Skips the rest once all of it has passed; after a failure reading resumes right behind the
    // first byte.
    at += bytes - 1;
    return sign;
}

std::span<const SignRange> SignsOf(eScript script) {
    // With punctuation, arrows, shapes and full-width forms.
    static constexpr SignRange latin[] = {
        {0x20, 0x24f}, {0x2000, 0x22ff}, {0x2460, 0x27bf}, {0x3000, 0x303f}, {0xff00, 0xffef}};
    static constexpr SignRange hangul[] = {{0x1100, 0x11ff}, {0x3130, 0x318f}, {0xac00, 0xd7a3}};
    static constexpr SignRange kana[] = {{0x3040, 0x30ff}, {0x31f0, 0x31ff}};
    static constexpr SignRange han[] = {{0x4e00, 0x9fff}, {0xf900, 0xfaff}};
    switch (script) {
    case eScript::Latin: return latin;
    case eScript::Hangul: return hangul;
    case eScript::Kana: return kana;
    case eScript::Han: return han;
    }
    return {};
}

bool IsInKnownScripts(std::string_view text) {
    for (size_t at = 0; at < text.size();)
        if (!IsInAScript(SignAt(text, at))) return false;
    return true;
}
