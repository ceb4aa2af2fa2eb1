/*
 * Draws small scenes into a screen of 100 by 100 and reads back what a viewer would see. Sprites
 * are painted in memory by a function of their pixels, handed to the painter with areas that count
 * in screen pixels from the lower left, then shown and compared at chosen points. A helper turns
 * those points into a string with one letter per colour, so that a picture becomes a short word.
 * Where speed matters, the tests count quads or draw calls instead.
 */
#include "engine/graphics/Painter.h"

#include <gtest/gtest.h>

#include "engine/graphics/Shapes.h"
#include "engine/graphics/TestScreen.h"

namespace {

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, White{1, 1, 1, 1}, Black{0, 0, 0, 1};

// The function counts y from below, image rows run from the top: with a height of 30, row 0 asks
// for y = 29.
std::shared_ptr<Sprite> SpriteOf(int width, int height, const std::function<Color(int x, int y)>& color) {
    Image image = Image::Of(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const uint32_t pixel = Pack(color(x, height - 1 - y));
            for (int i = 0; i < 4; i++) image.At(x, y)[i] = uint8_t(pixel >> (8 * i));
        }
    }
    // A copy of its own, so that a test may still change it, for example its slices.
    return std::make_shared<Sprite>(*Sprite::Of(std::make_shared<Texture>(std::move(image))));
}

// Screen has to stay above the reference, as members are set up in the order they are declared.
struct PainterTest : testing::Test {
    TestScreen Screen{100, 100};
    Painter& Painter = Screen.Painter;
    SpriteRef Plain = SpriteOf(10, 10, [](int, int) { return White; });

    void SetUp() override { Painter.Place({}); }
    // Shows what was drawn since the last call and names the colours found. The comparison is
    // exact, so a blended colour gives '?'; such places are read through Screen.At afterwards,
    // while the picture still stands.
    std::string At(std::initializer_list<std::pair<int, int>> places) {
        Screen.Draws.Clear(Black, Screen.Size);
        Screen.Show();
        std::string names;
        for (const auto [x, y] : places) {
            const Color it = Screen.At(x, y);
            names += it == Red     ? 'r'
                     : it == Green ? 'g'
                     : it == Blue  ? 'b'
                     : it == White ? 'w'
                     : it == Black ? '.'
                                   : '?';
        }
        return names;
    }
};

TEST_F(PainterTest, SlicedCornersKeepTheirSize) {
    // Red corners of 10, green edges, blue in the middle.
    const auto panel = SpriteOf(30, 30, [](int x, int y) {
        const bool side = x < 10 || x >= 20, row = y < 10 || y >= 20;
        return side && row ? Red : side || row ? Green : Blue;
    });
    panel->Slices = {10, 10, 10, 10};
    Painter.Draw(*panel, {0, 0, 100, 60}, {.Mode = eSpriteMode::Sliced});
    // Merely stretched, (15, 15) would read the sprite at (4.5, 7.5) and be red. It is blue
    // because the corners stay 10 wide and high.
    EXPECT_EQ(At({{5, 5}, {95, 55}, {50, 5}, {5, 30}, {15, 15}, {85, 45}, {50, 65}}), "rrggbb.");

    // Too small for its corners: they shrink and nothing sticks out.
    Painter.Draw(*panel, {0, 0, 10, 60}, {.Mode = eSpriteMode::Sliced});
    // Two corners of 10 share a width of 10, which leaves 5 for each: x = 2 lies in the left one,
    // x = 7 in the right one.
    EXPECT_EQ(At({{2, 5}, {7, 5}, {2, 30}, {12, 30}}), "rrg.");

    // A filled one is cut, not squeezed.
    Painter.Draw(*panel, {0, 0, 100, 60}, {.Mode = eSpriteMode::Filled, .From = eFillFrom::Left, .Share = 0.5f});
    // The cut is at x = 50. Squeezed into that width, the panel would have its green edge from 40
    // to 50, and (45, 30) would not be blue.
    EXPECT_EQ(At({{5, 5}, {45, 30}, {55, 30}}), "rb.");
}

