/*
 * Hands in buffers filled with sevens, so that a first byte of 7 tells a reused one from a new
 * one.
 */
#include "engine/graphics/SparePixels.h"

#include <gtest/gtest.h>

TEST(SparePixels, GoToThePicturesThatNeedThemAndAreNoMoreThanTwoLargeOnes) {
    constexpr size_t megabyte = 1 << 20;
    const auto keep = [](size_t megabytes) { KeepPixels(std::vector<uint8_t>(megabytes * megabyte, 7)); };
    const auto isSpare = [](size_t megabytes) {
        return TakePixels(megabytes * megabyte).at(0) == 7;
    };  // or new: 0
    keep(4);
    EXPECT_FALSE(isSpare(1) || isSpare(5));
    EXPECT_TRUE(isSpare(3));
    EXPECT_FALSE(isSpare(3)) << "taken";

    // The last brings 33 of 24 MB, so 2 and one 10 go.
    for (const size_t megabytes : {10, 2, 11, 10}) keep(megabytes);
    EXPECT_FALSE(isSpare(2));
    EXPECT_TRUE(isSpare(10) && isSpare(10));
    EXPECT_FALSE(isSpare(10));
}
