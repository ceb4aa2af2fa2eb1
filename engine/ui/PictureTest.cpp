/*
 * Draws a whole scene and reads single pixels back, to check what covers what. The test builds
 * world, canvases, a figure, masks and particles from JSON, gives the plain objects white squares
 * with a tint, and compares the colours at places given in canvas units. Then a white page covers
 * it all, and text is judged by the number of dark pixels in a strip. The finished picture is
 * saved as well.
 */
#include "engine/base/TestPaths.h"
#include "engine/graphics/Font.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIStyle.h"
#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "engine/world/SpriteRenderer.h"

namespace {

struct Picture : TestCanvas {
    // Two by two pixels of four bytes each, all 255, so the tint alone decides the colour drawn.
    SpriteRef White = Sprite::Of(std::make_shared<Texture>(Image{2, 2, std::vector<uint8_t>(16, 255)}));

    void Square(std::string_view name, Color tint) {
        SpriteRenderer& sprite = Stage.Find(name)->Add<SpriteRenderer>();
        sprite.Sprite = White;
        sprite.Tint = tint;
    }
    Color At(Vec2 place) {
        // Places are given in canvas units, while the screen is read in pixels.
        const Vec2 pixel = Pixels(place);
        return Screen.At(int(pixel.X), int(pixel.Y));
    }
    // How many pixels of a part of the canvas are not as bright as paper.
    int Ink(Vec2 low, Vec2 high) {
        const Vec2 from = Pixels(low), size = Pixels(high) - from;
        const Image part = Screen.Draws.Read({from.X, from.Y, size.X, size.Y});
        int count = 0;
        // Four bytes make a pixel, and its first one, red, is enough: paper is 255 there and dark
        // text is below 128.
        for (size_t i = 0; i < part.Pixels.size(); i += 4) count += part.Pixels[i] < 128;
        return count;
    }
};

void ExpectNear(Color is, Color expected, const char* why) {
    // Alpha isn't compared. The tolerance of 0.02 is about 5 of 255 steps, enough for rounding in
    // the blending.
    for (const auto part : {&Color::R, &Color::G, &Color::B}) EXPECT_NEAR(is.*part, expected.*part, 0.02f) << why;
}

}  // namespace

