/*
 * Checks Decimal through tables of cases that go from text to Decimal and, mostly, back to text.
 * Text is the stricter measure: it shows how many places a number keeps, while == compares the
 * value alone. The tables cover calculating, rounding, conversion, parsing and both stored forms,
 * with most weight on the limits: 28 places, the largest number, ties and input that must be
 * refused.
 */
#include "engine/base/math/Decimal.h"

#include <gtest/gtest.h>

namespace {

// For text that has to parse. Text that must be refused goes to Decimal::Parse directly.
Decimal D(const char* text) { return Decimal::Parse(text).value(); }
// 2^96 - 1, the largest number that 96 bits of digits hold.
constexpr auto Most = "79228162514264337593543950335";

// Sums keep the longer number of places (1.50 + -0.5 is 1.00) and products add them up (1.20 * 3
// is 3.60). What doesn't fit is rounded half to even: 5e-20 * 1e-9 is half of the last place and
// becomes 0, 15e-20 * 1e-9 is one and a half and becomes 2. Dividing by 0 gives 0.
TEST(Decimal, Calculates) {
    const struct {
        const char* A;
        char Sign;
        const char* B;
        const char* Result;
    } cases[] = {
        {"0.1", '+', "0.2", "0.3"},
        {"1.50", '+', "-0.5", "1.00"},
        {"-3", '+', "1", "-2"},
        {"18446744073709551615", '+', "1", "18446744073709551616"},
        {"1", '+', "0.0000000000000000000000000001", "1.0000000000000000000000000001"},
        {"79228162514264337593543950334", '+', "0.5", "79228162514264337593543950334"},  // half to even
        {"79228162514264337593543950333", '+', "0.5", "79228162514264337593543950334"},
        {"1.20", '*', "3", "3.60"},
        {"-99999999999", '*', "99999999999", "-9999999999800000000001"},
        {"0.00000000000000000005", '*', "0.00000001", "0.0000000000000000000000000005"},
        {"0.00000000000000000005", '*', "0.000000001", "0.0000000000000000000000000000"},
        {"0.00000000000000000015", '*', "0.000000001", "0.0000000000000000000000000002"},
        {"1234567890123456789.123", '*', "98765.4321", "121932631124828532123411.67505"},
        {"1", '/', "3", "0.3333333333333333333333333333"},
        {"2", '/', "3", "0.6666666666666666666666666667"},
        {"1.00", '/', "2", "0.50"},
        {"1", '/', "8", "0.125"},
        {"100", '/', "0.001", "100000"},
        {"-7", '/', "1.75", "-4"},
        {Most, '/', "3", "26409387504754779197847983445"},
        {"5", '/', "0", "0"},
    };
    for (const auto& it : cases) {
        const Decimal a = D(it.A), b = D(it.B), result = it.Sign == '+' ? a + b : it.Sign == '*' ? a * b : a / b;
        EXPECT_EQ(result.Text(), it.Result) << it.A << it.Sign << it.B;
    }
    // Too large a result stops at the largest number and keeps its sign, instead of wrapping
    // around.
    EXPECT_EQ((D(Most) * 2).Text(), Most);
    EXPECT_EQ((D(Most) * -2).Text(), std::string("-") + Most);
    EXPECT_EQ((-D(Most) - 1).Text(), std::string("-") + Most);
}

TEST(Decimal, ComparesByValue) {
    EXPECT_EQ(D("1.5"), D("1.50"));
    EXPECT_EQ(D("-0.0"), Decimal());
    EXPECT_LT(D("-2"), D("-1.99"));
    EXPECT_LT(D("0.0000000000000000000000000001"), D("1"));
    // Both have the same digits and differ only in where the point stands, so comparing digits
    // alone would call them equal.
    EXPECT_GT(D(Most), D("7.9228162514264337593543950335"));
}

// Cut goes toward zero, Round takes a half to the even neighbour, RoundAway takes it away from
// zero: -2.5 becomes -2, -2 and -3. A number with fewer places than asked for gets no zeros added,
// so 7.1 stays 7.1.
TEST(Decimal, RoundsInEveryNamedWay) {
    const struct {
        const char* Value;
        int Places;
        const char *Cut, *Even, *Away;
    } cases[] = {{"0.155", 2, "0.15", "0.16", "0.16"}, {"0.125", 2, "0.12", "0.12", "0.13"},
                 {"-2.5", 0, "-2", "-2", "-3"},        {"3.5", 0, "3", "4", "4"},
                 {"2.51", 0, "2", "3", "3"},           {"7.1", 2, "7.1", "7.1", "7.1"}};
    for (const auto& it : cases) {
        EXPECT_EQ(D(it.Value).Cut(it.Places).Text(), it.Cut);
        EXPECT_EQ(D(it.Value).Round(it.Places).Text(), it.Even);
        EXPECT_EQ(D(it.Value).RoundAway(it.Places).Text(), it.Away);
    }
}

// A float counts with seven significant digits: 16777216 becomes 16777220. Ties go to even there
// too, so 4194304.5 loses its half and 4194305.5 goes up to 4194306.
TEST(Decimal, ConvertsFromAndToPlainNumbers) {
    const struct {
        float Value;
        const char* Text;
    } floats[] = {{0.1f, "0.1"},
                  {1.2345678f, "1.234568"},
                  {16777216.f, "16777220"},
                  {-0.005f, "-0.005"},
                  {1e-10f, "0.0000000001"},
                  {4194304.5f, "4194304"},
                  {4194305.5f, "4194306"},
                  {0, "0"},
                  {1e-30f, "0"},
                  {99999.998f, "100000"},
                  {NAN, "0"}};
    for (const auto& it : floats) EXPECT_EQ(Decimal(it.Value).Text(), it.Text) << it.Value;
    EXPECT_EQ(Decimal(1e30f), Decimal::Largest());
    // As a double the sum is 0.30000000000000004; the noise must not reach the Decimal.
    EXPECT_EQ(Decimal(0.1 + 0.2).Text(), "0.3");

    // To cuts toward zero and stops at the limits of the type, so a negative number becomes 0 when
    // unsigned. ToKey cuts as well but gives nothing when the whole part doesn't fit.
    EXPECT_EQ(D("-2.9").To(), -2);
    EXPECT_EQ(D("1e12").To(), INT32_MAX);
    EXPECT_EQ(D("-1e12").To(), INT32_MIN);
    EXPECT_EQ(D("-1").To<uint32_t>(), 0u);
    EXPECT_EQ(D("1e25").To<int64_t>(), INT64_MAX);
    EXPECT_EQ(D("2147483647.9").ToKey(), INT32_MAX);
    EXPECT_EQ(D("2147483648").ToKey(), std::nullopt);
    EXPECT_EQ(D("12.5").ToFloat(), 12.5f);
}

TEST(Decimal, ReadsDigitsOfAnyLength) {
    const struct {
        const char* Text;
        const char* Value;
    } cases[] = {{" +12.50 ", "12.50"},
                 {"1E-05", "0.00001"},
                 {"1.5e3", "1500"},
                 {".5", "0.5"},
                 {"1e-99", "0"},
                 {"0.33333333333333333333333333333333333333333333333333333333333333333333333333333333",
                  "0.3333333333333333333333333333"},
                 {"1e400", Most}};
    for (const auto& it : cases) EXPECT_EQ(D(it.Text).Text(), it.Value);
    // In turn: nothing at all, a sign without digits, a comma, a second point, hexadecimal, an
    // exponent without digits and a space inside.
    for (const char* bad : {"", "-", "1,5", "1.2.3", "0x10", "1e", "1 2"})
        EXPECT_FALSE(Decimal::Parse(bad)) << bad;
}

TEST(Decimal, IsStoredInSixteenBytes) {
    ByteWriter writer;
    WriteBytes(D("-7922816251426433759354395033.5"), writer);
    const std::vector<uint8_t> bytes = writer.Take();
    // Twelve bytes of digits, all ones here, then four more: the third of them counts the places,
    // and the top bit of the last is the sign.
    EXPECT_EQ(bytes,
              std::vector<uint8_t>({255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 0, 0, 1, 128}));

    // Changes one byte in a copy, so each case starts from the same valid bytes.
    const auto read = [&](size_t place, uint8_t value) {
        auto changed = bytes;
        changed[place] = value;
        ByteReader reader(changed);
        return Decimal::Read(reader);
    };
    EXPECT_EQ(read(14, 28).Text(), "-7.9228162514264337593543950335");
    // Refused: more than 28 places, a byte set that has to be 0, and a bit set beside the sign.
    EXPECT_THROW(read(14, 29), BadData);
    EXPECT_THROW(read(12, 1), BadData);
    EXPECT_THROW(read(15, 0xC0), BadData);
}

// 4.50 keeps its last zero, which a detour through double would lose. A whole number is written
// with one place.
TEST(Decimal, KeepsItsPlacesInJson) {
    const auto json = Json::Parse("[1200, 4.50, 0.1]");
    std::vector<Decimal> values;
    FieldReader reader;
    ReadJson(values, *json, reader);
    EXPECT_EQ(ToJson(values).Write(), "[1200.0,4.50,0.1]");
}

}  // namespace
