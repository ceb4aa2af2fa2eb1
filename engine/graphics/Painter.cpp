/*
 * Collects what is drawn as quads and puts them into an order that takes few draw calls. Each
 * drawing method appends quads, which are then shaped, moved into the view, coloured and clipped,
 * and noted as pieces with a sorting key. Clip, Fade, Group and Canvas change the state until the
 * Inside they return ends; the latter two also sort their pieces and give them one key. Finish()
 * without arguments sorts all pieces and writes indices and batches, and Clear starts the next
 * picture.
 */
#include "engine/graphics/Painter.h"

#include <bit>
#include <cmath>
#include <utility>

#include "engine/graphics/VertexKind.h"

namespace {

constexpr uint32_t White = 0xffffffff;
constexpr uint32_t Revealed = 0xff000000;  // as an effect by itself: a picture as it is

// So many quads in a row without effects are worth a call of their own.
constexpr uint32_t LongRow = 128;
// A piece counts its quads in 16 bits.
constexpr size_t LongestPiece = UINT16_MAX;

uint32_t Byte(float share) { return uint32_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }
Color Unpack(uint32_t c) {
    return {float(c & 255) / 255, float(c >> 8 & 255) / 255, float(c >> 16 & 255) / 255, float(c >> 24) / 255};
}
// Byte by byte. A byte that both have in common stays as it is, so a cut quad keeps the kind in
// its effect.
uint32_t Mix(uint32_t a, uint32_t b, float share) {
    if (a == b) return a;
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8)
        mixed |= uint32_t(Lerp(float(a >> shift & 255), float(b >> shift & 255), share) + 0.5f) << shift;
    return mixed;
}

// The soft edge of something that uncovers itself covers this share of its height. The shader counts in edges,
// from -4 to 5, so that the edge stays soft between corners that are far from it.
constexpr float RevealEdge = 0.3f;
// Uncovers from below. At 0.5 the edge runs from height 0.35, where the shader's count is 1, to
// 0.65, where it is 0; these are stored as 142 and 113. The factor 1 + RevealEdge lets the edge
// leave the top fully at 1 while nothing shows at 0.
uint32_t RevealByte(float reveal, float height) {
    return Byte(((reveal * (1 + RevealEdge) - height) / RevealEdge + 4) / 9);
}

// From the lowest byte up: kind, grey, light, how far it is revealed. The top byte stays 0 during
// a reveal, because Vary has put its own value there and Finish joins both with an or.
uint32_t EffectOf(const Look& look, eVertexKind kind, const Texture* sheet) {
    if (sheet && sheet->Toned)
        kind = kind == eVertexKind::Hole ? eVertexKind::TonedHole : eVertexKind::TonedPicture;
    const uint32_t revealed = look.Reveal < 1 ? 0 : Revealed;  // else each corner says how far
    if (look.Grey == 0 && look.Light == 0) return uint32_t(kind) | revealed;
    return uint32_t(kind) | Byte(look.Grey) << 8 | Byte(look.Light) << 16 | revealed;
}

// A tint above 1 makes a picture brighter, up to four times. Vertices hold it as a colour and how often.
float TimesOf(Color tint) { return std::max({1.f, tint.R, tint.G, tint.B}); }
// The factor takes the byte of the grey, so a bright picture has none. 1 is stored as 0, 2.5 as
// 128, and 4 or more as 255.
uint32_t BrightEffect(float times, uint32_t effect) {
    return (effect & 0xffff0000) | Byte((times - 1) / 3) << 8 | uint32_t(eVertexKind::BrightPicture);
}

// Add does not check for room. A line adds at most one corner to a convex shape, and no caller
// cuts with more than four, so a quad ends with 8 at most.
struct Polygon {
    std::array<Vertex, 16> Corners;
    int Count = 0;

    void Add(const Vertex& corner) { Corners[Count++] = corner; }
};

Vertex Between(const Vertex& a, const Vertex& b, float share) {
    return {Lerp(a.Place, b.Place, share), Lerp(a.Texel, b.Texel, share), Mix(a.Color, b.Color, share),
            Mix(a.Effect, b.Effect, share)};
}

}  // namespace

uint32_t Pack(Color c) {
    using Bits = std::array<uint64_t, 2>;  // two comparisons in place of four
    // Only right as long as a Color without arguments is opaque white.
    const Bits bits = std::bit_cast<Bits>(c), white = std::bit_cast<Bits>(Color{});
    if (bits[0] == white[0] && bits[1] == white[1]) return White;
    return Byte(c.R) | Byte(c.G) << 8 | Byte(c.B) << 16 | Byte(c.A) << 24;
}

