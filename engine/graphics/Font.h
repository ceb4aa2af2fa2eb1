#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/AssetField.h"
#include "engine/base/math/Math.h"

// One sign of a font, as it lies in the glyph atlas. Lengths are shares of the text's size.
struct Glyph {
    float Advance = 0;
    Vec2 Low, High;        // what it covers, from the pen on the base line
    Vec2 Texel;            // of its upper left corner, in pixels of the atlas
    Vec2 Texels;           // none: nothing to see
    uint32_t Renewal = 0;  // of the atlas that it was drawn into
};

// A typeface. Its signs are drawn from distance fields: crisp at any size, with an outline for little.
class Font {
public:
    static std::shared_ptr<Font> Load(std::vector<uint8_t> file);  // none when it is no font
    ~Font();

    // Who is asked, in this order, for signs that this font lacks. Texts that are shown set themselves anew.
    void SetFallbacks(std::vector<std::shared_ptr<const Font>> fallbacks) const;
    const std::vector<std::shared_ptr<const Font>>& Fallbacks() const { return _fallbacks; }

    // --- For setting texts ---
    float Ascent() const { return _ascent; }
    float Descent() const { return _descent; }  // positive
    bool Has(char32_t sign) const;
    const Font& For(char32_t sign) const;  // itself, or the first fallback that has it

    struct Shaped {
        uint32_t Glyph;
        uint32_t At;  // byte of the text
        float Advance;
        Vec2 Offset;
    };
    void Shape(std::string_view text, uint32_t from, uint32_t to, std::vector<Shaped>& result) const;
    const Glyph& Find(uint32_t glyph) const;  // draws it into the atlas when it isn't there
    const Glyph& FindPlain(char ascii) const;
    static uint32_t Changes();  // of fallbacks anywhere, and renewals of the atlas

private:
    struct Face;
    Font();
    void DrawGlyph(uint32_t number, Glyph& glyph) const;

    std::unique_ptr<Face> _face;
    mutable std::vector<std::shared_ptr<const Font>> _fallbacks;
    float _ascent = 1, _descent = 0.25f;
    mutable std::unordered_map<uint32_t, Glyph> _glyphs;
    mutable std::array<const Glyph*, 128> _plain{};
};

template <>
struct TypeOfField<std::shared_ptr<const Font>> : AssetField<const Font> {};
