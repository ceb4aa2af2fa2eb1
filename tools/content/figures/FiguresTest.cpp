/*
 * Writes small made-up figures into a test folder, reads them back as a cast, and checks
 * inheritance, drawn poses and the reporting of mistakes. SetUp provides the figure Imp with two
 * painted parts; the tests put others on top of it with Describe and Paint, and these must be
 * written before Cast::Read is called. Found lasts through a whole test, so faults of an earlier
 * call still count in a later check unless it is cleared.
 */
#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"
#include "engine/platform/Files.h"
#include "tools/content/figures/FigureDrawings.h"

namespace {

struct Figures : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    Faults Found;

    void SetUp() override {
        // Two keys in a loop go there and back: dx is 0 at the start, 8 at half and 0 again at the
        // end, while dy stays 4. Horn runs through its keys twice in one clip. The numbers
        // expected in the tests rest on this.
        Describe("Imp", R"({"battleScale": 1, "order": ["Body", "Horn"],
            "parts": {"Body": {"pivot": [10, 20]}, "Horn": {"parent": "Body", "pivot": [10, 0]}},
            "clips": {"Idle": {"length": 1, "loop": true, "tracks": {
                "Body": {"dx": [0, 8], "dy": [4]}, "Horn": {"angle": [0, 90], "ease": ["Linear"], "times": 2}}}}})");
        Paint("Imp/Body", "#AA0000");
        Paint("Imp/Horn", "#00BB00");
    }
    void Describe(const std::string& name, const std::string& text) {
        ReplaceFile(Folder / "cast" / (name + ".figure.json"), text);
    }
    void Paint(const std::string& sprite, const std::string& color) {
        ReplaceFile(Folder / ("art/Figure" + sprite + ".svg"),
                    R"(<svg viewBox="0 0 20 20"><rect stroke="#3A2752" stroke-width="10" fill=")" + color +
                        R"("/></svg>)");
    }
};

TEST_F(Figures, OneTakesWhatItLacksFromThoseThatItBuildsOn) {
    Describe("Red", R"({"on": "Imp", "colors": {"#AA0000": "#00BB00", "#00BB00": "#0000CC"},
        "parts": {"Horn": {"pivot": [5, 5]}}, "clips": {"Idle": {"tracks": {"Body": {"sx": [2]}}}}})");
    Describe("Blue", R"({"on": "Red", "colors": {"#00BB00": "#DDDDDD"}})");
    Paint("Blue/Horn", "#00BB00");
    const Cast cast = Cast::Read(Folder, Found);
    ASSERT_EQ(Found, Faults{});

    const Figure &red = cast.Members.at("Red"), &blue = cast.Members.at("Blue");
    // Imp's body is #AA0000. Red turns it into #00BB00 and stops there, though it also maps
    // #00BB00 to #0000CC; Blue then turns that #00BB00 into #DDDDDD.
    EXPECT_TRUE(red.Pictures.at("Body").Body.contains("#00BB00")) << "a colour is replaced once";
    EXPECT_TRUE(blue.Pictures.at("Body").Body.contains("#DDDDDD")) << "by each of the line in turn";
    EXPECT_TRUE(blue.Pictures.at("Horn").Body.contains("#00BB00")) << "its own pictures stay";
    EXPECT_EQ(blue.parts.at("Horn").parent, "Body");
    EXPECT_EQ(blue.parts.at("Horn").pivot, Vec2(5, 5));
    const auto& tracks = blue.clips.at("Idle").tracks;
    // Red's track for Body has only sx. Were it merged with Imp's key by key, the shift here would
    // be 8, 4.
    EXPECT_EQ(tracks.at("Body").At(0.5f, true).Shift, Vec2()) << "a track is replaced whole";
    // Twice 0.875 is 1.75 rounds: three quarters through the second, halfway back from 90 to 0.
    EXPECT_NEAR(tracks.at("Horn").At(0.875f, true).Angle, 45, 1e-3) << "on its second way back";
    EXPECT_EQ(std::ranges::count(cast.Members.at("Blue").Files, Folder / "art/FigureImp/Body.svg"), 1)
        << "a change of the base draws it anew";
}