// Keeps what lies on the side that the normal points to.
struct Painter::Line {
    // Line{{-1, 0}, -100} keeps all places with X up to 100. Soften measures distances with Side
    // and therefore needs a normal of length 1.
    Vec2 Normal;
    float Start;  // along the normal

    float Side(Vec2 p) const { return Normal.X * p.X + Normal.Y * p.Y - Start; }
    // Walks around the shape, keeps corners on the right side and adds one wherever an edge
    // crosses the line. Sides of 3 and -1 put it at 3 / (3 + 1) = 0.75 of the edge. A corner
    // exactly on the line is kept and makes no crossing, so it is not added twice.
    Polygon Cut(const Polygon& whole) const {
        Polygon part;
        for (int i = 0; i < whole.Count; i++) {
            const Vertex& here = whole.Corners[i];
            const Vertex& next = whole.Corners[(i + 1) % whole.Count];
            const float a = Side(here.Place), b = Side(next.Place);
            if (a >= 0) part.Add(here);
            if ((a < 0 && b > 0) || (a > 0 && b < 0)) part.Add(Between(here, next, a / (a - b)));
        }
        return part;
    }
};

uint64_t Painter::KeyOf(float depth, DrawOrder order) const {
    // With equal keys the stable sort leaves the order of the calls.
    if (_state.TreeOrder) return 0;
    uint32_t far = std::bit_cast<uint32_t>(depth + 0.f);  // -0 becomes 0
    // Floats compare like whole numbers once negative ones have all bits turned and the others
    // only their sign.
    far ^= far >> 31 ? 0xffffffff : 0x80000000;           // now it grows with the depth
    // Layer first, then order, then depth, turned round so that what is farther is drawn earlier.
    // The shift by 1 << 23 puts negative orders below 0: -1 becomes 0x7fffff and 0 becomes
    // 0x800000.
    return uint64_t(order.Layer) << 56 | uint64_t((order.Order + (1 << 23)) & 0xffffff) << 32 | uint32_t(~far);
}

// The key is made with the state of this moment, so Place has to follow Group or Canvas for their
// order to count. The end of an Inside brings back neither the placement nor the key.
void Painter::Place(const Matrix& placement, DrawOrder order) {
    _right = placement.AxisX.XY();
    _up = placement.AxisY.XY();
    _start = placement.Offset.XY();
    _key = KeyOf(placement.Offset.Z, order);
}

Quad* Painter::Grow(size_t count) {
    // The vector is longer than what is in use and may move when it grows, so a pointer from here
    // holds only until the next call. The quads still contain old values; callers write them
    // whole.
    if (_used + count > _quads.size()) _quads.resize(std::max<size_t>(1024, (_used + count) * 2));
    Quad* added = _quads.data() + _used;
    _used += count;
    return added;
}

void Painter::AddPart(const Rect& area, Vec2 from, Vec2 to) {
    const Vec2 low = area.Min(), high = area.Max();
    Quad& quad = *Grow(1);
    // Whole vertices are assigned, which also resets the colour and effect left by an earlier
    // picture. The corners go lower left, upper left, upper right, lower right, and the indices in
    // Finish count on that.
    quad[0] = {low, from};
    quad[1] = {{low.X, high.Y}, {from.X, to.Y}};
    quad[2] = {high, to};
    quad[3] = {{high.X, low.Y}, {to.X, from.Y}};
}

