/*
 * Checks which files Image::Decode takes and how Image::Halved rounds and treats odd shapes. The
 * pictures are made in memory, partly with Image::Png.
 */
#include "engine/graphics/Image.h"

#include <gtest/gtest.h>

TEST(Image, OnlyWhatTheContentBuilderMakesIsDecoded) {
    const auto decode = [](const std::string& bytes) {
        return Image::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    };
    const auto pngOf = [](int width, int height) { return Image::Of(width, height).Png(); };
    const std::string sound = pngOf(Image::LargestSide, 1);
    EXPECT_TRUE(decode(sound));
    // Cut in the middle, so the pixels are incomplete.
    EXPECT_FALSE(decode(sound.substr(0, sound.size() / 2)));
    EXPECT_FALSE(decode(pngOf(1, Image::LargestSide + 1)));
    EXPECT_FALSE(decode("P6 1 1 255\nabc"));

    std::string without(128, '\0');  // a PCX of 0 x 16
    for (const auto& [at, value] : {std::pair{0, 10}, {1, 5}, {2, 1}, {3, 8}, {4, 1}, {10, 15}, {65, 3}})
        without[size_t(at)] = char(value);
    EXPECT_FALSE(decode(without));
}

TEST(Image, HalvesToMeansWhateverItsShape) {
    const auto halved = [](int width, int height, std::vector<uint8_t> greys) {
        Image image{width, height};
        // The same value in all four channels, so that reading back one of them is enough.
        for (const uint8_t grey : greys) image.Pixels.insert(image.Pixels.end(), 4, grey);
        const Image half = image.Halved();
        greys.clear();
        for (size_t i = 3; i < half.Pixels.size(); i += 4) greys.push_back(half.Pixels[i]);
        return greys;
    };
    using Greys = std::vector<uint8_t>;
    // (0 + 40 + 80 + 120 + 2) / 4 is 60, and four times 255 stays 255.
    EXPECT_EQ(halved(4, 2, {0, 40, 255, 255, 80, 120, 255, 255}), (Greys{60, 255}));
    // The third column has no partner and is left out.
    EXPECT_EQ(halved(3, 1, {10, 30, 200}), Greys{20});
    // The only column counts twice: (2 * 100 + 2 * 200 + 2) / 4 is 150.
    EXPECT_EQ(halved(1, 4, {10, 30, 100, 200}), (Greys{20, 150}));
}
