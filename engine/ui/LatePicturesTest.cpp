/*
 * Each test asks for pictures whose unpacking it holds back or lets go by a flag, runs frames, and
 * compares the colours that reach the screen with those it expects. The fixture writes a small
 * package and teaches its store an atlas decoder that makes one texture a sprite, red or green.
 * The textures unpack through functions that wait for the flag, which the test's own thread sets.
 * Seen() runs the frames and turns new pictures into letters, so an empty string means that no new
 * picture came out. The flag has to be cleared before a picture is asked for, or it may be
 * unpacked at once.
 */
#include <atomic>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/Services.h"
#include "engine/base/TestFolder.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/ui/Button.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

// What the player sees while workers still unpack.

namespace {

// While it is false, whatever has begun to unpack stays in its loop, which has no other way out. A
// test that clears it therefore sets it again.
std::atomic<bool> unpacks;
// Counts the finished unpackings of the atlas only; a texture that a test makes by itself doesn't
// add to it.
std::atomic<int> unpacked;

// An atlas whose large pictures have a sheet each.
Task<std::shared_ptr<const Atlas>> DecodeAsync(AssetFile, Scope&) {
    AtlasData data;
    std::vector<Atlas::SheetMaker> sheets;
    // The first entry spells out the tuple, which gives the braces of the second one their type.
    for (const auto& [name, red, green] : {std::tuple("Red", 255, 0), {"Green", 0, 255}}) {
        // The number of makers so far is the index that this sprite's own maker gets below: 0 for
        // Red, 1 for Green. Pushing the maker first would shift each sprite to the next sheet.
        data.Sprites.push_back(
            {.Name = name, .Sheet = int32_t(sheets.size()), .Pixels = {1, 1}, .Size = {100, 100}});
        // The colour is held by value, since the function runs long after this loop and its
        // variables are gone.
        const auto unpack = [color = std::vector<uint8_t>{uint8_t(red), uint8_t(green), 0, 255}] {
            while (!unpacks) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            unpacked++;
            return Image{1, 1, color};
        };
        // The maker keeps a copy of the function and can make the same texture again. The size is
        // given up front, so it is known before any pixel is unpacked.
        sheets.push_back([unpack] { return std::make_shared<Texture>(Vec2{1, 1}, unpack); });
    }
    co_return Atlas::Make(std::move(sheets), std::move(data));
}

struct LatePictures : TestCanvas {
    LatePictures() {
        // Both are globals and outlive a fixture, so each test has to begin with them reset.
        unpacks = true;
        unpacked = 0;
        // The decoder ignores the file it is given, so the "x" in the package is enough. It has to
        // be known before the first ShowIcon.
        Store.Teach<const Atlas>("atlas", &DecodeAsync);
        All.AddExisting(Store);
        // The ground is blue, so a screen shown without its icon reads as 'b' and can be told from
        // no screen at all, '.'.
        Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
            {"name": "Ground", "Image": {"Tint": [0, 0, 1]}}, {"name": "Icon", "Image": {}}]})");
        Icon = Get<UIImage>("Icon");
    }
    // True just as long as the unpacking loops can't end.
    bool HoldsWorkers() const override { return !unpacks; }
    // Each colour in its order, for as long as something is under way and some frames more.
    std::string Seen(int frames = 5) {
        std::string seen;
        // Idle frames count up to the limit, and the count begins again while the icon waits for
        // something that can come. With the flag cleared it could wait for ever, so then each
        // frame counts as idle and Seen(5) runs five.
        for (int idle = 0; idle < frames; idle = Icon->Waits() && unpacks ? 0 : idle + 1) {
            Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            // Taking the mark back makes each new picture count once; frames that leave the old
            // one standing add no letter.
            if (!std::exchange(Screen.Program.HasNewPicture, false)) continue;
            const Color shown = Screen.At(180, 320);
            const char letter = shown.R > 0.5f ? 'r' : shown.G > 0.5f ? 'g' : shown.B > 0.5f ? 'b' : '.';
            // Equal neighbours become one letter: dark, dark, red gives ".r".
            if (!seen.ends_with(letter)) seen += letter;
        }
        return seen;
    }

    static std::filesystem::path WritePackage() {
        const auto folder = TestFolder();
        WriteTestPackage(folder, {{"Places", "atlas", "x"}});
        return folder;
    }

    // Declared before the store, because members are made in this order and the store is given
    // this path.
    const std::filesystem::path Folder = WritePackage();
    Services All;
    Assets Store{Folder, Folder / "cache", ""};
    Ref<UIImage> Icon;
};

}  // namespace