TEST_F(PainterTest, CountlessTilesBecomeOne) {
    // A side of 25 takes three tiles of 10, the last one cut, so 3 * 3 quads. For 1e28 the number
    // of tiles would not even fit into 64 bits.
    for (const auto& [size, quads] : {std::pair{25.f, 9u}, {1e28f, 1u}}) {
        Painter.Draw(*Plain, {0, 0, size, size}, {.Mode = eSpriteMode::Tiled});
        EXPECT_EQ(Painter.Finish().front().Count, quads * 6);
        // Nothing is shown here, so the quads would otherwise be counted again in the next round.
        Painter.Clear();
    }
}

TEST_F(PainterTest, FillsTurnAndGrow) {
    struct Case {
        eFillFrom From;
        float Share;
        const char* Quarters;  // upper right, lower right, lower left, upper left
    };
    // Round fills start at the top, so a quarter covers the upper right when clockwise and the
    // upper left when counterclockwise. Three quarters are a shape with an inward corner, which
    // one straight cut can't make.
    for (const Case& it :
         {Case{eFillFrom::Clockwise, 0.25f, "w..."}, Case{eFillFrom::Clockwise, 0.5f, "ww.."},
          Case{eFillFrom::Clockwise, 0.75f, "www."}, Case{eFillFrom::CounterClockwise, 0.25f, "...w"},
          Case{eFillFrom::CounterClockwise, 0.75f, ".www"}, Case{eFillFrom::Bottom, 0.5f, ".ww."},
          Case{eFillFrom::Top, 0.5f, "w..w"}, Case{eFillFrom::Right, 0.5f, "ww.."},
          Case{eFillFrom::Clockwise, 0, "...."}, Case{eFillFrom::Left, 1, "wwww"}}) {
        Painter.Draw(*Plain, {0, 0, 100, 100}, {.Mode = eSpriteMode::Filled, .From = it.From, .Share = it.Share});
        EXPECT_EQ(At({{75, 75}, {75, 25}, {25, 25}, {25, 75}}), it.Quarters) << EnumName(it.From) << it.Share;
    }
}

TEST_F(PainterTest, ClipsToWhatAllHaveInCommon) {
    {
        // The clip lasts as long as this object, so it needs a name; a temporary would end it at
        // the semicolon. Together the two leave x from 40 to 60 and y from 0 to 50.
        const auto outer = Painter.Clip({0, 0, 60, 100});
        const auto inner = Painter.Clip({40, 0, 60, 50});
        Painter.Fill({0, 0, 100, 100}, {.Tint = Red});
        Painter.Fill({0, 90, 10, 10}, {.Tint = Green, .Masked = false});
    }
    Painter.Fill({90, 90, 10, 10}, {.Tint = Blue});
    EXPECT_EQ(At({{50, 25}, {30, 25}, {70, 25}, {50, 75}, {5, 95}, {95, 95}}), "r...gb");
}

TEST_F(PainterTest, FadesOnlyBetweenTheFullPartAndTheEdge) {
    {
        // Shown in full from y = 50 to 90, fading down to 10. The upper edges coincide, so nothing
        // fades there.
        const auto soft = Painter.Clip({0, 10, 100, 80}, {0, 50, 100, 40});
        const auto sharp = Painter.Clip({0, 0, 60, 100});
        Painter.Fill({0, 0, 100, 100}, {.Tint = Red});
    }
    EXPECT_EQ(At({{5, 88}, {5, 51}, {5, 5}, {70, 30}}), "rr..");
    // (40 - 10) / 40 = 0.75 of red over black, and 0.25 at y = 20. The sharp clip inside cuts the
    // width but leaves the fading as it is.
    EXPECT_NEAR(Screen.At(5, 40).R, 0.75f, 0.03f);
    EXPECT_NEAR(Screen.At(5, 20).R, 0.25f, 0.03f);
}

