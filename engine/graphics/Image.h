#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

// A picture in memory: four bytes a pixel, the upper row first. Colours are stored multiplied by their alpha, so
// that edges stay clean when the picture is scaled.
struct Image {
    int Width = 0, Height = 0;
    std::vector<uint8_t> Pixels;

    static Image Of(int width, int height) {
        return {width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    }
    // From a PNG, the only kind of picture that bundles hold. Nothing when it is damaged or larger than the
    // content builder makes any. Fit for workers.
    static std::optional<Image> Decode(std::span<const uint8_t> file);
    static std::optional<std::pair<int, int>> SizeOfPng(std::span<const uint8_t> file);  // width and height
    static constexpr int LargestSide = 4096;                                             // what every phone draws

    // For pixels that came from elsewhere.
    void MultiplyByAlpha();
    Image Halved() const;  // each pixel the mean of four
    std::string Png() const;
    void WritePng(const std::string& path) const;  // throws a WriteError

    uint8_t* At(int x, int y) { return &Pixels[(size_t(y) * Width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &Pixels[(size_t(y) * Width + x) * 4]; }
};
