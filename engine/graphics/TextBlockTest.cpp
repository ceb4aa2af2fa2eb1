/*
 * Checks how text is set and drawn: tags, line breaks in several scripts, fitting an area and
 * showing signs one by one. Many expectations are relative: a text is measured against a simpler
 * one in the same style, so they follow the metrics of the font. Measure serves where the size
 * alone counts, and a block that is Set where signs, font size or pixels matter. The last test
 * draws on a TestScreen and counts the pixels it reads back.
 */
#include "engine/graphics/TextBlock.h"

#include <gtest/gtest.h>

#include "engine/graphics/TestScreen.h"

namespace {

// GoogleTest makes a new fixture for each test, so a test may change Style without putting it
// back.
struct TextBlockTest : testing::Test {
    // Members are initialised before this body runs, so Latin already exists here. The fallback
    // gives it the Chinese, Japanese and Korean signs that the tests below use.
    TextBlockTest() { Latin->SetFallbacks({TestScreen::FontOf("opentype/noto/NotoSansCJK-Bold.ttc")}); }

    std::shared_ptr<Font> Latin = TestScreen::FontOf("truetype/quicksand/Quicksand-Bold.ttf");
    // Has to stay below Latin: members are initialised in the order of their declaration, and this
    // one copies that pointer.
    TextStyle Style{.Font = Latin, .Size = 20};

