#pragma once

#include <algorithm>
#include <span>
#include <string_view>

// Texts are UTF-8: a sign takes up to four bytes.
constexpr bool ContinuesSign(char byte) { return (byte & 0xC0) == 0x80; }
constexpr int CountSigns(std::string_view text) { return int(std::ranges::count(text, false, ContinuesSign)); }
// The sign that begins at this byte, which moves on to the next one; 0 for a byte that begins none.
char32_t SignAt(std::string_view text, size_t& at);

// The scripts that fonts are cut to. A sign outside of them is drawn as nothing.
enum class eScript { Latin, Hangul, Kana, Han };

struct SignRange {
    char32_t First, Last;
};
std::span<const SignRange> SignsOf(eScript script);

// Each sign belongs to one of them. False too for what is no UTF-8.
bool IsInKnownScripts(std::string_view text);
