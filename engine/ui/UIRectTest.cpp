/*
 * Builds small templates and compares where their rectangles end up, then reads pixels and taps to
 * see how canvases cover each other. Place asks for Corners, which settles the layout, so checks
 * of places need no frame, while those of colors call Run first. The numbers rest on a screen of
 * 360 by 640 pixels that shows 720 by 1280 units.
 */
#include "engine/animation/Animator.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"

namespace {

struct Rectangles : TestCanvas {
    // As seen from the lower left corner of the screen, in units.
    Rect Place(std::string_view name) {
        // Two units fall on one pixel, hence the factor 2. Corner 0 is the lower left, corner 2
        // the upper right.
        const auto corners = Get<UIRect>(name).Corners();
        const Vec2 low = corners[0].XY() * 2, high = corners[2].XY() * 2;
        return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
    }
    void Expect(std::string_view name, Rect place) {
        const Rect is = Place(name);
        for (auto part : {&Rect::X, &Rect::Y, &Rect::Width, &Rect::Height})
            EXPECT_NEAR(is.*part, place.*part, 0.01f) << name;
    }
};

}  // namespace

TEST_F(Rectangles, HoldOnToTheirParents) {
    // Without an anchor it sits in the middle: (720 - 100) / 2 = 310 and (1280 - 50) / 2 = 615.
    // For FillBottom the width of 100 is ignored, as the anchors give 720.
    const struct {
        std::string_view Rect;
        ::Rect Place;
    } cases[] = {
        {R"({"Size": [100, 50]})", {310, 615, 100, 50}},
        {R"({"Anchor": "Top", "At": [0, -20], "Size": [680, 120]})", {20, 1140, 680, 120}},
        {R"({"Anchor": "BottomRight", "Size": [100, 50]})", {620, 0, 100, 50}},
        {R"({"Anchor": "Fill", "Margin": 24})", {24, 24, 672, 1232}},
        {R"({"Anchor": "FillTop", "Margin": [10, 20], "Height": 88})", {10, 1172, 700, 88}},
        {R"({"Anchor": "FillBottom", "Size": [100, 50]})", {0, 0, 720, 50}},
        {R"({"Anchor": [0, 0, 0.5, 0.25]})", {0, 0, 360, 320}},
    };
    SceneObject& screen = Add(R"({"Canvas": {"Mode": "Overlay"}})");
    for (const auto& [rect, place] : cases) {
        // All are found by the same name, so each is destroyed before the next is added.
        SceneObject& object = Add(R"({"name": "It", "Rect": )" + std::string(rect) + "}", &screen);
        Expect("It", place);
        object.Destroy();
    }
}

TEST_F(Rectangles, RowsColumnsAndGridsFitTheirContent) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "List", "Rect": {"Anchor": "TopLeft", "Width": 400}, "Column": {"Spacing": 10, "Padding": 20},
         "children": [
            {"name": "First", "Rect": {"Anchor": "FillTop", "Height": 100}},
            {"name": "Ignored", "Rect": {"InLayout": false, "Size": [10, 10]}},
            {"name": "Row", "Rect": {"Anchor": "Left"}, "Row": {"Spacing": 5}, "children": [
                {"name": "Small", "Rect": {"Size": [30, 40]}},
                {"name": "Other", "Rect": {"Size": [50, 60]}}]},
            {"name": "Bar", "Rect": {"Anchor": "Fill", "Height": 40}, "Row": {}, "children": [
                {"name": "Name", "Rect": {"Grow": 1, "Size": [0, 40]}},
                {"name": "Value", "Rect": {"Size": [60, 40]}}]}
         ]},
        {"name": "Cells", "Rect": {"Anchor": "BottomLeft", "Width": 320}, "Grid": {"Cell": [100, 80], "Spacing": [10, 10]},
         "children": [{"Rect": {}}, {"Rect": {}}, {"Image": {}}, {"name": "Fourth", "Rect": {}}]}
    ]})");
    // The heights 100, 60 and 40, two gaps of 10 and twice the padding of 20 make 260. In Cells
    // three columns fit exactly, 3 * 100 + 2 * 10 = 320, which leaves two rows: 2 * 80 + 10 = 170.
    Expect("List", {0, 1280 - 260, 400, 260});
    Expect("First", {20, 1160, 360, 100});
    Expect("Row", {20, 1090, 85, 60});
    Expect("Small", {20, 1100, 30, 40});
    Expect("Name", {20, 1040, 300, 40});
    Expect("Cells", {0, 0, 320, 170});
    // It begins the lower row. The third cell has just an Image, but takes its place because Of
    // makes a rectangle for it.
    Expect("Fourth", {0, 0, 100, 80});

    // Asked at once after a change, with nothing drawn yet; also of what is hidden.
    Stage.Find("First")->SetActive(false);
    // First and one gap are gone: 260 - 100 - 10 = 150.
    Expect("List", {0, 1280 - 150, 400, 150});
    Expect("Row", {20, 1200, 85, 60});
    Get<UIRect>("First").Size.Y = 30;
    // Still hidden, so it is placed straight in the column's area, where its own height counts.
    EXPECT_EQ(Get<UIRect>("First").LaidOutSize().Y, 30);
}

