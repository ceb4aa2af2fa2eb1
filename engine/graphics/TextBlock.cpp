#include "engine/graphics/TextBlock.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>

#include "engine/base/ColorText.h"
#include "engine/base/Scripts.h"
#include "engine/base/Text.h"
#include "engine/base/fields/Fields.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/GlyphAtlas.h"
#include "engine/graphics/VertexKind.h"

namespace {

// --- Tags ---

// A size, or a percentage of the text's own one.
std::optional<float> ReadSize(std::string_view text, float base) {
    const bool share = text.ends_with('%');
    if (share) text.remove_suffix(1);
    const auto size = ParseNumber<float>(text);
    if (!size || *size <= 0 || *size > 10000) return {};
    return share ? base * *size / 100 : *size;
}

// What tags have switched on. The latest of a kind counts.
struct Marks {
    std::vector<Color> Colors;
    std::vector<float> Sizes;
    int Italics = 0;

    // False when it is none of our tags: then it is shown as written.
    bool Apply(std::string_view tag, float base, float scale) {
        const auto is = [&](std::string_view name) {
            return tag.starts_with(name) && (tag.size() == name.size() || tag[name.size()] == '=');
        };
        const auto drop = [](auto& list) {
            if (!list.empty()) list.pop_back();
            return true;
        };
        if (is("/color")) return drop(Colors);
        if (is("/size")) return drop(Sizes);
        if (is("/i")) {
            Italics = std::max(0, Italics - 1);
            return true;
        }
        if (tag == "i") {
            Italics++;
            return true;
        }
        if (tag.starts_with("color=")) {
            const auto color = ReadColor(tag.substr(6));
            if (color) Colors.push_back(*color);
            return bool(color);
        }
        if (tag.starts_with("size=")) {
            const auto size = ReadSize(tag.substr(5), base);
            if (size) Sizes.push_back(*size * scale);
            return bool(size);
        }
        return false;
    }
};

// --- Where lines may break ---

// Chinese and Japanese are written without blanks and break anywhere; Korean breaks between words.
bool BreaksFreely(char32_t sign) {
    return (sign >= 0x2E80 && sign < 0xAC00) || (sign >= 0xF900 && sign < 0xFB00) ||
           (sign >= 0xFF00 && sign < 0xFFE0) || (sign >= 0x20000 && sign < 0x40000);
}
bool IsOneOf(std::u32string_view signs, char32_t sign) { return signs.contains(sign); }
bool MustNotBegin(char32_t sign) {
    return IsOneOf(U"、。，．・：；？！…‥ー々〜～→ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ）」』】〕》〉”’％",
                   sign) ||
           IsOneOf(U".,:;?!)]}%", sign);
}
bool Opens(char32_t sign) { return IsOneOf(U"（「『【〔《〈“‘([{", sign); }
bool MustNotEnd(char32_t sign) { return Opens(sign) || IsOneOf(U"第以", sign); }

bool IsNumber(char32_t sign) {
    return (sign >= '0' && sign <= '9') || (sign >= U'０' && sign <= U'９') ||
           IsOneOf(U"一二三四五六七八九十百千万萬", sign);
}
bool IsKatakana(char32_t sign) { return sign >= U'ァ' && sign <= U'ー' && sign != U'・'; }

// From a place where no line may end to one where it likes to.
enum class eBreak { Never, InWord, Fine };

// Given the two signs before the place and the two after it, 0 where the paragraph ends.
eBreak BreakBetween(char32_t last, char32_t before, char32_t after, char32_t next) {
    const bool isSeconds = after == 's' && (next == 0 || next == ' ' || MustNotBegin(next));
    if (before == ' ') return IsNumber(last) && isSeconds ? eBreak::Never : eBreak::Fine;  // 2 s
    if (!BreaksFreely(before) && !BreaksFreely(after)) return eBreak::Never;
    if (MustNotBegin(after) || MustNotEnd(before)) return eBreak::Never;
    if (IsNumber(before)) return eBreak::Never;                                 // 3回
    if (IsNumber(last) && IsOneOf(U"間目類階鐘", after)) return eBreak::Never;  // 3秒間
    return IsKatakana(before) && IsKatakana(after) ? eBreak::InWord : eBreak::Fine;
}

bool IsHiragana(char32_t sign) { return sign >= U'ぁ' && sign <= U'ゟ'; }
// お茶, ご褒美
bool IsPrefix(char32_t sign, char32_t next) { return IsOneOf(U"おご", sign) && !IsHiragana(next); }
// 書き込む, 入れ替わる
bool IsStem(char32_t sign, char32_t next) {
    return IsOneOf(U"きぎしちりみびけげせべめれえ", sign) && !IsHiragana(next) && !IsKatakana(next);
}

// How much it disturbs who reads Chinese or Japanese when a line ends here. A line that is left empty counts 1.
float DisturbanceAt(char32_t before, char32_t after, char32_t next) {
    constexpr float sentence = 0, clause = 0.1f, phrase = 0.25f, stem = 0.5f, word = 0.8f;
    if (IsOneOf(U"」』）”’", before)) return IsHiragana(after) ? word : phrase;
    if (IsOneOf(U"。！？…!?.", before)) return sentence;
    if (IsOneOf(U"、，：；・,:;", before)) return clause;
    if (before == ' ' || before == U'を' || Opens(after) || IsPrefix(after, next)) return phrase;
    // Particles and endings are written in hiragana, and what follows them mostly isn't.
    const bool hasEnded = (IsHiragana(before) || before == U'的') && !IsHiragana(after);
    if (!hasEnded || IsPrefix(before, after)) return word;
    return IsStem(before, after) ? stem : phrase;
}

constexpr float Slant = 0.2f;
constexpr float BoldWidth = 0.018f;  // to each side, as a share of the size
// Chinese, Japanese and Korean come from faces that are bold already: widened, their strokes would run together.
constexpr char32_t FirstDenseSign = 0x2E80;

// One way to draw all signs of a text: themselves or their outline.
struct Layer {
    float Widen = 0;  // beyond the sign's own edge, as a share of the size
    std::optional<uint32_t> Color;