// Corners keep their size, edges grow in one direction, the middle in both. A place that is smaller than the
// sprite each way gets the whole grid smaller: a middle squeezed between full corners would be read blurred.
void Painter::AddGrid(const Sprite& sprite, const Rect& area, float unit) {
    const Vec2 whole = sprite.Size * unit;
    // A sprite of 100 by 100 in a place of 50 by 20 gets half the unit. In 50 by 200 it keeps its
    // unit, since one side is large enough.
    unit *= std::min(1.f, std::max(area.Width / whole.X, area.Height / whole.Y));
    const Borders& cut = sprite.Slices;
    const float left = cut.Left * unit, right = cut.Right * unit, top = cut.Top * unit, bottom = cut.Bottom * unit;
    // Where there is no room for the corners they shrink, each side by its own measure.
    const float x = left + right > area.Width ? area.Width / (left + right) : 1;
    // A top of 30 and a bottom of 10 in a height of 20 get the factor 0.5 and become 15 and 5.
    const float y = top + bottom > area.Height ? area.Height / (top + bottom) : 1;
    const Vec2 low = area.Min(), high = area.Max(), step = sprite.To - sprite.From;
    const float xs[] = {low.X, low.X + left * x, high.X - right * x, high.X};
    const float ys[] = {low.Y, low.Y + bottom * y, high.Y - top * y, high.Y};
    // Shares of the sprite, without unit or shrinking: the texels of a corner stay the same
    // however small it is drawn.
    const float us[] = {0, cut.Left / sprite.Size.X, 1 - cut.Right / sprite.Size.X, 1};
    const float vs[] = {0, cut.Bottom / sprite.Size.Y, 1 - cut.Top / sprite.Size.Y, 1};
    for (int row = 0; row < 3; row++) {
        for (int column = 0; column < 3; column++) {
            const float width = xs[column + 1] - xs[column], height = ys[row + 1] - ys[row];
            // Borders of 0 and places without a middle leave empty cells, and rounding can make
            // them slightly negative.
            if (width <= 0 || height <= 0) continue;
            AddPart({xs[column], ys[row], width, height}, sprite.From + step * Vec2{us[column], vs[row]},
                    sprite.From + step * Vec2{us[column + 1], vs[row + 1]});
        }
    }
}

void Painter::AddTiles(const Sprite& sprite, const Rect& area, float unit) {
    const Vec2 tile = sprite.Size * unit, step = sprite.To - sprite.From;
    // Written as a negation so that NaN returns too. A tile of size 0 would keep the loops below
    // from ending.
    if (!(tile.X > 0 && tile.Y > 0 && area.Width > 0 && area.Height > 0)) return;
    // More than could be told apart: a slip in a size must not take all memory.
    constexpr float MostTiles = 1 << 16;
    // Too many tiles become one stretched picture.
    if (!(std::ceil(area.Width / tile.X) * std::ceil(area.Height / tile.Y) <= MostTiles))
        return AddPart(area, sprite.From, sprite.To);
    for (float y = 0; y < area.Height; y += tile.Y) {
        for (float x = 0; x < area.Width; x += tile.X) {
            // The last tile is cut and so are its texels: tiles of 10 in a width of 25 are 10, 10
            // and 5 wide, the last with half the picture.
            const Vec2 size{std::min(tile.X, area.Width - x), std::min(tile.Y, area.Height - y)};
            AddPart({area.X + x, area.Y + y, size.X, size.Y}, sprite.From,
                    sprite.From + step * Vec2{size.X / tile.X, size.Y / tile.Y});
        }
    }
}

// Adds what the lines leave of a quad.
void Painter::AddCut(const Quad& quad, std::span<const Line> lines) {
    Polygon rest;
    for (const Vertex& corner : quad) rest.Add(corner);
    for (const Line& line : lines) rest = line.Cut(rest);
    // A fan around corner 0. Five corners give the quads 0, 1, 2, 3 and 0, 3, 4, 4, whose second
    // triangle is empty. Fewer than three corners give nothing.
    for (int i = 1; i + 1 < rest.Count; i += 2)
        *Grow(1) = {rest.Corners[0], rest.Corners[i], rest.Corners[i + 1],
                    rest.Corners[std::min(i + 2, rest.Count - 1)]};
}

void Painter::CutAll(size_t first, std::span<const Line> lines) {
    // A copy, because AddCut writes the results from first on, over the quads that are still to be
    // read.
    const std::vector<Quad> whole(_quads.begin() + ptrdiff_t(first), _quads.begin() + ptrdiff_t(_used));
    _used = first;
    for (const Quad& quad : whole) AddCut(quad, lines);
}

void Painter::CutTo(size_t first, const Rect& area) {
    const Vec2 low = area.Min(), high = area.Max();
    CutAll(first, {{Line{{1, 0}, low.X}, Line{{-1, 0}, -high.X}, Line{{0, 1}, low.Y}, Line{{0, -1}, -high.Y}}});
}