TEST_F(Rectangles, WhoeverMovesTheObjectMovesTheRectangle) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "It", "Rect": {"Anchor": "Top", "Size": [100, 100]}}]})");
    Run();
    auto& rect = Get<UIRect>("It");
    // The canvas has its origin in the middle, so 500 is 140 below the upper edge at 640.
    rect.Object().SetLocalPosition({0, 500});
    Expect("It", {310, 1040, 100, 100});
    // Has to follow Expect, because At takes over the move only when the rectangle is placed.
    EXPECT_EQ(rect.At, (Vec2{0, -140}));
    rect.SetAnchor({{0, 0}, {1, 1}});
    Expect("It", {310, 1040, 100, 100});
    EXPECT_EQ(rect.OwnSize(), (Vec2{-620, -1180}));
}

TEST_F(Rectangles, CopiesOfWhatIsInUseStandWhereTheyShould) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Row", "Rect": {"Anchor": "BottomLeft"}, "Row": {}, "children": [
        {"name": "First", "Rect": {"Size": [100, 100]}}, {"name": "Second", "Rect": {"Size": [100, 100]}}]}]})");
    Run();
    // PlaceIn takes a position other than _placed for a move from outside. A copy in which the two
    // disagreed would get a shift in At and miss its place at 200.
    Stage.Find("Second")->Copy(Stage.Find("Row")).SetName("Third");
    Expect("Third", {200, 0, 100, 100});
}

TEST_F(Rectangles, EveryScreenShowsAll) {
    const auto& size = Screen.Program.ScreenSize;
    auto& rect = Add(R"({"Canvas": {"Mode": "Overlay"}})").GetBelow<Canvas>()->Rectangle();
    // The smaller scale counts, so that 720 by 1280 fits whole. 1080 / 720 = 1.5 is less than 2400
    // / 1280 = 1.875, and 2400 / 1.5 gives 1600 units of height. The second screen takes 2048 /
    // 1280 = 1.6 and is 960 wide.
    for (const auto& [pixels, units] :
         {std::pair(Vec2{1080, 2400}, Vec2{720, 1600}), {{1536, 2048}, {960, 1280}}, {{360, 640}, {720, 1280}}}) {
        Screen.Program.ScreenSize = pixels;
        EXPECT_NEAR(rect.LaidOutSize().X, units.X, 0.1f);
        EXPECT_NEAR(rect.LaidOutSize().Y, units.Y, 0.1f);
    }
    EXPECT_EQ(size->X, 360);
}

