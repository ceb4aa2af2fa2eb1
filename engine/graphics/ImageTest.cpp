#include "engine/graphics/Image.h"

#include <gtest/gtest.h>

TEST(Image, HalvesToMeansWhateverItsShape) {
    const auto halved = [](int width, int height, std::vector<uint8_t> greys) {
        Image image{width, height};
        for (const uint8_t grey : greys) image.Pixels.insert(image.Pixels.end(), 4, grey);
        const Image half = image.Halved();
        greys.clear();
        for (size_t i = 3; i < half.Pixels.size(); i += 4) greys.push_back(half.Pixels[i]);
        return greys;
    };
    using Greys = std::vector<uint8_t>;
    EXPECT_EQ(halved(4, 2, {0, 40, 255, 255, 80, 120, 255, 255}), (Greys{60, 255}));
    EXPECT_EQ(halved(3, 1, {10, 30, 200}), Greys{20});
    EXPECT_EQ(halved(1, 4, {10, 30, 100, 200}), (Greys{20, 150}));
}