// Both cameras, canvases with a figure and particles between them, masks in masks, and four languages.
TEST_F(Picture, EverythingHasItsPlace) {
    const auto latin = TestScreen::FontOf("truetype/quicksand/Quicksand-Bold.ttf");
    latin->SetFallbacks({TestScreen::FontOf("opentype/noto/NotoSansCJK-Bold.ttc")});
    // The current style is shared with whatever runs later, so the font is taken out again at the
    // end.
    UIStyle::Current().Font = latin;

    Add(R"({"Camera": {"Size": 6.4, "Background": [1, 1, 1, 1]}, "position": [0, 0, -10]})");
    Add(R"({"Camera": {"Size": 6.4, "Layers": "UI", "Order": 1}, "position": [100, 0, -10]})");
    Add(R"({"name": "World", "scale": [400, 400, 1]})");
    // The outer mask covers x from -150 to -50 and the inner one from -100 to 0, so the red image,
    // far larger than both, may appear only between -100 and -50.
    Add(R"({"name": "Back", "layer": "UI", "Canvas": {"Order": 10}, "children": [
        {"name": "Panel", "Rect": {"Size": [400, 400]}, "Image": {"Tint": [0, 0, 1, 1]}},
        {"name": "Fading", "Rect": {"At": [0, 100], "Size": [100, 100]}, "Group": {"Alpha": 0.5}, "children": [
            {"name": "Figure", "scale": [100, 100, 1], "SortingGroup": {}, "children": [
                {"name": "Front", "scale": [50, 50, 1]}, {"name": "Behind", "scale": [50, 50, 1]}]}]},
        {"name": "Outer", "Rect": {"At": [-100, -100], "Size": [100, 100]}, "Mask": {}, "children": [
            {"name": "Inner", "Rect": {"At": [50, 0], "Size": [100, 100]}, "Mask": {}, "children": [
                {"name": "Wide", "Rect": {"Size": [1000, 1000]}, "Image": {"Tint": [1, 0, 0, 1]}}]}]}]})");
    // A single particle, larger than the canvas and standing still, so one burst covers everything
    // behind it.
    Add(R"({"name": "Between", "layer": "UI", "Canvas": {"Order": 20}, "children": [
        {"name": "Sparks", "ParticlePlayer": {"RealTime": true, "Emitter": {
            "Bursts": [{"Count": 1}], "Size": [2000, 2000], "Speed": [0, 0], "Life": [9, 9], "Tint": [0, 1, 0, 1]}}}]})");
    Add(R"({"name": "Front", "layer": "UI", "Canvas": {"Order": 30}, "children": [
        {"Rect": {"At": [0, -100], "Size": [100, 100]}, "Image": {"Tint": [1, 1, 0, 1]}}]})");
    Square("World", {0, 1, 1, 1});
    Square("Figure/Front", {1, 1, 1, 1});
    Square("Behind", {1, 0, 0, 1});
    // "Front" comes first in the tree, so only this order puts it over "Behind". Red at half over
    // the blue panel gives {0.5, 0, 0.5}, and white at half over that {0.75, 0.5, 0.75}; the other
    // way round it would be {0.75, 0.25, 0.5}.
    Stage.Find("Figure/Front")->Get<SpriteRenderer>()->SortingOrder = 1;
    auto& sparks = Get<ParticlePlayer>("Sparks");
    sparks.Emitter.Sprites = {White};
    // Off for the first checks, as the particle would cover what they look at.
    sparks.Object().SetActive(false);
    Run();

    // The panel ends at 200, so at 300 only the world can be seen.
    ExpectNear(At({300, 0}), {0, 1, 1, 1}, "the world lies behind the canvases");
    ExpectNear(At({0, 0}), {0, 0, 1, 1}, "the panel");
    // Half of the red part, then half of the white one over it.
    ExpectNear(At({0, 100}), {0.75f, 0.5f, 0.75f, 1}, "a figure fades with its group, in its own order");
    ExpectNear(At({-75, -100}), {1, 0, 0, 1}, "where both masks are open");
    // This lies within the outer mask but left of the inner one, so the panel shows.
    ExpectNear(At({-125, -100}), {0, 0, 1, 1}, "outside the inner mask");
    ExpectNear(At({-25, -100}), {1, 1, 0, 1}, "the canvas in front");
    sparks.Object().SetActive(true);
    // Gives the burst time to come before the pixels are read again.
    Run(0.05);
    ExpectNear(At({0, 0}), {0, 1, 0, 1}, "particles cover the canvas behind theirs");
    ExpectNear(At({0, -100}), {1, 1, 0, 1}, "and not the one in front");
    ExpectNear(At({300, 0}), {0, 1, 0, 1}, "and the world");

    // The colour in the tags is dark in red, too, 2B or 43 of 255, so tagged words count as ink
    // like the rest.
    Add(R"({"name": "Paper", "Canvas": {"Mode": "Overlay"}, "children": [
        {"Rect": {"Anchor": "Fill"}, "Image": {}},
        {"Rect": {"At": [0, 300], "Size": [700, 60]}, "Text": {"Text": "The <color=#2B1B3D>academy</color> opens", "Size": 40, "Tint": [0, 0, 0, 1]}},
        {"Rect": {"At": [0, 200], "Size": [700, 60]}, "Text": {"Text": "학원이 <color=#2B1B3D>문을</color> 엽니다", "Size": 40, "Tint": [0, 0, 0, 1]}},
        {"Rect": {"At": [0, 100], "Size": [700, 60]}, "Text": {"Text": "学園が<color=#2B1B3D>開きます</color>", "Size": 40, "Tint": [0, 0, 0, 1]}},
        {"Rect": {"At": [0, 0], "Size": [700, 60]}, "Text": {"Text": "學院<color=#2B1B3D>開門了</color>", "Size": 40, "Tint": [0, 0, 0, 1]}}]})");
    Run();
    for (const float y : {300.f, 200.f, 100.f, 0.f}) {
        EXPECT_GT(Ink({-350, y - 30}, {350, y + 30}), 400) << y;
        // The strip from 32 to 66 above a line's middle lies between its own box, which ends at
        // 30, and that of the next line, which begins at 70.
        EXPECT_EQ(Ink({-350, y + 32}, {350, y + 66}), 0) << "no line leaves its place";
    }
    auto& outlined = *Stage.Find("Paper")->GetBelow<UIText>();
    TextKind dark{.Outline = 3, .OutlineColor = {0, 0, 0, 1}};
    outlined.Style = &dark;
    // Black at a tenth over white stays near 230, well above 128. An outline that kept its full
    // alpha would still count as ink.
    outlined.Tint.A = 0.1f;
    Run();
    EXPECT_EQ(Ink({-350, 270}, {350, 330}), 0) << "an outline fades with its text";
    Screen.Save(BuildDir() / "PictureTest.png");
    UIStyle::Current().Font = nullptr;
}