TEST_F(LatePictures, AScreenComesAndChangesWhole) {
    unpacks = false;
    Icon->ShowIcon("Places", "Red");
    // Here a new picture does come out, but a dark one: the blue ground waits along with its icon.
    EXPECT_EQ(Seen(), ".") << "not even its ground";
    unpacks = true;
    EXPECT_EQ(Seen(), ".r");

    unpacks = false;
    Icon->ShowIcon("Places", "Green");
    // Unlike the first time there is a picture to keep, so nothing new comes out, not even a dark
    // frame.
    EXPECT_EQ(Seen(), "") << "the last picture stays, as it is";
    unpacks = true;
    EXPECT_EQ(Seen(), "g");
}

TEST_F(LatePictures, APageStaysUntilTheNextOneIsWhole) {
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(), ".r");
    unpacks = false;
    // The parent is the whole canvas, so the ground goes with the icon. An empty screen in between
    // would show up as '.'.
    Icon->Object().Parent()->Destroy();
    // Seen() asks this reference whether it waits, so it has to point to the new page's image.
    Icon = Add(R"({"Canvas": {"Mode": "Overlay"}, "Image": {}})").Get<UIImage>();
    Icon->ShowIcon("Places", "Green");
    EXPECT_EQ(Seen(), "");
    unpacks = true;
    EXPECT_EQ(Seen(), "g");
}

// As it has all that it shows, and then something else to show, before anybody has seen it.
TEST_F(LatePictures, APageStaysUntilTheNextOneIsSeen) {
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(), ".r");
    // While this is held no new picture comes out, though the new page has nothing to wait for
    // yet.
    Guard still = SceneView::HoldPicture();
    Icon->Object().Parent()->Destroy();
    Icon = Add(R"({"Canvas": {"Mode": "Overlay"}, "Image": {}})").Get<UIImage>();
    EXPECT_EQ(Seen(), "");
    unpacks = false;
    // Green is asked for before the hold is dropped, so the page waits again before its first
    // picture could be seen.
    Icon->ShowIcon("Places", "Green");
    still.Drop();
    EXPECT_EQ(Seen(), "");
    unpacks = true;
    EXPECT_EQ(Seen(), "g");
}

TEST_F(LatePictures, WhatNobodyHasSeenTakesNoTap) {
    Hand.SettlingSeconds = 0.25;
    int taps = 0;
    Scope life;
    AudiblePart::WhenAnyPressed.Subscribe([&taps](const AudiblePart*) { taps++; }, life);
    Icon->Object().Parent()->Add<Button>();
    unpacks = false;
    Icon->ShowIcon("Places", "Red");
    // Forty frames are run, so the tap isn't refused merely for coming in the first few.
    Seen(40);
    Tap({});
    EXPECT_EQ(taps, 0);
    unpacks = true;
    Seen();
    // The settling time counts from when the picture can be seen, so it has to pass before the tap
    // is taken.
    Run(0.25);
    Tap({});
    EXPECT_EQ(taps, 1);
}

