/*
 * Reads a colour from text by trying the style's own colours, then the plain names, then
 * hexadecimal digits after "#". The first match wins, so the style can replace a plain name. Text
 * that fits none gives nothing.
 */
#include "engine/base/ColorText.h"

#include <charconv>
#include <utility>

#include "engine/base/fields/Fields.h"

namespace {

constexpr std::pair<std::string_view, uint32_t> ColorNames[] = {
    {"black", 0x000000},  {"blue", 0x0000FF}, {"brown", 0xA52A2A},   {"cyan", 0x00FFFF},
    {"green", 0x008000},  {"grey", 0x808080}, {"magenta", 0xFF00FF}, {"orange", 0xFFA500},
    {"purple", 0x800080}, {"red", 0xFF0000},  {"white", 0xFFFFFF},   {"yellow", 0xFFFF00},
};

}  // namespace

std::optional<Color> ReadColor(std::string_view text) {
    if (const Color* own = FindColor(text)) return *own;
    for (const auto& [name, rgb] : ColorNames)
        if (name == text) return Color::Hex(rgb);
    if (!text.starts_with('#')) return {};
    text.remove_prefix(1);
    uint32_t digits = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), digits, 16);
    // Rejects what is left over, as in "#12x", and an empty or too large number.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // Spreads a single digit over 0 to 1: in "#F80" the 8 gives 8 / 15, the same as 0x88 / 255.
    const auto one = [&](int at) { return float(digits >> at & 15) / 15; };
    switch (text.size()) {
    case 3: return Color{one(8), one(4), one(0), 1};
    case 4: return Color{one(12), one(8), one(4), one(0)};
    case 6: return Color::Hex(digits);
    case 8: return Color::Hex(digits >> 8, float(digits & 255) / 255);
    default: return {};
    }
}