void Painter::CutFilled(size_t first, const Rect& area, const SpriteShape& shape) {
    const float share = std::clamp(shape.Share, 0.f, 1.f);
    if (share == 1) return;
    if (share == 0) {
        // Takes back the quads added by this call.
        _used = first;
        return;
    }
    const Vec2 low = area.Min(), high = area.Max(), middle = area.Center();
    switch (shape.From) {
    // With a width of 100 from X = 0 and a share of 0.25, X up to 25 remains.
    case eFillFrom::Left: return CutAll(first, {{Line{{-1, 0}, -(low.X + area.Width * share)}}});
    case eFillFrom::Right: return CutAll(first, {{Line{{1, 0}, high.X - area.Width * share}}});
    case eFillFrom::Bottom: return CutAll(first, {{Line{{0, -1}, -(low.Y + area.Height * share)}}});
    case eFillFrom::Top: return CutAll(first, {{Line{{0, 1}, high.Y - area.Height * share}}});
    case eFillFrom::Clockwise:
    case eFillFrom::CounterClockwise: break;
    }

    // The hand of a clock, in an area that need not be square.
    const float turn = shape.From == eFillFrom::Clockwise ? 1 : -1;
    const float angle = share * 2 * Pi;
    const auto through = [&](Vec2 normal) { return Line{normal, normal.X * middle.X + normal.Y * middle.Y}; };
    const Line afterStart = through({turn, 0}), afterHalf = through({-turn, 0});
    // The hand starts at the top. Height and width stretch its angle with the area, so at a share
    // of 1/8 it points exactly to a corner. At 1/4 clockwise the line keeps the upper half, and
    // with afterStart the upper right quarter.
    const Line beforeHand = through({-turn * std::cos(angle) * area.Height, std::sin(angle) * area.Width});
    const std::vector<Quad> whole(_quads.begin() + ptrdiff_t(first), _quads.begin() + ptrdiff_t(_used));
    _used = first;
    for (const Quad& quad : whole) {
        // Up to half a turn both lines together bound the piece. Beyond that it is no longer
        // convex, so the first half is added whole and the rest separately: at 0.75 clockwise that
        // is the right half and the lower left quarter.
        if (share <= 0.5f) {
            AddCut(quad, {{afterStart, beforeHand}});
        } else {
            AddCut(quad, {{afterStart}});
            AddCut(quad, {{afterHalf, beforeHand}});
        }
    }
}

// Most of what a battle shows is one quad in one colour, which is written in one go.
void Painter::Draw(const Sprite& sprite, const Rect& area, const SpriteShape& shape, const Look& look) {
    if (shape.Mode != eSpriteMode::Simple || look.Gradient || look.Reveal < 1 || TimesOf(look.Tint) > 1)
        return DrawInSteps(sprite, area, shape, look);
    const Texture* sheet = sprite.Sheet.get();
    const uint32_t color = Pack(TintOf(look)), effect = EffectOf(look, eVertexKind::Picture, sheet);
    // Flips by exchanging texels, since the corners need no further steps. The opposite corner
    // follows from the sum of both ends.
    const Vec2 from{shape.FlipX ? sprite.To.X : sprite.From.X, shape.FlipY ? sprite.To.Y : sprite.From.Y};
    const Vec2 to = sprite.From + sprite.To - from;
    const Vec2 right = _right * area.Width, low = InView(area.Min()), high = low + _up * area.Height;
    *Grow(1) = {Vertex{low, from, color, effect},
                {high, {from.X, to.Y}, color, effect},
                {high + right, to, color, effect},
                {low + right, {to.X, from.Y}, color, effect}};
    // Clipping may leave several quads or none, which Add takes care of.
    if (_state.Clipped) return Add(_used - 1, sheet, look);
    AddPiece(_used - 1, 1, sheet, sheet && effect == Revealed);
}

void Painter::DrawInSteps(const Sprite& sprite, const Rect& area, const SpriteShape& shape, const Look& look) {
    // From here to _used the quads belong to this call, and each step works on just these.
    const size_t first = _used;
    if (shape.Mode == eSpriteMode::Tiled)
        AddTiles(sprite, area, shape.Unit);
    else if (shape.Mode != eSpriteMode::Simple && sprite.Slices != Borders{})
        AddGrid(sprite, area, shape.Unit);
    else
        AddPart(area, sprite.From, sprite.To);
    // Mirrors within the area: between 10 and 30 a corner at 12 goes to 40 - 12 = 28.
    const Vec2 ends = area.Min() + area.Max();
    for (Quad& quad : Since(first)) {
        for (Vertex& corner : quad) {
            if (shape.FlipX) corner.Place.X = ends.X - corner.Place.X;
            if (shape.FlipY) corner.Place.Y = ends.Y - corner.Place.Y;
        }
    }
    // After flipping, so that the sprite is mirrored but not the direction it fills from; before
    // Finish, while places are still those of the area.
    if (shape.Mode == eSpriteMode::Filled) CutFilled(first, area, shape);
    Finish(first, sprite.Sheet.get(), area, look, eVertexKind::Picture);
}