    uint32_t Effect() const {
        const float edge = 0.5f - Widen * GlyphAtlas::Em / (2 * GlyphAtlas::Spread);
        return uint32_t(eVertexKind::Glyph) | uint32_t(std::clamp(edge, 0.02f, 1.f) * 255 + 0.5f) << 24;
    }
    // How much of the field around the sign can be left away, in pixels of the atlas.
    float Trim() const { return std::max(0.f, GlyphAtlas::Spread - Widen * GlyphAtlas::Em - 2); }
};

void Write(Quad& quad, const Glyph& glyph, Vec2 pen, float size, float slant, float trim, uint32_t color,
           uint32_t effect) {
    const float cut = trim / GlyphAtlas::Em;
    const Vec2 low = pen + Vec2{glyph.Low.X + cut, glyph.Low.Y + cut} * size;
    const Vec2 high = pen + Vec2{glyph.High.X - cut, glyph.High.Y - cut} * size;
    const float lowSlant = (low.Y - pen.Y) * slant, highSlant = (high.Y - pen.Y) * slant;
    const Vec2 from{glyph.Texel.X + trim, glyph.Texel.Y + glyph.Texels.Y - trim};
    const Vec2 to{glyph.Texel.X + glyph.Texels.X - trim, glyph.Texel.Y + trim};
    quad[0] = {{low.X + lowSlant, low.Y}, from, color, effect};
    quad[1] = {{low.X + highSlant, high.Y}, {from.X, to.Y}, color, effect};
    quad[2] = {{high.X + highSlant, high.Y}, to, color, effect};
    quad[3] = {{high.X + lowSlant, low.Y}, {to.X, from.Y}, color, effect};
}

}  // namespace

struct TextBlock::Sign {
    const Glyph* Shape = nullptr;  // none: a line break
    char32_t Code = 0;
    int Number = 0;  // among the visible ones
    float Advance = 0, Size = 0;
    Vec2 Pen{};
    uint32_t Color = 0;
    bool Italic = false;
};

