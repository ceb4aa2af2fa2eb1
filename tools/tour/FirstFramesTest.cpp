/*
 * Tests which faults FirstFrames tells and which it leaves untold. Each test opens canvases from
 * JSON, lets frames run, and compares the sentences gathered in Faults; exchange empties them
 * where a test goes on. Sprites, orders, the cover and input are changed between runs to bring
 * about one fault at a time.
 */
#include "tools/tour/FirstFrames.h"

#include "engine/ui/AwaitedPart.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// A part that stays missing for as long as the component lives, as its guard is kept and nothing
// lets it go.
struct Late final : Component, AwaitedPart {
    Guard Coming;

private:
    void WhenCreated() override { Coming = Await(); }
};

struct FirstFramesTest : TestCanvas {
    bool IsCovered = false;
    std::string Faults;
    // Declared after IsCovered and Faults, which its callbacks use.
    const FirstFrames Looking{Hand, Screen.Program.Input, [this] { return IsCovered; },
                              [this](const std::string& it) { Faults += it + "\n"; }};

    // Runs of 0.9 or 1 second are thus well beyond the time in which a canvas counts as new.
    FirstFramesTest() { Hand.SettlingSeconds = 0.25; }

    // Each canvas is called Bag until renamed, so sentences may name the same path for different
    // ones. The image has no sprite: a tint of [1, 1, 1] makes it a white area, other colours
    // don't.
    UIImage& Open(const char* tint) {
        return *Add(std::string(R"({"name": "Bag", "Canvas": {"Mode": "Overlay"}, "Image": {"Tint": )") + tint +
                    "}}")
                    .Get<UIImage>();
    }
};

}  // namespace

TEST_F(FirstFramesTest, TellWhatIsMissingOrGivesWay) {
    UIImage& bag = Open("[1, 0, 0]");
    Run();
    EXPECT_EQ(Faults, "");
    // Changed while the canvas is still new. This sprite has no name, hence the blank before the
    // line end in the expected sentence.
    bag.Sprite = Sprite::Of(std::make_shared<Texture>(Image::Of(1, 1)));
    Run();
    EXPECT_EQ(std::exchange(Faults, ""), "Scene/Bag has shown nothing before \n");
    bag.Object().Add<Late>();
    Run(0.9);
    EXPECT_EQ(Faults, "") << "the last picture stays";
    Run(0.2);
    // Only the start is compared, because a missing part is told again with every picture in which
    // it is seen.
    EXPECT_TRUE(std::exchange(Faults, "").starts_with("Scene/Bag is seen before its picture is there\n"));

    bag.Object().Destroy();
    Open("[1, 1, 1]");
    Run();
    EXPECT_EQ(Faults, "Scene/Bag is a white area\n");
}

TEST_F(FirstFramesTest, TellOfAPlainPageInPlaceOfWhatComes) {
    UIImage& bag = Open("[1, 0, 0]");
    Run();
    // The old canvas stays but its image is gone, so the page is plain while the next canvas waits
    // for its part.
    bag.SetEnabled(false);
    Run();
    Open("[0, 1, 0]").Object().Add<Late>();
    EXPECT_EQ(Faults, "");
    Run();
    EXPECT_EQ(Faults, "Scene/Bag leaves a plain page until it is there\n");
}

TEST_F(FirstFramesTest, TellWhatShouldHaveGoneBeforeWhatTakesItsPlace) {
    SceneObject& shop = Open("[1, 0, 0]").Object();
    shop.Add<UIPlainView>();
    // Puts the shop above the lobby, though the lobby is opened later.
    shop.Get<Canvas>()->Order = 10;
    Run();
    SceneObject& lobby = Open("[0, 1, 0]").Object();
    lobby.SetName("Lobby");
    lobby.Add<UIPlainView>();
    // Enough for more than one picture: the shop is still there in the one after the lobby's
    // first, so it is no longer waited for.
    Run(0.1);
    shop.Destroy();
    Run();
    EXPECT_EQ(Faults, "") << "it was there for longer than that";

    SceneObject& goods = Open("[1, 0, 0]").Object();
    goods.Add<UIPlainView>();
    goods.Get<Canvas>()->Order = 10;
    Run();
    lobby.Destroy();
    Open("[0, 1, 0]").Object().Add<UIPlainView>();
    Run();
    // Gone right after the new screen's first picture, which makes it a leftover.
    goods.Destroy();
    Run();
    EXPECT_EQ(std::exchange(Faults, ""), "Scene/Bag is still seen above Scene/Bag\n");

    SceneObject& popup = Open("[1, 0, 0]").Object();
    popup.Add<UIPlainView>();
    popup.Get<Canvas>()->Order = 10;
    Run();
    Open("[0, 1, 0]").Object().Add<UIPlainView>();
    Run();
    // The popup stays open here, but a covered picture drops what was noted.
    IsCovered = true;
    Run();
    EXPECT_EQ(Faults, "") << "only nobody sees it";
}

TEST_F(FirstFramesTest, SayNothingOfWhatThePlayerClosesOrChangesHimself) {
    const auto change = [this](const char* how, const std::function<void()>& act) {
        SceneObject& box = Open("[1, 0, 0]").Object();
        box.Add<UIPlainView>();
        box.Get<Canvas>()->Order = 10;
        Run();
        UIImage& page = Open("[0, 1, 0]");
        page.Object().Add<UIPlainView>();
        Run();
        // The act comes before both changes. Without it, the closed box would be told as a
        // leftover and the new sprite as a second picture.
        act();
        box.Destroy();
        page.Sprite = Sprite::Of(std::make_shared<Texture>(Image::Of(1, 1)));
        Run();
        EXPECT_EQ(Faults, "") << how;
    };
    change("by the back key", [this] { Screen.Program.Input.PressBack(); });
    change("with a finger", [this] {
        Screen.Program.Input.Feed(PointerEvent{ePointer::Down});
        Screen.Program.Input.Feed(PointerEvent{ePointer::Up});
    });
}

TEST_F(FirstFramesTest, BeginWhenThePlayerSeesThemAndEndSoon) {
    IsCovered = true;
    UIImage& bag = Open("[1, 0, 0]");
    // Covered for longer than the settling time, yet the canvas must still count as new once the
    // cover is gone.
    Run(1);
    bag.Tint = {};
    Run();
    EXPECT_EQ(Faults, "");
    IsCovered = false;
    Run();
    EXPECT_EQ(std::exchange(Faults, ""), "Scene/Bag is a white area\n");
    bag.Tint.G = 0;
    // After this second the canvas is no longer new, so turning white again is not told.
    Run(1);
    bag.Tint.G = 1;
    Run();
    EXPECT_EQ(Faults, "");
}