void Painter::Fill(const Rect& area, const Look& look) {
    const size_t first = _used;
    AddPart(area, {}, {});
    Finish(first, nullptr, area, look, eVertexKind::Plain);
}

void Painter::FillAround(const Rect& area, const Sprite& hole, const Rect& holeArea, const Look& look) {
    const Rect seen = area.Common(holeArea);
    const Vec2 low = seen.Min(), high = seen.Max();
    // Nothing of the hole lies in the area, so there is nothing to leave out.
    if (seen.Width <= 0 || seen.Height <= 0) return Fill(area, look);
    size_t first = _used;
    // Four strips around the visible part of the hole: below, above, left and right. Together with
    // that part they cover the area without overlap, which would show through when it is half
    // transparent.
    AddPart({area.X, area.Y, area.Width, low.Y - area.Y}, {}, {});
    AddPart({area.X, high.Y, area.Width, area.Max().Y - high.Y}, {}, {});
    AddPart({area.X, low.Y, low.X - area.X, seen.Height}, {}, {});
    AddPart({high.X, low.Y, area.Max().X - high.X, seen.Height}, {}, {});
    Finish(first, nullptr, area, look, eVertexKind::Plain);

    first = _used;
    if (hole.Slices != Borders{})
        AddGrid(hole, holeArea, 1);
    else
        AddPart(holeArea, hole.From, hole.To);
    // The hole is laid out in full and cut afterwards, so its picture keeps its size when it
    // reaches over the edge.
    CutTo(first, seen);
    // Finished apart because sheet and kind differ, but with the same area, so a gradient runs on
    // from the strips.
    Finish(first, hole.Sheet.get(), area, look, eVertexKind::Hole);
}

void Painter::Draw(const Texture* sheet, std::span<const Quad> quads, const Look& look) {
    const size_t first = _used;
    std::copy(quads.begin(), quads.end(), Grow(quads.size()));
    Rect area;
    // Only Vary asks for the area, so otherwise the search for the bounds is spared.
    if (look.Gradient || look.Reveal < 1) {
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const Quad& quad : quads) {
            for (const Vertex& corner : quad) {
                low = {std::min(low.X, corner.Place.X), std::min(low.Y, corner.Place.Y)};
                high = {std::max(high.X, corner.Place.X), std::max(high.Y, corner.Place.Y)};
            }
        }
        area = {low.X, low.Y, high.X - low.X, high.Y - low.Y};
    }
    Finish(first, sheet, area, look, sheet ? eVertexKind::Picture : eVertexKind::Plain);
}

// The quads already carry colours and effects. Of the look only the tint and Masked count here.
void Painter::DrawGlyphs(std::span<const Quad> quads, Vec2 offset, const Look& look) {
    const size_t first = _used;
    Quad* to = Grow(quads.size());
    const Vec2 x = _right, y = _up, start = InView(offset);
    const Color tint = TintOf(look);
    const bool tinted = tint != Color{};
    for (const Quad& quad : quads) {
        Quad& placed = *to++;
        for (int i = 0; i < 4; i++) {
            const Vertex& corner = quad[i];
            placed[i] = {start + x * corner.Place.X + y * corner.Place.Y, corner.Texel,
                         tinted ? Pack(Unpack(corner.Color) * tint) : corner.Color, corner.Effect};
        }
    }
    // No sheet is named, so glyphs do not end a batch because of the pictures around them.
    Add(first, nullptr, look);
}

Color Painter::TintOf(const Look& look) const {
    Color tint = look.Tint;
    tint.A *= _state.Alpha;
    return tint;
}

// What differs from corner to corner.
void Painter::Vary(size_t first, const Rect& area, const Look& look) {
    for (Quad& quad : Since(first)) {
        for (Vertex& corner : quad) {
            const float height = (corner.Place.Y - area.Y) / area.Height;
            if (const Gradient* gradient = look.Gradient) {
                // The first colour is at the top or at the left.
                const float share = gradient->Vertical ? 1 - height : (corner.Place.X - area.X) / area.Width;
                corner.Color = Pack(Unpack(corner.Color) * Lerp(gradient->First, gradient->Second, share));
            }
            // Replaces the whole effect; Finish adds the other bytes afterwards.
            if (look.Reveal < 1) corner.Effect = RevealByte(look.Reveal, height) << 24;
        }
    }
}