struct TextBlock::Line {
    size_t First, End;
    float Width;        // without blanks at its end
    float Size;         // of its largest sign
    bool Torn = false;  // ends inside a word
};

void TextBlock::Set(std::string_view text, const TextStyle& style, Vec2 area) {
    if (_changes == Font::Changes() && text == _text && area == _area && style == _style) return;
    _text = text;
    if (!(style == _style)) _style = style;
    _area = area;
    Layout();
    // The atlas may have begun anew on the way.
    if (_changes != Font::Changes()) Layout();
}

Vec2 TextBlock::Measure(std::string_view text, const TextStyle& style, float width) {
    TextBlock block;
    TextStyle plain = style;
    plain.SmallestSize = 0;
    plain.Overflow = eTextOverflow::Overflow;
    block.Set(text, plain, {width, 0});
    return block._size;
}

void TextBlock::Layout() {
    _changes = Font::Changes();
    _numbers.clear();
    _size = {};
    _signs = 0;
    _fontSize = _style.Size;
    if (!_style.Font || _text.empty() || SetNumber()) return;

    auto signs = Shape();
    auto lines = Break(signs);
    const auto fits = [&] {
        const Vec2 size = Extent(lines);
        return size.X <= _area.X + 0.5f && size.Y <= _area.Y + 0.5f;
    };
    while (_style.SmallestSize > 0 && _fontSize > _style.SmallestSize && !fits()) {
        _fontSize = std::max(_style.SmallestSize, std::floor(_fontSize * 0.95f));
        signs = Shape();
        lines = Break(signs);
    }
    if (_style.Overflow != eTextOverflow::Overflow && !fits()) Shorten(signs, lines);
    Place(signs, lines);
    AddQuads(signs);
}

// Numbers change all the time and need none of the rules: their signs stand side by side.
bool TextBlock::SetNumber() {
    static std::vector<Sign> signs;  // keeps its memory
    static std::vector<Line> lines(1);
    if (_text.size() > 16) return false;
    signs.clear();
    const uint32_t color = Pack(_style.Tint);
    float width = 0;
    for (const char sign : _text) {
        const bool unit = sign == '%' || (!signs.empty() && std::string_view("KMGTPE").contains(sign));
        if (!(sign >= '+' && sign <= ':') && !unit) return false;
        // In its place from the start: this runs for every sign of every number, each frame.
        Sign& next = signs.emplace_back();
        next.Shape = &_style.Font->FindPlain(sign);
        next.Number = int(signs.size()) - 1;
        next.Advance = next.Shape->Advance * _fontSize;
        next.Size = _fontSize;
        next.Color = color;
        next.Italic = _style.Italic;
        width += next.Advance;
    }
    lines[0] = {0, signs.size(), width, _fontSize};
    const Vec2 size = Extent(lines);
    const bool free = !_style.Wrap && _style.SmallestSize == 0 && _style.Overflow == eTextOverflow::Overflow;
    if (!free && (size.X > _area.X || size.Y > _area.Y)) return false;
    _signs = int(signs.size());
    Place(signs, lines);
    AddQuads(signs);
    return true;
}

