#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/math/Math.h"
#include "engine/graphics/Image.h"

// Call it when the device has taken back what lay on its graphics chip, as phones do during a pause: textures,
// buffers and glyphs are made again when they are next used.
void WhenGraphicsLost();
uint32_t GraphicsLosses();

// A picture on the graphics chip.
class Texture {
public:
    // Gives the picture again after a loss. Without one the texture keeps its own copy in memory.
    using Source = std::function<Image()>;

    // A picture, its half and its quarter; below that the neighbours in an atlas would shine into each other. A
    // worker can make them, which spares the frame that first draws it.
    using Levels = std::vector<Image>;
    static Levels LevelsOf(Image image);

    explicit Texture(Image image, Source again = {}) : Texture(LevelsOf(std::move(image)), std::move(again)) {}
    Texture(Levels levels, Source again);
    // One that asks for its picture when it is first drawn.
    Texture(Vec2 size, Source picture);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // Its greys are shades of the tint: black a dark rim, middle grey the tint itself, white stays white.
    bool Toned = false;

    Vec2 Size() const { return _size; }
    uint32_t Name() const;  // as the graphics library knows it; uploads when needed

    // What all textures weigh: bytes of unpacked pictures, wherever they lie, and of those that stood in one of
    // the last so many pictures of the screen.
    struct Weight {
        int64_t Unpacked = 0, Shown = 0;
    };
    static Weight Weigh(int pictures);
    static void NextPicture();  // of the screen

private:
    int64_t Bytes() const;

    Vec2 _size;
    Source _again;
    mutable Levels _levels;
    mutable uint32_t _name = 0;
    mutable uint32_t _losses = 0;
    mutable int64_t _shown = INT64_MIN;  // in which picture of the screen last
};