    // Measures without a limit on the width, so the result is that of the longest line, and it can
    // serve as the exact room for a later Measure.
    float Width(std::string_view text) { return TextBlock::Measure(text, Style).X; }
};

TEST_F(TextBlockTest, Tags) {
    struct Case {
        const char* Written;
        const char* Shown;  // of the same width, without any tag
    };
    for (const Case& it : {
             Case{"a<color=#f00>b</color>c", "abc"},
             {"<color=#FF6B5E80>b", "b"},
             {"<color=red>b</color>", "b"},
             {"a</color>b</i></size>", "ab"},
             {"a</color=#ff0000>b", "ab"},
             {"<i>ab</i>c", "abc"},
             {"a > b", "a > b"},
             {"a < b", "a < b"},
             {"<", "<"},
             {"a<b>b</b>", "a<b>b</b>"},
             {"<color=nocolour>", "<color=nocolour>"},
             {"<size=>", "<size=>"},
             {"<size=x>", "<size=x>"},
             {"<color=#12345>", "<color=#12345>"},
             {"a\r\nb", "a\nb"},
         }) {
        TextBlock written, shown;
        written.Set(it.Written, Style, {1000, 100});
        // A closing tag behind each "<" shows nothing and keeps the rest from being read as a tag.
        std::string plain;
        // "a < b" becomes "a <</i> b": still five signs, as the added tag has none.
        for (const char sign : std::string_view(it.Shown)) {
            plain += sign;
            if (sign == '<') plain += "</i>";
        }
        shown.Set(plain, Style, {1000, 100});
        EXPECT_EQ(written.Signs(), shown.Signs()) << it.Written;
        EXPECT_NEAR(written.Size().X, shown.Size().X, 0.6f) << it.Written;
    }

    const float one = Width("a");
    EXPECT_NEAR(Width("<size=40>a"), one * 2, 0.1f);
    EXPECT_NEAR(Width("<size=150%>a</size>a"), one * 2.5f, 0.1f);
    // The percentage refers to the 20 of the style, not to the 40 around it: the first sign is 30
    // high and the second, after the closing tag, 40 again, so 1.5 + 2 widths. Relative to the 40
    // it would be 3 + 2.
    EXPECT_NEAR(Width("<size=40><size=150%>a</size>a"), one * 3.5f, 0.1f) << "of the text's own size";
}

TEST_F(TextBlockTest, ShowsTagsAsWrittenWhereItIsToldTo) {
    TextBlock block;
    Style.Tags = false;
    block.Set("<i>ab</i>", Style, {1000, 100});
    // Three signs for the opening tag, two letters and four for the closing tag.
    EXPECT_EQ(block.Signs(), 9);
}

TEST_F(TextBlockTest, BreaksLinesWhereReadersDo) {
    const auto lines = [&](std::string_view text, float width) {
        // Height over the height of a single line, plus a half so that the cast rounds to the
        // nearest count instead of down.
        return int(TextBlock::Measure(text, Style, width).Y / TextBlock::Measure("a", Style).Y + 0.5f);
    };
    EXPECT_EQ(lines("one two", Width("one two")), 1);
    EXPECT_EQ(lines("one two", Width("one tw")), 2);
    EXPECT_EQ(lines("one two ", Width("one two")), 1) << "a blank at the end needs no room";
    EXPECT_EQ(lines("onetwothree", Width("onetw")), 3) << "a word without end";
    EXPECT_EQ(lines("a\n\nb", 1000), 3);

    EXPECT_EQ(TextBlock::Measure("학원 학원", Style, 60).X, Width("학원")) << "Korean breaks at blanks";

    // The room ends right behind the "2". A short unit that no longer fits takes the number with
    // it to the next line, which leaves "aaaa"; a longer word such as "some" doesn't.
    const auto longest = [&](std::string_view text) { return TextBlock::Measure(text, Style, Width("aaaa 2")).X; };
    for (const char* text : {"aaaa 2 s", "aaaa 2 s."})
        EXPECT_EQ(longest(text), Width("aaaa")) << "a number keeps its unit";
    EXPECT_EQ(longest("aaaa 2 some"), Width("aaaa 2"));
}

TEST_F(TextBlockTest, KeepsSignsOfChineseAndJapaneseTogether) {
    struct Case {
        const char* Text;
        int Room, Longest, Lines;  // in signs
    };
    for (const Case& it : {
             Case{"学院学院", 2, 2, 2},
             {"学院。学", 2, 2, 3},    // no line begins with a stop,
             {"学「院学", 2, 2, 3},    // or ends with a quote that opens
             {"学院学３回", 4, 3, 2},  // a number stays with what it counts,
             {"学三秒間で", 3, 3, 3},
             {"第３章の学院", 4, 4, 2},
             {"学院のスキル", 5, 3, 2},   // and a word in katakana whole,
             {"学スクールバス", 5, 5, 3}  // if a line can hold it
         }) {
        // These signs are as wide as the font size, 20. The extra 1 keeps rounding from pushing
        // out a sign that just fits: a room of 2 signs is 41 wide.
        const Vec2 size = TextBlock::Measure(it.Text, Style, float(it.Room) * 20 + 1);
        EXPECT_NEAR(size.X, it.Longest * 20, 1) << it.Text;
        EXPECT_NEAR(size.Y / TextBlock::Measure("学", Style).Y, it.Lines, 0.1) << it.Text;
    }
}

TEST_F(TextBlockTest, ChineseAndJapaneseLinesEndWhereAReaderPauses) {
    struct Case {
        const char* Text;
        int Room, Longest;  // in signs, of two lines
    };
    for (const Case& it : {
             Case{"選ぶと、先生の話", 6, 4},    // with a clause,
             {"今日は、行く。学院だよ", 8, 7},  // rather with a sentence,
             {"私は学園へ行った", 6, 5},        // else with a phrase,
             {"今日は本に書き込むよ", 7, 5},    // not within a verb
             {"他在三天以內學會了", 6, 6},      // or a span,
             {"学院学院の学院学", 4, 4},        // but never for another line
         }) {
        // The first text has 8 signs and room for 6. Filling the line would give 6 and 2, but it
        // ends behind the comma, which gives 4 and 4.
        const Vec2 size = TextBlock::Measure(it.Text, Style, float(it.Room) * 20 + 1);
        EXPECT_NEAR(size.X, it.Longest * 20, 1) << it.Text;
        EXPECT_NEAR(size.Y / TextBlock::Measure("学", Style).Y, 2, 0.1) << it.Text;
    }
}

TEST_F(TextBlockTest, CentredLinesAreAboutEquallyLong) {
    // Exactly five words fit. Six words filled greedily would leave "six" alone, while balanced
    // lines hold three words each.
    const float room = Width("one two three four five");
    const auto longest = [&](std::string_view text) { return TextBlock::Measure(text, Style, room).X; };
    Style.Align = eTextAlign::Center;
    EXPECT_EQ(longest("one two three four five six"), Width("one two three"));
    EXPECT_EQ(longest("one two three four five six\none"), Width("one two three")) << "each paragraph for itself";
    EXPECT_EQ(longest("one two three four. Five six seven"), Width("one two three four."))
        << "ends with a sentence";
    EXPECT_EQ(longest("a nobodyeverbreaksthis word"), Width("nobodyeverbreaksthis"));
    Style.Align = eTextAlign::Left;
    EXPECT_EQ(longest("one two three four five six seven"), Width("one two three four five"));
    // Filling the line would leave "I" by itself, so even a text aligned to the left breaks
    // earlier here.
    EXPECT_EQ(longest("one two three four five I"), Width("one two three")) << "leaves no word alone";
}

TEST_F(TextBlockTest, FitsItsArea) {
    const std::string text = "A text that needs a lot of room, more than there is";
    TextBlock block;
    Style.SmallestSize = 8;
    block.Set(text, Style, {200, 30});
    EXPECT_LE(block.Size().Y, 30.5f);
    EXPECT_LT(block.FontSize(), 20);
    // Back to 0, so that the text can't shrink and has to be shortened to fit.
    Style.SmallestSize = 0;
    Style.Overflow = eTextOverflow::Ellipsis;
    block.Set(text, Style, {200, 30});
    EXPECT_LE(block.Size().X, 200);
    EXPECT_LT(block.Signs(), int(text.size()) + 1);
    EXPECT_LE(block.Size().Y, 30.5f);
}

TEST_F(TextBlockTest, ShowsSignsOneByOne) {
    TestScreen screen(100, 40);
    TextBlock block;
    Style.Tint = {0, 0, 0, 1};
    Style.Outline = 1;
    block.Set("I<color=#000000> I</color>", Style, {100, 40});
    EXPECT_EQ(block.Signs(), 3);
    // Draws the block on white with so many signs shown and counts the pixels whose first channel
    // is below 128. A pixel has four bytes, hence the steps of 4.
    const auto dark = [&](int signs) {
        block.ShownSigns = signs;
        screen.Draws.Clear({1, 1, 1, 1}, screen.Size);
        screen.Painter.Place({});
        block.Draw(screen.Painter, {});
        screen.Show();
        int count = 0;
        const Image image = screen.Draws.Read(screen.Size);
        for (size_t i = 0; i < image.Pixels.size(); i += 4) count += image.Pixels[i] < 128;
        return count;
    };
    const int one = dark(1), all = dark(3);
    EXPECT_EQ(dark(0), 0);
    EXPECT_GT(one, 10);
    EXPECT_EQ(dark(2), one) << "the blank is a sign as well";
    // The tag gives the second "I" the same black as the first, so both together cover about twice
    // the pixels; a quarter of one is allowed for smoothed edges.
    EXPECT_NEAR(all, 2 * one, one / 4);
    // The block isn't set again after the loss, so drawing alone has to bring its glyphs back, to
    // the very same number of pixels.
    WhenGraphicsLost();
    EXPECT_EQ(dark(3), all);
}

}  // namespace