// Reads the tags and finds the shape of every sign.
std::vector<TextBlock::Sign> TextBlock::Shape() {
    std::vector<Sign> signs;
    std::vector<Font::Shaped> shaped;
    Marks marks;
    _signs = 0;

    // Signs from one font, between two tags, are shaped together.
    const Font* font = nullptr;
    size_t first = 0;
    const auto finish = [&](size_t end) {
        if (!font || first == end) return;
        shaped.clear();
        font->Shape(_text, uint32_t(first), uint32_t(end), shaped);
        const float size = marks.Sizes.empty() ? _fontSize : marks.Sizes.back();
        const Color color = marks.Colors.empty() ? _style.Tint : marks.Colors.back();
        uint32_t last = UINT32_MAX;
        for (const Font::Shaped& sign : shaped) {
            if (sign.At != last) _signs++;
            last = sign.At;
            size_t at = sign.At;
            signs.push_back({.Shape = &font->Find(sign.Glyph),
                             .Code = SignAt(_text, at),
                             .Number = _signs - 1,
                             .Advance = sign.Advance * size,
                             .Size = size,
                             .Pen = sign.Offset * size,
                             .Color = Pack(color.WithAlpha(color.A * (marks.Colors.empty() ? 1 : _style.Tint.A))),
                             .Italic = _style.Italic || marks.Italics > 0});
        }
    };

    for (size_t at = 0; at < _text.size();) {
        const size_t start = at;
        if (_style.Tags && _text[at] == '<') {
            const size_t end = _text.find('>', at);
            if (end != _text.npos) {
                Marks changed = marks;
                if (changed.Apply(std::string_view(_text).substr(at + 1, end - at - 1), _style.Size,
                                  _fontSize / _style.Size)) {
                    finish(start);
                    marks = std::move(changed);
                    at = first = end + 1;
                    continue;
                }
            }
        }
        const char32_t code = SignAt(_text, at);
        if (code < ' ') {
            finish(start);
            first = at;
            if (code == '\n') signs.push_back({.Code = code, .Number = _signs, .Size = _fontSize});
            continue;
        }
        const Font* next = font && code == ' ' && font->Has(code) ? font : &_style.Font->For(code);
        if (next == font) continue;
        finish(start);
        first = start;
        font = next;
    }
    finish(_text.size());
    return signs;
}

std::vector<TextBlock::Line> TextBlock::Break(const std::vector<Sign>& signs) const {
    std::vector<Line> lines;
    for (size_t first = 0, end; first <= signs.size(); first = end + 1) {
        for (end = first; end < signs.size() && signs[end].Shape;) end++;
        const float room = _style.Wrap ? _area.X + 0.01f : 1e30f;
        auto paragraph = Fill(signs, first, end, room);
        const bool endsLost = paragraph.back().Width < paragraph.front().Width / 3;
        const bool balances = endsLost || _style.Align == eTextAlign::Center;
        const auto text = std::span(signs).subspan(first, end - first);
        if (paragraph.size() > 1 && std::ranges::any_of(text, BreaksFreely, &Sign::Code))
            paragraph = Phrase(signs, paragraph, room, balances);
        else if (paragraph.size() > 1 && balances)
            paragraph = Balance(signs, paragraph, room);
        std::ranges::copy(paragraph, std::back_inserter(lines));
    }
    return lines;
}

// A last word alone looks lost, and centred lines look best when they are about equally long. So these are, where
// no more are needed for it, and rather end with a sentence than within one.
std::vector<TextBlock::Line> TextBlock::Balance(const std::vector<Sign>& signs, const std::vector<Line>& full,
                                                float room) const {
    constexpr float step = 1 / 16.f, stopIsWorth = 0.25f;  // of the mean length
    const auto count = float(full.size());
    float mean = 0;
    for (const Line& line : full) mean += line.Width / count;
    const auto endsWithStop = [&](const Line& line) {
        size_t end = line.End;
        while (end > line.First + 1 && signs[end - 1].Code == ' ') end--;
        return IsOneOf(U".,:;?!…。、，：；？！」”", signs[end - 1].Code);
    };
    const auto unrest = [&](const std::vector<Line>& lines) {
        float longest = 0, stops = 0;
        for (const Line& line : lines) {
            longest = std::max(longest, line.Width);
            if (&line != &lines.back()) stops += float(endsWithStop(line));
        }
        return longest / mean - stopIsWorth * stops / (count - 1);
    };
    std::vector<Line> best = full;
    for (float width = mean; width < room; width += step * mean) {
        auto lines = Fill(signs, full.front().First, full.back().End, width);
        if (lines.size() == full.size() && std::ranges::none_of(lines, &Line::Torn) &&
            unrest(lines) < unrest(best))
            best = std::move(lines);
    }
    return best;
}

