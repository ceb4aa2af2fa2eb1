#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// Holds every sign in use as a distance field: each point tells how far the sign's edge is.
class GlyphAtlas {
public:
    static constexpr int Em = 48;     // pixels
    static constexpr int Spread = 8;  // pixels to either side of the edge that the field knows about
    static constexpr int Width = 2048;
    static constexpr int MostHeight = 4096;
    static GlyphAtlas& Current();

    struct Place {
        int X = 0, Y = 0;
    };
    // From how much of each pixel a sign covers. The field is larger by Spread on all sides.
    Place Add(std::span<const uint8_t> coverage, int width, int height);

    // Begins anew when there is little room left, between two pictures: signs on their way to the screen stay.
    void MakeRoom();
    static uint32_t Renewals() { return _renewals; }

    uint32_t TextureName();  // uploads what is new

private:
    std::optional<Place> Reserve(int width, int height);
    void Renew();

    std::vector<uint8_t> _pixels;
    int _height = 0;
    int _x = 0, _y = 0, _rowHeight = 0;
    int _firstNew = 0, _lastNew = 0;  // rows
    uint32_t _name = 0, _losses = 0;
    static inline uint32_t _renewals = 1;
};
