/*
 * Checks the text functions and the dates, numbers and random draws next to them against fixed
 * examples. Tables of cases cover ordinary values along with the ends of the ranges and broken
 * input. The random test draws from fixed seeds, so its counts repeat from run to run.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/math/Numbers.h"
#include "engine/base/math/Random.h"

namespace {

TEST(Format, FillsPlacesAndNeverFails) {
    EXPECT_EQ(Format("{1} of {0:N0}", 1200, "three"), "three of 1,200");
    // Doubled brackets give one each: "{{" opens, "{0}" is filled with 7, and the next "}}"
    // closes.
    EXPECT_EQ(Format("{{{0}}} 50% }}", 7), "{7} 50% }");
    // "{x}" has no index and "{0:" no closing bracket, so both stay; the value 9 is used by no
    // place.
    EXPECT_EQ(Format("{0} {1} {x} {0:", 7, 8, 9), "7 8 {x} {0:");
    EXPECT_EQ(Format("{2} {", 7), "{2} {");
    EXPECT_EQ(Format("{0:yyyy.MM.dd HH:mm}", DateTime::Of(2024, 2, 9, 18, 5)), "2024.02.09 18:05");
}

// The double nearest to 1.005 lies a little below it, so "1.01" also demands that Decimal takes
// the digits as they are written.
TEST(Format, KnowsThePatternsOfNumbers) {
    const struct {
        const char* Pattern;
        Decimal Number;
        const char* Text;
    } cases[] = {{"", 0.5f, "0.5"},
                 {"N0", 1234567.5f, "1,234,568"},
                 {"N2", -1234.5, "-1,234.50"},
                 {"0", 2.5, "3"},
                 {"000", 7, "007"},
                 {"0.00", 1.005, "1.01"},
                 {"0.0", -0.04, "0.0"},
                 {"0.#", 3, "3"},
                 {"0.##", 0.155, "0.16"},
                 {" 0.##", 1.5, " 1.5"},
                 {"#0", 0, "0"},
                 {"#.#", 0.5, ".5"},
                 {"+0%", 12, "+12%"},
                 {"0.0#", 1, "1.0"},
                 {"words", 1, "words"}};
    for (const auto& it : cases) EXPECT_EQ(FormatNumber(it.Number, it.Pattern), it.Text) << it.Pattern;
}

// 999999 has to stay "999.9K" rather than round up to "1M", and 1050000 drops its zero behind the
// point. INT64_MIN has no positive counterpart.
TEST(Text, ShortensLargeNumbers) {
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},           {999, "999"},        {1000, "1K"},          {1234, "1.2K"},       {12345, "12.3K"},
        {999999, "999.9K"}, {1050000, "1M"},     {123456789, "123.4M"}, {2147483647, "2.1G"}, {-1234, "-1.2K"},
        {-100, "-100"},     {INT64_MAX, "9.2E"}, {INT64_MIN, "-9.2E"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(TransformNumber(number), text);
}

TEST(Text, ComparesVersionsPartByPart) {
    EXPECT_LT(Version::Of("1.100.0"), Version::Of("2.0.0"));
    // As text "10" would stand before "3"; the parts have to compare as numbers.
    EXPECT_LT(Version::Of("1.2.3"), Version::Of("1.2.10"));
    for (const char* bad : {"", "1.2", "1.2.3.4", "1.x.3"}) EXPECT_EQ(Version::Of(bad), Version());
}

TEST(DateTime, ReadsDaysAndNeverCalculatesWithTheEnds) {
    EXPECT_EQ(GetDateFromyyyyMMdd("20240229"), DateTime::Of(2024, 2, 29));
    for (const char* bad : {"", "20230229", "2024-1-1", "2024 101", "00000101"})
        EXPECT_EQ(GetDateFromyyyyMMdd(bad), DateTime::Smallest()) << bad;
    // Smallest and Largest stand for themselves: shifting or subtracting must leave them as they
    // are.
    EXPECT_EQ(DateTime::Smallest().ToGameClock(), DateTime::Smallest());
    EXPECT_EQ(DateTime::Largest() - OneDay, DateTime::Largest());
    // The game clock runs nine hours ahead here: 15:00 on the last day of the year is already
    // midnight of the next.
    EXPECT_EQ(DateTime::Of(2024, 12, 31, 15).ToGameClock(), DateTime::Of(2025, 1, 1));
    // Before 1970 a day still has to be cut back to its own midnight, not forward to the next.
    EXPECT_EQ(DateTime::Of(1969, 12, 31, 23).Date(), DateTime::Of(1969, 12, 31));
    EXPECT_EQ(GetTime(1500.5), DateTime{1501});
}

TEST(Numbers, ConvertsWithoutSurprises) {
    EXPECT_TRUE(FloatEquals(0.3f, 0.1f + 0.2f));
    EXPECT_FALSE(FloatEquals(0, 0.0001f));
    EXPECT_EQ(ToWhole(-2.9f), -2);
    // What is too large or too small stops at the end of the range, and what is no number gives 0.
    EXPECT_EQ(ToWhole(1e20f), INT32_MAX);
    EXPECT_EQ(ToWhole(-1e20), INT32_MIN);
    EXPECT_EQ(ToWhole(std::nanf("")), 0);
    // The part times 100 would not fit into 64 bits. It lies just under half, so the cut result is
    // 49.
    EXPECT_EQ(Percent(INT64_MAX / 2, INT64_MAX), 49);
    EXPECT_EQ(Percent(5, 0), 0);
}

TEST(Random, KeepsItsBoundsAndWeights) {
    Random random(7);
    EXPECT_EQ(random.Range(5, 5), 5);
    int counts[3] = {}, lucky = 0;
    for (int i = 0; i < 10000; i++) {
        // The bounds may come in the wrong order.
        const float real = random.Range(2.f, -1.f);
        EXPECT_TRUE(real >= -1 && real <= 2);
        // The distance between these bounds does not fit into an int, and the upper one must never
        // be drawn.
        const int whole = random.Range(INT32_MIN, INT32_MAX);
        EXPECT_LT(whole, INT32_MAX);
        // Weights give an index: 3, 0 and 1 mean about 7500, none and 2500 of the 10000 draws.
        counts[random.Range(std::vector{3, 0, 1})]++;
        EXPECT_TRUE(random.Chance(1) && !random.Chance(0));
        lucky += random.Chance(0.1f);
    }
    // One draw in ten makes 1000 with a standard deviation of 30, so the margin is five of those.
    EXPECT_NEAR(lucky, 1000, 150);
    EXPECT_NEAR(counts[0], 7500, 250);
    EXPECT_EQ(counts[1], 0);
    // Without any weight to draw by, the index is 0.
    EXPECT_EQ(random.Range(std::vector{0, 0}), 0);
    EXPECT_EQ(random.Range(std::vector<int>()), 0);

    const std::vector letters{1, 2, 3, 4};
    auto shuffled = random.Shuffle(letters);
    std::ranges::sort(shuffled);
    EXPECT_EQ(shuffled, letters);
    // Asking for more than there are gives them all.
    EXPECT_EQ(random.GetRandom(letters, 10).size(), 4u);
    EXPECT_EQ(random.GetRandom(letters, 2).size(), 2u);
    EXPECT_EQ(random.GetRandom(std::vector<int>()), 0);

    // The same everywhere for one seed.
    Random again(42);
    EXPECT_EQ(again.Range(0, 1000), Random(42).Range(0, 1000));
}

}  // namespace