// Gives new quads their place in the view, their colours and their effect.
void Painter::Finish(size_t first, const Texture* sheet, const Rect& area, const Look& look, eVertexKind kind) {
    Color tint = TintOf(look);
    uint32_t effect = EffectOf(look, kind, sheet);
    // Only ordinary pictures can be brighter. A tint of 2, 1, 0.5 becomes the colour 1, 0.5, 0.25
    // and the factor 2; for other kinds Pack limits it to 1.
    if (const float times = TimesOf(tint); times > 1 && eVertexKind(effect & 255) == eVertexKind::Picture) {
        tint = {tint.R / times, tint.G / times, tint.B / times, tint.A};
        effect = BrightEffect(times, effect);
    }
    const uint32_t color = Pack(tint);
    // Has to come before the loop below, which moves the corners out of the coordinates that the
    // area is in.
    if (look.Gradient || look.Reveal < 1) Vary(first, area, look);
    for (Quad& quad : Since(first)) {
        for (Vertex& corner : quad) {
            corner.Place = InView(corner.Place);
            // White needs no unpacking, as the product is the tint itself.
            corner.Color = corner.Color == White ? color : Pack(Unpack(corner.Color) * tint);
            corner.Effect |= effect;
        }
    }
    Add(first, sheet, look);
}

bool Painter::AllWithin(size_t first, const Rect& area) {
    const auto inside = [&](const Vertex& corner) { return area.Contains(corner.Place); };
    return std::ranges::all_of(Since(first), [&](const Quad& quad) { return std::ranges::all_of(quad, inside); });
}

// Leaves away what the clip areas hide.
void Painter::ClipAll(size_t first) {
    // Cutting copies the quads, so it is left out when all corners are inside.
    if (!AllWithin(first, _state.Clip)) CutTo(first, _state.Clip);
    if (!_state.Soft || AllWithin(first, _state.Full)) return;
    const Vec2 low = _state.Full.Min(), high = _state.Full.Max();
    // How wide the fade is on each side. Where both areas end at the same place it is 0, and
    // Soften does nothing.
    const Vec2 before = low - _state.Faded.Min(), behind = _state.Faded.Max() - high;
    Soften(first, {{1, 0}, low.X}, before.X);
    Soften(first, {{0, 1}, low.Y}, before.Y);
    Soften(first, {{-1, 0}, -high.X}, behind.X);
    Soften(first, {{0, -1}, -high.Y}, behind.Y);
}

// Lets what lies beyond the line fade over that width. Quads are parted there, since alpha runs evenly over each.
void Painter::Soften(size_t first, const Line& full, float width) {
    // Less than this is what subtracting floats leaves over, and too little to divide by.
    constexpr float rounding = 1e-4f;
    if (width < rounding) return;
    const std::vector<Quad> whole(_quads.begin() + ptrdiff_t(first), _quads.begin() + ptrdiff_t(_used));
    _used = first;
    for (const Quad& quad : whole) {
        AddCut(quad, {{full}});
        const size_t beyond = _used;
        // The same line turned round gives the other part. There Side is negative: 5 beyond the
        // line with a width of 10, alpha is multiplied by 1 - 5 / 10 = 0.5.
        AddCut(quad, {{Line{full.Normal * -1, -full.Start}}});
        for (Quad& part : Since(beyond))
            for (Vertex& corner : part)
                corner.Color = Pack(Unpack(corner.Color) * Color{1, 1, 1, 1 + full.Side(corner.Place) / width});
    }
}

// Takes finished quads into the order.
void Painter::Add(size_t first, const Texture* sheet, const Look& look) {
    if (_state.Clipped && look.Masked) ClipAll(first);
    uint32_t effects = 0;
    // Stays 0 only if every corner has exactly the effect of a plain, fully shown picture.
    for (const Quad& quad : Since(first))
        for (const Vertex& corner : quad) effects |= corner.Effect ^ Revealed;
    // 70000 quads become pieces of 65535 and 4465. When clipping has left nothing, no piece is
    // added.
    for (; first < _used; first += LongestPiece)
        AddPiece(first, std::min(LongestPiece, _used - first), sheet, sheet && effects == 0);
}