// Nobody means what has come, gone or changed beneath the picture that he still looks at.
TEST_F(LatePictures, WhileTheLastPictureStaysOnlyWhatItShowsIsPressed) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Lesson1", "Rect": {"At": [-200, 300], "Size": [100, 100]}, "Image": {}, "Button": {}},
        {"name": "Lesson2", "Rect": {"At": [0, 300], "Size": [100, 100]}, "Image": {}, "Button": {}},
        {"name": "Tab", "Rect": {"At": [200, 300], "Size": [100, 100]}, "Image": {}, "Toggle": {"OneOf": true}, "children": [
            {"name": "RedDot", "active": false, "Image": {"TakesTaps": false}}]},
        {"name": "Buy", "Rect": {"At": [-200, -300], "Size": [100, 100]}, "Image": {}, "Button": {}, "children": [
            {"name": "Price", "Text": {"Text": "1"}}]},
        {"name": "Back", "Rect": {"At": [0, -300], "Size": [100, 100]}, "Image": {}, "Button": {"OnClick": "Close"}}
    ]})");
    const Vec2 lesson{-200, 300}, otherLesson{0, 300}, tab{200, 300}, buy{-200, -300}, back{0, -300};
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(), ".r");

    std::string pressed;
    Scope life;
    const auto press = [&](const AudiblePart* it) {
        pressed += it->Object().Name() + " ";
        if (!it->Object().Name().starts_with("Lesson")) return;
        // Takes whichever of the two isn't set, so that each lesson really changes the picture.
        Icon->ShowIcon("Places", Icon->Sprite->Name == "Red" ? "Green" : "Red");
        Stage.Find("RedDot")->SetActive(true);
    };
    AudiblePart::WhenAnyPressed.Subscribe(press, life);
    const auto block = [&] {
        // A sprite shown shortly before needs no unpacking and would come at once, leaving nothing
        // to wait for.
        Run(3);  // until the picture before the present one has been let go
        unpacks = false;
    };
    const auto tapAll = [&] {
        pressed.clear();
        // "Buy" is tapped before and after the other lesson, so that both moments are covered by
        // one string.
        for (const Vec2 place : {buy, otherLesson, buy, tab, back}) Tap(place);
        return pressed;
    };

    block();
    Icon->ShowIcon("Places", "Green");
    Run();
    Tap(buy);
    EXPECT_EQ(std::exchange(pressed, ""), "Buy ") << "it means what it did, though a picture is coming";
    // The picture still says 1, so a tap would buy at a price that the player hasn't seen.
    Get<UIText>("Price").Set("2");
    Tap(buy);
    EXPECT_EQ(pressed, "");
    Get<UIRect>("Back").At = {200, -300};
    Tap({200, -300});
    EXPECT_EQ(pressed, "") << "it is seen elsewhere";
    Get<UIRect>("Back").At = back;
    unpacks = true;
    Seen();

    block();
    Tap(lesson);
    // "Tab" still counts although its red dot has come on meanwhile; "Buy" is refused both times.
    EXPECT_EQ(tapAll(), "Lesson2 Tab Back ") << "what is bought hangs on the lesson";
    unpacks = true;
    Seen();
    Tap(buy);
    // Nothing has cleared the string since tapAll, so the earlier names still stand before "Buy".
    EXPECT_EQ(pressed, "Lesson2 Tab Back Buy ");

    // What closes uncovers what lies behind it, for the player a moment later.
    Hand.SettlingSeconds = 0.25;
    // It lies above the other canvases and can't be seen, as its tint has no alpha.
    Canvas& filter =
        *Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "Image": {"Tint": [0, 0, 0, 0]}})").Get<Canvas>();
    block();
    Icon->ShowIcon("Places", Icon->Sprite->Name == "Red" ? "Green" : "Red");
    Sheets.Uncover(filter);
    filter.Object().Destroy();
    // Twice the settling time, and still no tap counts, because the picture itself hasn't changed
    // yet.
    Run(0.5);
    EXPECT_EQ(tapAll(), "");
    unpacks = true;
    Seen();
    Run(0.25);
    Tap(buy);
    EXPECT_EQ(pressed, "Buy ");
}

TEST_F(LatePictures, NoScreenWaitsForEver) {
    unpacks = false;
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(350), ".");  // as a menu whose first page takes three seconds, and then its pictures
    // The wait ends somewhere between frame 350 and frame 420; then the ground is shown without
    // its icon.
    EXPECT_EQ(Seen(70), ".b");
    unpacks = true;
    EXPECT_EQ(Seen(), "br");
}

// Such as a sprite that a table names, or one that the device can't read.
TEST_F(LatePictures, WhatNobodyHasWaitedForHoldsThePictureUpAndNotForEver) {
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(), ".r");
    for (const bool isSound : {true, false}) {
        unpacks = false;
        const auto unpack = [isSound] {
            while (!unpacks) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return isSound ? Image{1, 1, {0, 255, 0, 255}} : throw std::runtime_error("damaged");
        };
        // The sprite is set directly instead of through ShowIcon, with a texture that the atlas
        // knows nothing of.
        Icon->Sprite = Sprite::Of(std::make_shared<Texture>(Vec2{1, 1}, unpack));
        EXPECT_EQ(Seen(), "");
        unpacks = true;
        // The damaged one never gets pixels, so the wait ends with the blue ground alone.
        EXPECT_EQ(Seen(20), isSound ? "g" : "b");
    }
}

TEST_F(LatePictures, WhatWasShownLatelyNeedsNoUnpackingAndGoesLater) {
    const auto weight = [] { return Texture::Weigh(0).Unpacked; };
    const int64_t before = weight();
    for (const char* name : {"Red", "Green", "Red"}) {
        Icon->ShowIcon("Places", name);
        Seen();
    }
    // The third picture is the first one again and is still in memory, so two unpackings serve
    // three changes.
    EXPECT_EQ(unpacked, 2);
    Icon->Object().Destroy();
    Run();
    // One frame after the icon has gone its pixels are still there; three more frames let them go.
    EXPECT_GT(weight(), before);
    Run(3);
    EXPECT_EQ(weight(), before);
}

TEST_F(LatePictures, AfterALossTheLastPictureStaysUntilItCanBeDrawnAgain) {
    Icon->ShowIcon("Places", "Red");
    EXPECT_EQ(Seen(), ".r");
    unpacks = false;
    Screen.Program.WhenGraphicsLost.Execute();
    EXPECT_EQ(Seen(), "") << "no picture, in place of one with a hole";
    unpacks = true;
    EXPECT_EQ(Seen(), "r");
    // Once for the first picture and once more after the loss.
    EXPECT_EQ(unpacked, 2);
}
