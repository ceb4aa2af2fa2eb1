/*
 * Checks angles on the axes, between them and for zero directions, including a negative angle so
 * small that it would round to 360.
 */
#include "engine/base/math/Directions.h"

#include <gtest/gtest.h>

TEST(Directions, CountCounterClockwiseFromTheRight) {
    const std::pair<Vec2, float> cases[] = {{{2, 0}, 0},    {{0, 3}, 90}, {{-1, 0}, 180}, {{0, -1}, 270},
                                            {{1, -1}, 315}, {{0, 0}, 0},  {{-0.f, 0}, 0}, {{1, -1e-9f}, 0}};
    for (const auto& [direction, angle] : cases) EXPECT_EQ(AngleOf(direction), angle);
    EXPECT_TRUE(DirectionOf(90).Near({0, 1}));
    EXPECT_TRUE(ClockwiseFromUp(30).Near({0.5f, 0.8660254f}));
    EXPECT_TRUE(Turned({0, 5}, 90).Near({-1, 0}));
    EXPECT_TRUE(Turned({}, 90).Near({0, 1}));
    // Up must land on the direction at length 1: (3, -4) / 5.
    EXPECT_TRUE((Facing({3, -4}) * Vec3{0, 1}).XY().Near({0.6f, -0.8f}));
    EXPECT_EQ(Facing({}), Quat());
    // A length right at the limit still counts as zero.
    EXPECT_EQ((Vec2{1e-5f, 0}.Normalized()), Vec2());
}