[[gnu::always_inline]] inline void Painter::AddPiece(size_t first, size_t count, const Texture* sheet,
                                                     bool onlyPictures) {
    if (_sheets[_sheet] != sheet) ChangeSheet(sheet);
    // Pieces from before a group or canvas are not extended, since only those after FirstPiece get
    // its key.
    if (_pieces.size() > _state.FirstPiece) {
        Piece& last = _pieces.back();
        // Quads may join the last piece only if they follow it directly in memory, because a piece
        // is just a start and a count.
        if (last.Key == _key && last.Sheet == _sheet && last.OnlyPictures == onlyPictures &&
            last.First + last.Count == first && last.Count + count <= LongestPiece) {
            last.Count += uint16_t(count);
            return;
        }
    }
    _pieces.emplace_back(_key, uint32_t(first), uint16_t(count), _sheet, onlyPictures);
}

void Painter::ChangeSheet(const Texture* sheet) {
    _sheet = uint16_t(std::ranges::find(_sheets, sheet) - _sheets.begin());
    if (_sheet == _sheets.size()) _sheets.push_back(sheet);
}

Rect Painter::InView(const Rect& area) const {
    // Two opposite corners are enough as long as the placement does not turn the area. It may
    // mirror it, hence the smaller value and the absolute width.
    const Vec2 a = InView(area.Min()), b = InView(area.Max());
    return {std::min(a.X, b.X), std::min(a.Y, b.Y), std::abs(b.X - a.X), std::abs(b.Y - a.Y)};
}

Painter::Inside Painter::Clip(const Rect& area) {
    // Keeps the state before it is changed. The area is stored in view coordinates, so a later
    // Place does not move it.
    Inside inside(*this);
    const Rect seen = InView(area);
    _state.Clip = _state.Clipped ? _state.Clip.Common(seen) : seen;
    _state.Clipped = true;
    return inside;
}

Painter::Inside Painter::Clip(const Rect& area, const Rect& full) {
    Inside inside = Clip(area);
    if (full.Size() == area.Size()) return inside;
    // An inner fade takes the place of an outer one, while the outer area still cuts.
    _state.Faded = InView(area);
    _state.Full = InView(full);
    _state.Soft = true;
    return inside;
}

Painter::Inside Painter::Fade(float alpha) {
    Inside inside(*this);
    _state.Alpha *= alpha;
    return inside;
}

Painter::Inside Painter::Group(float depth, DrawOrder order) {
    // The key is made under the outer rules: in a canvas the group stays where it was called,
    // though its own pieces sort by depth.
    Inside inside(*this, Inside::eKind::Group, KeyOf(depth, order));
    _state.TreeOrder = false;
    _state.Grouped = true;
    _state.FirstPiece = _pieces.size();
    return inside;
}

Painter::Inside Painter::Canvas(float depth, DrawOrder order) {
    // A canvas is taken out of the one around it and sorted among all, so it needs a real key even
    // there. The flag is put back before Inside copies the state.
    const bool outer = std::exchange(_state.TreeOrder, false);
    const uint64_t key = KeyOf(depth, order);
    _state.TreeOrder = outer;
    Inside inside(*this, Inside::eKind::Canvas, key);
    _state.TreeOrder = true;
    _state.FirstPiece = _pieces.size();
    return inside;
}

Painter::Inside::Inside(Painter& painter, eKind kind, uint64_t key)
    : _painter(&painter),
      _outer(painter._state),
      _kind(kind),
      _key(key),
      _firstPiece(painter._pieces.size()),
      _firstApart(painter._apart.size()) {}

Painter::Inside::Inside(Inside&& other) noexcept
    : _painter(std::exchange(other._painter, nullptr)),
      _outer(other._outer),
      _kind(other._kind),
      _key(other._key),
      _firstPiece(other._firstPiece),
      _firstApart(other._firstApart) {}

Painter::Inside::~Inside() {
    if (!_painter) return;
    // Brings back the whole state from the start, so nested ones have to end in reverse order, as
    // scopes do.
    _painter->_state = _outer;
    if (_kind == eKind::State) return;

    // From here on its pieces are one: they share a key, and stable sorting keeps them in their order.
    auto& pieces = _painter->_pieces;
    // Has to happen before the keys are replaced, as they hold the order inside.
    _painter->Sort(_firstPiece);
    const auto own = pieces.begin() + ptrdiff_t(_firstPiece);
    for (auto piece = own; piece != pieces.end(); ++piece) piece->Key = _key;
    if (_kind == eKind::Canvas) {
        // Before the canvases inside it, which stand in front when their order is the same.
        auto& apart = _painter->_apart;
        apart.insert(apart.begin() + ptrdiff_t(_firstApart), own, pieces.end());
        pieces.erase(own, pieces.end());
    }
}

