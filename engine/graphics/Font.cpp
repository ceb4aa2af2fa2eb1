/*
 * Loads a typeface from memory, turns text into glyph numbers and pen movements with HarfBuzz, and
 * draws glyphs with FreeType into the shared atlas when they are first needed. Each cached glyph
 * remembers the atlas renewal it was drawn in; when that number is out of date, Find draws it
 * again. The caches change inside const methods and the buffer, library and atlas are shared
 * without locks, so use fonts from one thread at a time.
 */
#include "engine/graphics/Font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H

#include "engine/graphics/GlyphAtlas.h"

namespace {

// One count for all fonts, so that Changes can tell of a new fallback anywhere.
uint32_t fallbackChanges = 0;

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// Load sets the shaper's scale to 65536 for one text size, so an advance of 32768 becomes 0.5.
constexpr float Step = 1.f / 65536;  // of what the shaper counts in

}  // namespace

// FreeType and HarfBuzz read File in place: it has to stay unchanged and outlive both. The
// destructor's body runs before the members go, so File is still there when they are released.
struct Font::Face {
    std::vector<uint8_t> File;
    FT_Face Type = nullptr;
    hb_font_t* Shaper = nullptr;
    hb_buffer_t* Buffer = hb_buffer_create();

    ~Face() {
        hb_buffer_destroy(Buffer);
        hb_font_destroy(Shaper);
        FT_Done_Face(Type);
    }
};

Font::Font() : _face(std::make_unique<Face>()) {}
// Stands here because Face is complete only in this file.
Font::~Font() = default;

std::shared_ptr<Font> Font::Load(std::vector<uint8_t> file) {
    std::shared_ptr<Font> font(new Font);
    Face& made = *font->_face;
    // Moved in before any pointer to its bytes is taken.
    made.File = std::move(file);
    const auto size = made.File.size();
    if (FT_New_Memory_Face(Library(), made.File.data(), FT_Long(size), 0, &made.Type) != 0) return nullptr;
    FT_Set_Pixel_Sizes(made.Type, 0, GlyphAtlas::Em);

    hb_blob_t* blob = hb_blob_create(reinterpret_cast<const char*>(made.File.data()), unsigned(size),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shape = hb_face_create(blob, 0);
    made.Shaper = hb_font_create(shape);
    hb_font_set_scale(made.Shaper, 65536, 65536);
    // The font keeps its own reference to the face, and the face to the blob, so ours can go.
    hb_face_destroy(shape);
    hb_blob_destroy(blob);

    font->_ascent = float(made.Type->ascender) / float(made.Type->units_per_EM);
    // Fonts give the descender as negative below the base line; ours counts downward.
    font->_descent = -float(made.Type->descender) / float(made.Type->units_per_EM);
    return font;
}

void Font::SetFallbacks(std::vector<std::shared_ptr<const Font>> fallbacks) const {
    _fallbacks = std::move(fallbacks);
    // These may point to glyphs of the former fallbacks, which may be gone by now. The font's own
    // glyphs remain valid.
    _plain = {};
    fallbackChanges++;
}

uint32_t Font::Changes() { return fallbackChanges + GlyphAtlas::Renewals(); }

bool Font::Has(char32_t sign) const { return FT_Get_Char_Index(_face->Type, sign) != 0; }

// Asks one level deep: the fallbacks of a fallback aren't tried. When nobody has the sign, this
// font draws its mark for a missing one.
const Font& Font::For(char32_t sign) const {
    if (Has(sign)) return *this;
    for (const auto& fallback : _fallbacks)
        if (fallback && fallback->Has(sign)) return *fallback;
    return *this;
}

void Font::Shape(std::string_view text, uint32_t from, uint32_t to, std::vector<Shaped>& result) const {
    // Two letters drawn as one would break typewriters and colours inside words.
    static const hb_feature_t plain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u},
                                         {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0u}};
    hb_buffer_t* buffer = _face->Buffer;
    hb_buffer_clear_contents(buffer);
    // Passes the whole text along with the range, so the shaper sees the neighbours and counts
    // places in bytes from the start of the text, not of the range.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), from, int(to - from));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(_face->Shaper, buffer, plain, 2);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // Added behind what result already holds. In text from right to left the byte places go down.
    for (unsigned i = 0; i < count; i++)
        result.push_back({infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) * Step,
                          Vec2{float(places[i].x_offset), float(places[i].y_offset)} * Step});
}

const Glyph& Font::Find(uint32_t number) const {
    // References into an unordered_map survive later insertions, which is why _plain can keep
    // pointers to them.
    Glyph& glyph = _glyphs[number];
    if (glyph.Renewal != GlyphAtlas::Renewals()) DrawGlyph(number, glyph);
    return glyph;
}

const Glyph& Font::FindPlain(char ascii) const {
    // For ASCII only: the mask keeps the index inside the table, but a higher value would share
    // the slot of another sign.
    const Glyph*& found = _plain[size_t(ascii) & 127];
    if (!found || found->Renewal != GlyphAtlas::Renewals()) {
        const Font& font = For(char32_t(ascii));
        found = &font.Find(FT_Get_Char_Index(font._face->Type, FT_ULong(ascii)));
    }
    return *found;
}

void Font::DrawGlyph(uint32_t number, Glyph& glyph) const {
    constexpr float pixel = 1.f / GlyphAtlas::Em;
    constexpr int spread = GlyphAtlas::Spread;
    GlyphAtlas& atlas = GlyphAtlas::Current();
    // Set before anything can fail, so a broken or blank sign isn't tried again until the next
    // renewal.
    glyph.Renewal = GlyphAtlas::Renewals();
    if (FT_Load_Glyph(_face->Type, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return;
    const FT_GlyphSlot slot = _face->Type->glyph;
    glyph.Advance = float(slot->linearHoriAdvance) / 65536 * pixel;
    // A space ends here, with an advance but no texels.
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.width == 0) return;

    const int width = int(slot->bitmap.width), height = int(slot->bitmap.rows);
    std::vector<uint8_t> coverage(size_t(width) * height);
    // Rows in the bitmap can be padded, while Add expects them packed.
    for (int y = 0; y < height; y++)
        std::copy_n(slot->bitmap.buffer + ptrdiff_t(y) * slot->bitmap.pitch, width, &coverage[size_t(y) * width]);
    const GlyphAtlas::Place place = atlas.Add(coverage, width, height);
    // Add may have renewed the atlas, and the number from above would then be out of date.
    glyph.Renewal = GlyphAtlas::Renewals();
    glyph.Texel = {float(place.X), float(place.Y)};
    glyph.Texels = {float(width + 2 * spread), float(height + 2 * spread)};
    // bitmap_top counts up from the base line to the upper edge, so the lower one is a height
    // further down, and the border added by the atlas lies below that.
    glyph.Low = Vec2{float(slot->bitmap_left - spread), float(slot->bitmap_top - height - spread)} * pixel;
    glyph.High = glyph.Low + glyph.Texels * pixel;
}