TEST_F(PainterTest, CanvasesStandApartFromWhatHoldsThem) {
    const auto fill = [&](Color tint, int order = 0) {
        Painter.Place({}, {eSortingLayer::Default, order});
        Painter.Fill({0, 0, 100, 100}, {.Tint = tint});
    };
    {
        const auto host = Painter.Canvas(0, {eSortingLayer::Screen, 10});
        // The high number counts only within the host and must not lift it above the canvas at 20.
        fill(Red, 1000);
        const auto nested = Painter.Canvas(0, {eSortingLayer::Screen, 30});
        fill(Green);
    }
    {
        const auto other = Painter.Canvas(0, {eSortingLayer::Screen, 20});
        fill(Blue);
    }
    EXPECT_EQ(At({{50, 50}}), "g") << "the nested canvas stands above the other one";
    {
        const auto host = Painter.Canvas(0, {eSortingLayer::Screen, 10});
        const auto nested = Painter.Canvas(0, {eSortingLayer::Screen, 10});
        fill(Green);
    }
    {
        const auto later = Painter.Canvas(-1, {eSortingLayer::Screen, 10});
        fill(Blue, 5);
        fill(Red, 1);
    }
    // Outside of canvases and in the default layer: however high the number, it must not reach
    // into the layer of the screen.
    fill(White, 8'000'000);
    EXPECT_EQ(At({{50, 50}}), "r") << "the later one, and in it the last of the tree";
}

TEST_F(PainterTest, Looks) {
    const auto violet = SpriteOf(10, 10, [](int, int) { return Color{0.5f, 0, 1, 1}; });
    // The picture isn't cleared between calls, so the ground covers the one before. The point lies
    // in the upper half, which matters for the reveal and the gradient.
    const auto pixel = [&](const Look& look, Color ground = Black) {
        Painter.Fill({0, 0, 100, 100}, {.Tint = ground});
        Painter.Draw(*violet, {0, 0, 100, 100}, {}, look);
        Screen.Show();
        return Screen.At(50, 75);
    };
    const Color grey = pixel({.Tint = Red, .Grey = 1});
    EXPECT_GT(grey.R, 0);
    // Red times violet has no blue. Both channels are equal only if the grey is made after the
    // tint.
    EXPECT_EQ(grey.R, grey.B) << "the tint loses its colour, too";
    EXPECT_EQ(pixel({.Light = 1}, {0, 1, 0, 1}).G, 1) << "light covers nothing";
    // 0.5 * 1.6 = 0.8; a tint cut off at 1 would leave 0.5.
    EXPECT_NEAR(pixel({.Tint = {1.6f, 1, 0.5f}}).R, 0.8f, 0.02f) << "a tint above 1 makes it brighter";
    EXPECT_EQ(pixel({.Reveal = 0}), Black);
    EXPECT_EQ(pixel({.Reveal = 0.3f}), Black) << "the upper part comes later";
    EXPECT_EQ(pixel({.Reveal = 1}).B, 1);
    const Gradient gradient{White, Black};
    EXPECT_NEAR(pixel({.Gradient = &gradient}).B, 0.75f, 0.02f);
}

TEST_F(PainterTest, LeavesAHole) {
    const auto dot = SpriteOf(20, 20, [](int x, int) { return x < 10 ? White : Color{0, 0, 0, 0}; });
    // The hole reaches from x = 80 to 120, beyond the layer. The sprite's opaque left half, 80 to
    // 100, is what cuts.
    Painter.FillAround({0, 0, 100, 100}, *dot, {80, 40, 40, 20}, {.Tint = Red});
    EXPECT_EQ(At({{85, 50}, {50, 50}, {85, 30}, {85, 70}}), ".rrr");
}

TEST_F(PainterTest, TexturesComeBackAfterALoss) {
    const std::vector<uint8_t> red{255, 0, 0, 255}, green{0, 255, 0, 255};
    int unpacked = 0;
    // Red the first time and green from then on, so the colour tells which unpacking is on the
    // screen.
    const auto unpack = [&] { return Image{1, 1, unpacked++ ? green : red}; };
    const auto sheet = std::make_shared<Texture>(Vec2{1, 1}, unpack, eUnpack::WhenDrawn);
    const SpriteRef sprite = Sprite::Of(sheet);
    const auto shown = [&] {
        Painter.Draw(*sprite, {0, 0, 100, 100});
        return At({{50, 50}});
    };
    EXPECT_EQ(shown() + shown(), "rr");
    WhenGraphicsLost();
    EXPECT_EQ(shown() + shown(), "gg");
    EXPECT_EQ(unpacked, 2);
}

