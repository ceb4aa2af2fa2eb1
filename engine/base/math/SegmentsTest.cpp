/*
 * Checks that segments cross only where both reach, while the lines through them may meet further
 * out.
 */
#include "engine/base/math/Segments.h"

#include <gtest/gtest.h>

TEST(Segments, CrossOnlyBetweenTheirEnds) {
    EXPECT_TRUE(CrossCheck2D({0, 0}, {2, 2}, {0, 2}, {2, 0}));
    EXPECT_FALSE(CrossCheck2D({0, 0}, {1, 1}, {2, 0}, {3, 1}));
    // The lines meet at (2, 0), past the end of the first segment.
    EXPECT_FALSE(CrossCheck2D({0, 0}, {1, 0}, {2, -1}, {2, 1}));
    EXPECT_EQ(TryGetCrossCheck2DVector({0, 0}, {1, 0}, {2, -1}, {2, 1}), (Vec2{2, 0}));
    EXPECT_EQ(TryGetCrossCheck2DVector({0, 0}, {1, 1}, {2, 0}, {3, 1}), std::nullopt);
}