// Chinese and Japanese lines end where a reader pauses, as long as no more of them are needed for it.
std::vector<TextBlock::Line> TextBlock::Phrase(const std::vector<Sign>& signs, const std::vector<Line>& full,
                                               float room, bool balances) const {
    constexpr float anotherLine = 100;
    const size_t first = full.front().First, end = full.back().End;
    float wanted = room;
    if (balances) {
        wanted = 0;
        for (const Line& line : full) wanted += line.Width / float(full.size());
    }

    // Where a line may end, how wide the paragraph is up to there, and which end before it disturbs least.
    struct Place {
        size_t At;
        float Width;
        float Disturbance = HUGE_VALF;
        size_t Before = 0;
    };
    std::vector<Place> places{{first, 0, 0}};
    float width = 0, seen = 0;  // with and without the blanks at its end
    for (size_t i = first + 1; i <= end; i++) {
        const char32_t last = i > first + 1 ? signs[i - 2].Code : 0, before = signs[i - 1].Code;
        width += signs[i - 1].Advance;
        if (before != ' ') seen = width;
        float own = 0;
        if (i < end) {
            const char32_t after = signs[i].Code, next = i + 1 < end ? signs[i + 1].Code : 0;
            if (BreakBetween(last, before, after, next) != eBreak::Fine) continue;
            own = DisturbanceAt(before, after, next);
        }
        Place place{i, width};
        for (size_t from = places.size(); from-- > 0 && seen - places[from].Width <= room;) {
            const float empty = i < end || balances ? 1 - (seen - places[from].Width) / wanted : 0;
            const float all = places[from].Disturbance + anotherLine + own + empty * empty;
            if (all >= place.Disturbance) continue;
            place.Disturbance = all;
            place.Before = from;
        }
        if (place.Disturbance < HUGE_VALF) places.push_back(place);
    }
    // A word may be longer than a line.
    if (places.back().At != end) return balances ? Balance(signs, full, room) : full;

    std::vector<Line> lines;
    for (const Place* place = &places.back(); place->At != first; place = &places[place->Before])
        lines.push_back(LineOf(signs, places[place->Before].At, place->At));
    std::ranges::reverse(lines);
    return lines;
}

// One paragraph, in lines as full as they can be.
std::vector<TextBlock::Line> TextBlock::Fill(const std::vector<Sign>& signs, size_t first, size_t end,
                                             float room) const {
    std::vector<Line> lines;
    const size_t begin = first;
    size_t mayEnd = first, mayTear = first;
    float width = 0;
    const auto finish = [&](size_t at) {
        lines.push_back(LineOf(signs, first, at));
        lines.back().Torn = at < end && at != mayEnd;
        first = mayEnd = at;
        mayTear = std::max(mayTear, at);
        width = 0;
    };
    for (size_t i = first; i < end; i++) {
        const Sign& sign = signs[i];
        if (i > first) {
            const char32_t last = i > begin + 1 ? signs[i - 2].Code : 0;
            const char32_t next = i + 1 < end ? signs[i + 1].Code : 0;
            const eBreak kind = BreakBetween(last, signs[i - 1].Code, sign.Code, next);
            if (kind == eBreak::Fine) mayEnd = i;
            if (kind != eBreak::Never) mayTear = i;
        }
        while (sign.Code != ' ' && width + sign.Advance > room && i > first) {
            // A word that is longer than a line breaks where it must.
            finish(mayEnd > first ? mayEnd : mayTear > first ? mayTear : i);
            for (size_t moved = first; moved < i; moved++) width += signs[moved].Advance;
        }
        width += sign.Advance;
    }
    finish(end);
    return lines;
}

TextBlock::Line TextBlock::LineOf(const std::vector<Sign>& signs, size_t first, size_t end) const {
    Line line{first, end, 0, end == first ? _fontSize : 0};
    float all = 0;
    for (size_t i = first; i < end; i++) {
        all += signs[i].Advance;
        if (signs[i].Code != ' ') line.Width = all;
        line.Size = std::max(line.Size, signs[i].Size);
    }
    return line;
}

Vec2 TextBlock::Extent(const std::vector<Line>& lines) const {
    Vec2 size;
    for (const Line& line : lines) {
        size.X = std::max(size.X, line.Width);
        size.Y += line.Size * _style.LineSpacing;
    }
    size.Y *= _style.Font->Ascent() + _style.Font->Descent();
    return size;
}

