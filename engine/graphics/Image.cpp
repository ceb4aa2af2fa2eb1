#include "engine/graphics/Image.h"

#include <SDL2/SDL_image.h>
#include <png.h>

#include <algorithm>

namespace {

// The start of a picture that is none, or too large, is not gone on with.
bool Begin(png_image& png, std::span<const uint8_t> file) {
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return false;
    if (std::max(png.width, png.height) <= png_uint_32(Image::LargestSide)) return true;
    png_image_free(&png);
    return false;
}

}  // namespace

std::optional<Image> Image::Decode(std::span<const uint8_t> file) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!Begin(png, file)) return {};
    png.format = PNG_FORMAT_RGBA;
    Image image = Image::Of(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, image.Pixels.data(), 0, nullptr)) return {};
    image.MultiplyByAlpha();
    return image;
}

std::optional<std::pair<int, int>> Image::SizeOfPng(std::span<const uint8_t> file) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!Begin(png, file)) return {};
    png_image_free(&png);
    return std::pair(int(png.width), int(png.height));
}

void Image::MultiplyByAlpha() {
    for (uint8_t *pixel = Pixels.data(), *end = pixel + Pixels.size(); pixel != end; pixel += 4) {
        const int alpha = pixel[3];
        for (int i = 0; i < 3; i++) pixel[i] = uint8_t((pixel[i] * alpha + 127) / 255);
    }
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
