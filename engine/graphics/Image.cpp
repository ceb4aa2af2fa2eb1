/*
 * Unpacks PNG files into pixels multiplied by their alpha, makes pictures half as large and packs
 * them again. Decode and SizeOfPng share a first step that reads the header and refuses large
 * pictures before memory is taken for pixels. Png divides the colours by alpha again, as the
 * format wants them.
 */
#include "engine/graphics/Image.h"

#include <png.h>

#include <algorithm>

#include "engine/graphics/SparePixels.h"
#include "engine/platform/Files.h"

namespace {

// Both callers write every byte, so what the pixels held before does not matter.
Image Unfilled(int width, int height) { return {width, height, TakePixels(size_t(width) * height * 4)}; }

// The start of a picture that is none, or too large, is not gone on with.
bool Begin(png_image& png, std::span<const uint8_t> file) {
    // After true the reading is still open: the caller has to end it with png_image_finish_read or
    // png_image_free.
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return false;
    if (std::max(png.width, png.height) <= png_uint_32(Image::LargestSide)) return true;
    png_image_free(&png);
    return false;
}

}  // namespace

std::optional<Image> Image::Decode(std::span<const uint8_t> file) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!Begin(png, file)) return {};
    // Whatever the file holds, libpng converts it to this.
    png.format = PNG_FORMAT_RGBA;
    Image image = Unfilled(int(png.width), int(png.height));
    // A stride of 0 means rows without gaps. This call also frees what Begin left open, whether it
    // succeeds or not.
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
        // Rounded to the nearest: 200 at alpha 128 becomes 100. A second call would darken the
        // picture again.
        for (int i = 0; i < 3; i++) pixel[i] = uint8_t((pixel[i] * alpha + 127) / 255);
    }
}

Image Image::Halved() const {
    Image half = Unfilled(std::max(Width / 2, 1), std::max(Height / 2, 1));
    // In a picture one pixel wide the column is its own neighbour, as the only row is further
    // down. The last column or row of an odd size is left out.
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

// Each row as it is: what is drawn in plain colours gets smaller without the filters that photographs need, and is
// unpacked in half the time.
std::string Image::Png() const {
    std::string file;
    png_struct* png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_info* info = png_create_info_struct(png);
    // Without captures, since libpng takes a plain function; the string comes back through its io
    // pointer.
    const auto add = [](png_struct* to, uint8_t* bytes, size_t size) {
        static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<const char*>(bytes), size);
    };
    png_set_write_fn(png, &file, add, nullptr);
    png_set_IHDR(png, info, png_uint_32(Width), png_uint_32(Height), 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
    png_set_compression_level(png, 9);
    png_write_info(png, info);
    std::vector<uint8_t> row(size_t(Width) * 4);
    for (int y = 0; y < Height; y++) {
        std::copy_n(At(0, y), row.size(), row.data());
        // 100 at alpha 128 becomes 199. Alpha 0 cannot be divided by, and 255 changes nothing; the
        // limit catches colours above their alpha.
        for (uint8_t *pixel = row.data(), *end = pixel + row.size(); pixel != end; pixel += 4)
            if (pixel[3] != 0 && pixel[3] != 255)
                for (int c = 0; c < 3; c++) pixel[c] = uint8_t(std::min(255, pixel[c] * 255 / pixel[3]));
        png_write_row(png, row.data());
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return file;
}

void Image::WritePng(const std::string& path) const { ReplaceFile(path, Png()); }