// Leaves away what the area has no room for.
void TextBlock::Shorten(std::vector<Sign>& signs, std::vector<Line>& lines) const {
    while (lines.size() > 1 && Extent(lines).Y > _area.Y + 0.5f) lines.pop_back();
    Line& last = lines.back();
    const bool complete = last.End == signs.size() && last.Width <= _area.X + 0.5f;
    signs.resize(last.End);
    if (complete) return;

    const Font& font = _style.Font->For(U'…');
    std::vector<Font::Shaped> shaped;
    font.Shape("…", 0, 3, shaped);
    Sign dots{.Shape = &font.Find(shaped[0].Glyph),
              .Code = U'…',
              .Advance = shaped[0].Advance * _fontSize,
              .Size = _fontSize,
              .Color = Pack(_style.Tint),
              .Italic = _style.Italic};
    float width = dots.Advance;
    for (size_t i = last.First; i < last.End; i++) width += signs[i].Advance;
    while (signs.size() > last.First && (width > _area.X || signs.back().Code == ' ')) {
        width -= signs.back().Advance;
        signs.pop_back();
    }
    dots.Number = signs.empty() ? 0 : signs.back().Number + 1;
    signs.push_back(dots);
    last.End = signs.size();
    last.Width = width;
}

// Puts the lines into the area.
void TextBlock::Place(std::vector<Sign>& signs, const std::vector<Line>& lines) {
    _size = Extent(lines);
    const float free = _area.Y - _size.Y;
    float top = _area.Y - (_style.Row == eTextRow::Top ? 0 : _style.Row == eTextRow::Middle ? free / 2 : free);
    const float ascent = _style.Font->Ascent(), descent = _style.Font->Descent();
    for (const Line& line : lines) {
        const float height = line.Size * (ascent + descent) * _style.LineSpacing;
        const float left = _area.X - line.Width;
        Vec2 pen{_style.Align == eTextAlign::Left     ? 0
                 : _style.Align == eTextAlign::Center ? left / 2
                                                      : left,
                 top - height / 2 - line.Size * (ascent - descent) / 2};
        for (size_t i = line.First; i < line.End; i++) {
            signs[i].Pen += pen;
            pen.X += signs[i].Advance;
        }
        top -= height;
    }
}

void TextBlock::AddQuads(const std::vector<Sign>& signs) {
    const Layer layers[] = {{_style.Outline / _style.Size, Pack(_style.OutlineColor)}, {}};
    const auto shown = std::span(layers).subspan(_style.Outline > 0 ? 0 : 1);

    for (const Sign& sign : signs)
        if (sign.Shape && sign.Shape->Texels.X > 0) _numbers.push_back(sign.Number);
    _quads.resize(_numbers.size() * shown.size());
    Quad* quad = _quads.data();
    for (const Layer& layer : shown) {
        Layer bold = layer;
        bold.Widen += BoldWidth;
        const uint32_t effects[] = {layer.Effect(), bold.Effect()};
        const float trims[] = {layer.Trim(), bold.Trim()};
        for (const Sign& sign : signs) {
            if (!sign.Shape || sign.Shape->Texels.X == 0) continue;
            const bool widens = _style.Bold && sign.Code < FirstDenseSign;
            Write(*quad++, *sign.Shape, sign.Pen, sign.Size, sign.Italic ? Slant : 0, trims[widens],
                  layer.Color.value_or(sign.Color), effects[widens]);
        }
    }
}

void TextBlock::Draw(Painter& painter, Vec2 corner, const Look& look) const {
    const size_t all = _numbers.size();
    if (all == 0) return;
    const auto shown = size_t(std::ranges::lower_bound(_numbers, ShownSigns) - _numbers.begin());
    if (shown == all) return painter.DrawGlyphs(_quads, corner, look);
    for (size_t layer = 0; layer < _quads.size(); layer += all)
        painter.DrawGlyphs({&_quads[layer], shown}, corner, look);
}