// Stable, and quick for many: digit by digit, without those that all keys share.
void Painter::Sort(size_t first) {
    const std::span<Piece> pieces(_pieces.data() + first, _pieces.size() - first);
    if (std::ranges::is_sorted(pieces, {}, &Piece::Key)) return;
    // For few pieces, inserting is enough. upper_bound places a piece behind those with the same
    // key, which keeps it stable.
    if (pieces.size() < 64) {
        for (auto next = pieces.begin(); next != pieces.end(); ++next)
            std::rotate(std::ranges::upper_bound(pieces.begin(), next, next->Key, {}, &Piece::Key), next,
                        next + 1);
        return;
    }
    // Six digits of 11 bits cover the 64 bits of a key.
    constexpr int bits = 11, digits = 6, values = 1 << bits;
    uint64_t differing = 0;
    for (const Piece& piece : pieces) differing |= piece.Key ^ pieces[0].Key;

    _spare.resize(pieces.size());
    std::span<Piece> from = pieces, to = _spare;
    for (int digit = 0; digit < digits; digit++) {
        if ((differing >> (digit * bits) & (values - 1)) == 0) continue;  // all share it
        uint32_t start[values] = {};
        for (const Piece& piece : from) start[piece.Key >> (digit * bits) & (values - 1)]++;
        uint32_t sum = 0;
        // Turns counts into starting places: 3, 0, 2 become 0, 3, 3.
        for (int i = 0; i < values; i++) sum += std::exchange(start[i], sum);
        for (const Piece& piece : from) to[start[piece.Key >> (digit * bits) & (values - 1)]++] = piece;
        std::swap(from, to);
    }
    // After an odd number of passes the result lies in _spare.
    if (from.data() != pieces.data()) std::ranges::copy(from, pieces.begin());
}

std::span<const Painter::Batch> Painter::Finish() {
    // Groups and canvases must have ended by now, since their pieces get the right key only then.
    _pieces.insert(_pieces.end(), _apart.begin(), _apart.end());
    _apart.clear();
    Sort(0);

    _indices.resize(_used * 6);
    _batches.clear();
    uint32_t* const start = _indices.data();
    uint32_t* index = start;
    const Texture *plain = nullptr, *toned = nullptr;  // of the open batch
    uint32_t first = 0, row = 0;  // where the open batch begins, and the pictures without effects at its end
    const auto add = [&](uint32_t from, uint32_t end, bool onlyPictures) {
        if (end > from) _batches.push_back({plain, toned, from, end - from, onlyPictures});
    };
    const auto close = [&](uint32_t end) {
        // The pictures at the end get a batch of their own if they are all there is or at least
        // 128 quads. After 100 quads with effects, 200 pictures make a second batch, while 50 are
        // drawn along with the first.
        const bool apart = row == first || end - row >= LongRow * 6;
        add(first, apart ? row : end, false);
        if (apart) add(row, end, true);
        first = row = end;
    };
    for (const Piece piece : _pieces) {
        const auto at = uint32_t(index - start);
        const Texture* const sheet = _sheets[piece.Sheet];
        const Texture*& open = sheet && sheet->Toned ? toned : plain;
        // A batch holds one plain and one toned sheet, so only a second of the same sort ends it.
        // Pieces without a sheet fit in anywhere.
        const bool otherSheet = sheet && open && sheet != open;
        if (otherSheet || (!piece.OnlyPictures && at - row >= LongRow * 6)) close(at);
        if (sheet) open = sheet;
        for (uint32_t corner = piece.First * 4, end = corner + piece.Count * 4u; corner != end; corner += 4) {
            index[0] = corner;
            index[1] = corner + 1;
            index[2] = corner + 2;
            index[3] = corner + 2;
            index[4] = corner + 3;
            index[5] = corner;
            index += 6;
        }
        // Whatever has effects moves the beginning of the row behind itself.
        if (!piece.OnlyPictures) row = uint32_t(index - start);
    }
    close(uint32_t(index - start));
    return _batches;
}

void Painter::Clear() {
    _pieces.clear();
    _apart.clear();
    // Entry 0 stands for no sheet and matches _sheet below. The quads keep their memory, and the
    // last placement and key stay until the next Place.
    _sheets.resize(1);
    _sheet = 0;
    _used = 0;
    _state = {};
}