TEST_F(Figures, PicturesAndFlipBooksShowThePoseOfTheirMoment) {
    Describe("Crowd", R"({"on": "Imp", "flipBook": {"clip": "Idle", "pages": 2}})");
    const Cast cast = Cast::Read(Folder, Found);
    const std::string cut =
        WithFigures({.Svg = R"(<svg><figure name="Imp" clip="Idle" at="0.5"/></svg>)"}, cast, Found);
    EXPECT_EQ(Found, Faults{});
    EXPECT_TRUE(cut.contains("matrix(1 0 0 1 8 4)")) << cut;
    EXPECT_LT(cut.find("#AA0000"), cut.find("#00BB00"));

    const std::vector<Drawing> pages = BattleDrawings(cast.Members.at("Crowd"));
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[1].Name, "Crowd1");
    // Two pages divide the loop at 0 and 0.5, where dx is 0 and 8.
    EXPECT_TRUE(pages[0].Svg.contains("matrix(1 0 0 1 0 4)") && pages[1].Svg.contains("matrix(1 0 0 1 8 4)"));
    // Paint draws strokes 10 wide, so the battle's drawing must have widened them. The closing
    // quote is left out to allow for further digits.
    EXPECT_TRUE(pages[0].Svg.contains("stroke-width=\"17"));

    WithFigures({.Svg = R"(<svg><figure name="Imp" clip="Idel"/></svg>)"}, cast, Found);
    EXPECT_EQ(Found.size(), 1u);
}

TEST_F(Figures, SlipsAreNamed) {
    // Each figure is wrong in one place and stands beside the words that its fault must contain.
    // "Odd" building on itself is a circle; the last case names no clip, and its fault shows that
    // a flip book then asks for 'Run'.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"on": "Nobody"})", "on: 'Nobody'"},
        {R"({"on": "Odd"})", "on: 'Odd'"},
        {R"({"on": "Imp", "order": ["Body", "Hron"]})", "order: 'Hron'"},
        {R"({"on": "Imp", "order": ["Horn"]})", "parts.Horn: its parents end at 'Body'"},
        {R"({"on": "Imp", "parts": {"Body": {"parent": "Horn"}}})", "its parents end at"},
        {R"({"on": "Imp", "parts": {"Horn": {"sprite": "Wing"}}})", "FigureOdd/Wing.svg"},
        {R"({"on": "Imp", "points": {"Fire": {"parent": "Arm"}}})", "points.Fire.parent"},
        {R"({"on": "Imp", "clips": {"Skill": {"length": 1, "events": {"Skil": [0.5]}}}})", "the event 'Skill'"},
        {R"({"on": "Imp", "clips": {"Skill": {"length": 1, "events": {"Skill": [1.5]}}}})", "shares from 0 to 1"},
        {R"({"on": "Imp", "clips": {"Idle": {"tracks": {"Tail": {}}}}})", "there is no part 'Tail'"},
        {R"({"on": "Imp", "clips": {"Idle": {"tracks": {"Body": {"at": [0], "dx": [1, 2]}}}}})", "Body.at"},
        {R"({"on": "Imp", "flipBook": {"pages": 4}})", "there is no clip 'Run'"}};
    for (const auto& [text, fault] : cases) {
        SCOPED_TRACE(text);
        Describe("Odd", text);
        // Found[0] must belong to this case and not to the one before.
        Found.clear();
        EXPECT_FALSE(Cast::Read(Folder, Found).Members.contains("Odd"));
        ASSERT_FALSE(Found.empty());
        EXPECT_TRUE(Found[0].contains("Odd.figure.json") && Found[0].contains(fault)) << Found[0];
    }
}

}  // namespace