TEST_F(PainterTest, ManyOfOneSheetAreOneCall) {
    const auto other = SpriteOf(10, 10, [](int, int) { return Red; });
    for (int i = 0; i < 1000; i++) {
        // Numbers 0 to 2 show one sheet, 3 to 6 the other. The fills share number 1 with pictures,
        // which splits the first sheet's row in three.
        Painter.Place({}, {eSortingLayer::Default, i % 7});
        Painter.Draw(*(i % 7 < 3 ? Plain : other), {0, 0, 10, 10});
        if (i % 7 == 1) Painter.Fill({0, 0, 1, 1}, {});
    }
    Screen.Show();
    EXPECT_EQ(Screen.Draws.DrawCalls, 4) << "pictures, pictures among fills, pictures; those of the other sheet";
}

TEST_F(PainterTest, EffectsHoldBesideRowsOfPlainPictures) {
    const auto red = SpriteOf(10, 10, [](int, int) { return Red; });
    // A single picture joins the call of the fill beside it; a row of 200 is worth a call of its
    // own with the shorter shader.
    for (const int row : {1, 200}) {
        for (int i = 0; i < row; i++) Painter.Draw(*red, {0, 0, 100, 100});
        Painter.Fill({0, 0, 50, 100}, {.Tint = {0, 1, 0, 1}});
        for (int i = 0; i < row; i++) Painter.Draw(*red, {0, 0, 20, 100});
        Screen.Draws.DrawCalls = 0;
        EXPECT_EQ(At({{10, 50}, {35, 50}, {75, 50}}), "rgr");
        EXPECT_EQ(Screen.Draws.DrawCalls, row == 1 ? 1 : 3);
    }
}

TEST_F(PainterTest, APlainAndATonedSheetLieOverEachOtherInOneCall) {
    const auto red = SpriteOf(10, 10, [](int, int) { return Red; });
    const auto grey = SpriteOf(10, 10, [](int, int) { return Lerp(Black, White, 0.5f); });
    std::const_pointer_cast<Texture>(grey->Sheet)->Toned = true;
    // The second round covers the left half of the first. From the left this gives blue to 25, red
    // to 50, blue to 75 and red to 100, though the sheets alternate four times.
    for (const float width : {100.f, 50.f}) {
        Painter.Draw(*red, {0, 0, width, 100});
        Painter.Draw(*grey, {0, 0, width - 25, 100}, {}, {.Tint = Blue});
    }
    Screen.Draws.DrawCalls = 0;
    EXPECT_EQ(At({{10, 50}, {35, 50}, {60, 50}, {90, 50}}), "brbr");
    EXPECT_EQ(Screen.Draws.DrawCalls, 1);
}

}  // namespace

TEST(Painter, ATonedSheetTurnsGreysIntoShadesOfTheTint) {
    TestScreen screen(100, 100);
    // The division of whole numbers makes three stripes: black, middle grey and white. Drawn three
    // times as large, they are 30 wide, with their middles at 15, 45 and 75.
    const auto sprite = SpriteOf(30, 10, [](int x, int) { return Lerp(Black, White, float(x / 10) / 2); });
    std::const_pointer_cast<Texture>(sprite->Sheet)->Toned = true;
    for (const eSpriteMode mode : {eSpriteMode::Simple, eSpriteMode::Sliced}) {
        screen.Painter.Place({});
        screen.Painter.Draw(*sprite, {0, 0, 90, 30}, {.Mode = mode}, {.Tint = Blue});
        screen.Show();
        // Black becomes half the tint, middle grey the tint itself, and white stays white.
        EXPECT_NEAR(screen.At(15, 15).B, 0.5f, 0.05f);
        EXPECT_GT(screen.At(45, 15).B - screen.At(45, 15).R, 0.95f);
        EXPECT_EQ(screen.At(75, 15), White);
    }
}
