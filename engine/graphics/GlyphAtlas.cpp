/*
 * Keeps glyphs as distance fields in one texture. Add turns a coverage bitmap into distances,
 * finds a place in rows filled from left to right, and writes into a copy in memory; TextureName
 * later uploads what has changed. When the atlas is full, Renew starts over from the top and
 * raises the renewal count, which makes all places given out before invalid, so holders have to
 * compare that count.
 */
#include "engine/graphics/GlyphAtlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Texture.h"

namespace {

// Stands for infinity but stays finite: the difference of two is 0, where infinities would give
// NaN.
constexpr float Far = 1e10f;

// Squared distances along one line to the nearest of its parabolas, in linear time.
void Spread1D(float* line, int step, int count, std::vector<float>& value, std::vector<int>& from,
              std::vector<float>& border) {
    // Copied first, as the results overwrite the line.
    for (int i = 0; i < count; i++) value[i] = line[i * step];
    int last = 0;
    from[0] = 0;
    border[0] = -Far;
    border[1] = Far;
    // Keeps the parabolas that are lowest somewhere: from holds their centers, and number k is
    // lowest between border[k] and border[k + 1].
    for (int i = 1; i < count; i++) {
        float meet;
        while (true) {
            const int other = from[last];
            // Where the two are equally high: with values of 0 at 0 and 4 that is 16 / 8 = 2.
            meet = (value[i] - value[other] + float(i * i - other * other)) / float(2 * (i - other));
            if (meet > border[last] || last == 0) break;
            // The new one is already lower where the last one begins, so the last is nowhere
            // lowest.
            last--;
        }
        if (meet > border[last]) last++;
        from[last] = i;
        border[last] = meet;
        border[last + 1] = Far;
    }
    // The index only moves forward, which keeps this pass linear.
    for (int i = 0, at = 0; i < count; i++) {
        while (border[at + 1] < float(i)) at++;
        line[i * step] = value[from[at]] + float((i - from[at]) * (i - from[at]));
    }
}

// Squared distances add up over the axes, so columns first and then rows over their results give
// the distance in the plane. A column steps by the width.
void Spread2D(std::vector<float>& field, int width, int height) {
    const int longest = std::max(width, height);
    std::vector<float> value(longest), border(longest + 1);
    std::vector<int> from(longest);
    for (int x = 0; x < width; x++) Spread1D(&field[x], width, height, value, from, border);
    for (int y = 0; y < height; y++) Spread1D(&field[size_t(y) * width], 1, width, value, from, border);
}

}  // namespace

GlyphAtlas& GlyphAtlas::Current() {
    static GlyphAtlas atlas;
    return atlas;
}

GlyphAtlas::Place GlyphAtlas::Add(std::span<const uint8_t> coverage, int width, int height) {
    const int wide = width + 2 * Spread, high = height + 2 * Spread;
    // Starts as if nothing were covered: far from the sign everywhere, and at no distance from the
    // outside. The border leaves room for distances to fade.
    std::vector<float> outside(size_t(wide) * high, Far), inside(size_t(wide) * high, 0);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const float covered = float(coverage[size_t(y) * width + x]) / 255;
            if (covered == 0) continue;
            const size_t at = size_t(y + Spread) * wide + x + Spread;
            // The edge runs through pixels that are covered in part.
            const float out = std::max(0.f, 0.5f - covered), in = std::max(0.f, covered - 0.5f);
            // A pixel covered by a quarter lies 0.25 outside the edge, so outside gets 0.0625 and
            // inside 0. At one half both are 0.
            outside[at] = covered == 1 ? 0 : out * out;
            inside[at] = covered == 1 ? Far : in * in;
        }
    }
    Spread2D(outside, wide, high);
    Spread2D(inside, wide, high);

    auto place = Reserve(wide, high);
    // Starting over makes room for any sign that fits an empty atlas.
    if (!place) {
        Renew();
        place = Reserve(wide, high);
    }
    for (int y = 0; y < high; y++) {
        for (int x = 0; x < wide; x++) {
            const size_t at = size_t(y) * wide + x;
            // Positive inside. The edge becomes 128, Spread pixels inside give 255, and as many
            // outside give 0.
            const float distance = std::sqrt(inside[at]) - std::sqrt(outside[at]);
            _pixels[size_t(place->Y + y) * Width + place->X + x] =
                uint8_t(std::clamp(distance / (2 * Spread) + 0.5f, 0.f, 1.f) * 255 + 0.5f);
        }
    }
    _firstNew = std::min(_firstNew, place->Y);
    _lastNew = std::max(_lastNew, place->Y + high);
    return *place;
}

std::optional<GlyphAtlas::Place> GlyphAtlas::Reserve(int width, int height) {
    if (_x + width > Width) {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    if (_y + height > MostHeight) return {};
    if (_y + height > _height) {
        // Only the height grows: with the same width, the rows already written keep their places.
        _height = std::max(512, _height * 2);
        _pixels.resize(size_t(Width) * _height);
        // Makes TextureName upload the whole texture at its new size.
        _losses = 0;
    }
    const Place place{_x, _y};
    _x += width;
    _rowHeight = std::max(_rowHeight, height);
    return place;
}

// Renews early, past nine tenths, before Add has to do it between two signs and void the places of
// the first.
void GlyphAtlas::MakeRoom() {
    if (_y > MostHeight * 9 / 10) Renew();
}

void GlyphAtlas::Renew() {
    // The pixels stay until new signs overwrite them.
    _x = _y = _rowHeight = 0;
    _renewals++;
}

// Needs a current GL context, and may leave the texture bound. 0 as long as nothing was added.
uint32_t GlyphAtlas::TextureName() {
    if (_height == 0) return 0;
    // When _losses is 0, as after growing, an existing name is used again. After a loss the old
    // name went with its context and a new one is needed.
    if (_losses != GraphicsLosses()) {
        // Made anew after a loss, or because it has grown.
        if (!_name || _losses != 0) glGenTextures(1, &_name);
        _losses = GraphicsLosses();
        glBindTexture(GL_TEXTURE_2D, _name);
        // Rows are single bytes without padding, while GL expects multiples of four by default.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Width, _height, 0, GL_RED, GL_UNSIGNED_BYTE, _pixels.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    } else if (_firstNew < _lastNew) {
        glBindTexture(GL_TEXTURE_2D, _name);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        // Whole rows, since the copy in memory is as wide as the texture.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, _firstNew, Width, _lastNew - _firstNew, GL_RED, GL_UNSIGNED_BYTE,
                        &_pixels[size_t(_firstNew) * Width]);
    }
    // An empty range, from which Add's min and max start again.
    _firstNew = MostHeight;
    _lastNew = 0;
    return _name;
}
