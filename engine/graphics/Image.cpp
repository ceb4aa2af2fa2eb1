#include "engine/graphics/Image.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <memory>

std::optional<Image> Image::Decode(std::span<const uint8_t> file) {
    using Picture = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Picture picture(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1), SDL_FreeSurface);
    if (picture && picture->format->format != SDL_PIXELFORMAT_RGBA32)
        picture.reset(SDL_ConvertSurfaceFormat(picture.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!picture) return {};

    Image image = Of(picture->w, picture->h);
    uint8_t* to = image.Pixels.data();
    for (int y = 0; y < image.Height; y++) {
        const uint8_t* from = static_cast<const uint8_t*>(picture->pixels) + size_t(y) * picture->pitch;
        for (int x = 0; x < image.Width; x++, from += 4, to += 4) {
            const int alpha = from[3];
            for (int i = 0; i < 3; i++) to[i] = uint8_t((from[i] * alpha + 127) / 255);
            to[3] = uint8_t(alpha);
        }
    }
    return image;
}

Image Image::Halved() const {
    Image half = Of(std::max(Width / 2, 1), std::max(Height / 2, 1));
    const int right = Width > 1 ? 4 : 0;
    for (int y = 0; y < half.Height; y++) {
        const uint8_t *upper = At(0, 2 * y), *lower = At(0, std::min(2 * y + 1, Height - 1));
        uint8_t* to = half.At(0, y);
        for (int x = half.Width; x > 0; x--, upper += 8, lower += 8, to += 4)
            for (int i = 0; i < 4; i++)
                to[i] = uint8_t((upper[i] + upper[i + right] + lower[i] + lower[i + right] + 2) / 4);
    }
    return half;
}

bool Image::WritePng(const std::string& path) const {
    Image plain = *this;
    for (size_t i = 0; i < plain.Pixels.size(); i += 4) {
        uint8_t* pixel = &plain.Pixels[i];
        if (pixel[3] != 0 && pixel[3] != 255)
            for (int c = 0; c < 3; c++) pixel[c] = uint8_t(std::min(255, pixel[c] * 255 / pixel[3]));
    }
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(plain.Pixels.data(), Width, Height, 32, Width * 4,
                                                              SDL_PIXELFORMAT_RGBA32);
    const bool written = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    return written;
}