TEST_F(Rectangles, CanvasesStandInTheirOrder) {
    const auto add = [&](const char* name, const char* canvas, const char* tint) {
        return Ref(Add(std::string(R"({"name": ")") + name + R"(", "Canvas": )" + canvas +
                       R"(, "children": [{"Image": {"Tint": ")" + tint + R"("}}]})"));
    };
    const auto color = [&] {
        Run();
        const Color at = Screen.At(180, 320);
        return at.R > 0.5f ? 'r' : at.G > 0.5f ? 'g' : at.B > 0.5f ? 'b' : '-';
    };
    const auto touched = [&] {
        Widget* widget = Sheets.Touched({180, 320});
        return widget ? widget->Object().Parent()->Name() : "";
    };
    const auto low = add("Low", R"({"Order": 1})", "#FF0000");
    EXPECT_EQ(color(), '-') << "no camera yet";
    Add(R"({"name": "Camera", "position": [40, 0, -10], "Camera": {"Layers": "UI", "Size": 6}})");
    EXPECT_EQ(color(), 'r');
    const auto same = add("Same", R"({"Order": 1})", "#00FF00");
    // With equal Order the one opened later lies on top.
    EXPECT_EQ(color(), 'g');
    const auto over = add("Over", R"({"Mode": "Overlay"})", "#0000FF");
    EXPECT_EQ(color(), 'b');
    EXPECT_EQ(touched(), "Over");

    // It is still drawn, but taps go through to the next one below.
    over->Get<Canvas>()->TakesTaps = false;
    EXPECT_EQ(touched(), "Same");
    over->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(color(), 'g');
    // Switching the component keeps the place among equals; the loop below switches the object,
    // which counts as opening it anew.
    low->Get<Canvas>()->SetEnabled(false);
    low->Get<Canvas>()->SetEnabled(true);
    EXPECT_EQ(color(), 'g') << "it keeps its place";
    for (const auto& opened : {low, same}) {
        opened->SetActive(false);
        opened->SetActive(true);
        EXPECT_EQ(color(), opened == low ? 'r' : 'g') << "opened later, wherever it stands in the tree";
        EXPECT_EQ(touched(), opened->Name());
    }

    // One on another has an order of its own and shares the rest.
    SceneObject& inner = Add(
        R"({"name": "Inner", "Canvas": {"Order": 5}, "children": [{"Image": {"Tint": "#0000FF"}}]})", low.Get());
    // Same was opened last and covers Low, yet Inner with its Order of 5 shows above both. It
    // still goes when Low is hidden.
    EXPECT_EQ(color(), 'b');
    EXPECT_EQ(touched(), "Inner");
    low->SetActive(false);
    EXPECT_EQ(color(), 'g');
    EXPECT_FALSE(inner.ActiveInTree());
}

TEST_F(Rectangles, ACanvasMayBeAThingOfTheWorld) {
    Add(R"({"position": [0, 0, -10], "Camera": {"Size": 6.4}})");
    // Scaled by 0.01 the sign is 2 by 1 in the world. At 50 pixels to a world unit it covers 230
    // to 330 across and 295 to 345 upwards, so 225 and 350 miss it.
    SceneObject& sign = Add(R"({"name": "Sign", "position": [2, 0], "scale": [0.01, 0.01, 1],
        "Canvas": {"Mode": "World"}, "Rect": {"Size": [200, 100]}, "Image": {"Tint": "#FF0000"}})");
    Run();
    EXPECT_EQ(Screen.At(180 + 100, 320).R, 1);
    EXPECT_EQ(Screen.At(180 + 45, 320).R, 0);
    EXPECT_EQ(Sheets.Touched({280, 320}), sign.Get<UIImage>());
    EXPECT_EQ(Sheets.Touched({280, 350}), nullptr);
}

TEST_F(Rectangles, AHoleFollowsItsRectangle) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"Image": {"Tint": "#FF0000"}}, {"name": "Dark", "Rect": {"Anchor": "Fill", "Margin": 50}, "Image": {"Tint": "#000000", "HoleAt": "Target"}},
        {"name": "Target", "Rect": {"Anchor": "Left", "Size": [200, 200]}}]})");
    Image white = Image::Of(2, 2);
    std::ranges::fill(white.Pixels, 255);
    Get<UIImage>("Dark").Hole = Sprite::Of(std::make_shared<Texture>(white));
    const auto redAt = [&](int x) {
        Run();
        return Screen.At(x, 320).R;
    };
    // Target covers 0 to 200 units, which is pixels 0 to 100. Moved by 100 units it covers 50 to
    // 150, and pixel 40 is dark, as Dark begins at 25.
    EXPECT_EQ(redAt(90), 1);
    EXPECT_EQ(redAt(110), 0);
    Get<UIRect>("Target").At.X = 100;
    EXPECT_EQ(redAt(40), 0);
    EXPECT_EQ(redAt(110), 1);
}

TEST_F(Rectangles, ClipsKeyAlsoThoseThatTemplatesLeaveOut) {
    AddAnimationComponents();
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Logo", "Image": {}}],
        "Animator": {"Clips": {"Rise": {"Keys": {"Logo": [{"Time": 0, "Rect.At.Y": 0}, {"Time": 0.1, "Rect.At.Y": 40}]}}}}})");
    // Goes past the last key at 0.1, so the value rests at 40. Logo's rectangle isn't in the
    // template and fills the canvas, so its center moves up from the middle by just that.
    Run(0.2);
    EXPECT_EQ(Get<UIRect>("Logo").Center().XY(), Pixels({0, 40}));
}
