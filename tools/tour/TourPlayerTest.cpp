/*
 * Plays short tours against a canvas that holds one shop screen and checks how they end. Each test
 * adds the shop and hands the text of a tour to Play, which runs frames until the player ends,
 * then returns whether it succeeded and what it printed. The shop and what is subscribed to it
 * outlive a single Play, so a second tour in the same test starts from the state that the first
 * one left.
 */
#include "tools/tour/TourPlayer.h"

#include "engine/base/Log.h"
#include "engine/base/TestFolder.h"
#include "engine/platform/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/TestCanvas.h"

namespace {

// ButtonOver comes after ButtonUnder at the same position and is wider, so it covers all of it.
// ButtonHidden shares its place with ButtonBuy but is inactive.
constexpr const char* Shop = R"({
  "name": "UIShopView", "Canvas": {"Mode": "Overlay"}, "Image": {"Tint": [1, 1, 0]}, "children": [
    {"name": "Slot", "Rect": {"At": [0, 200], "Size": [300, 100]}, "children": [
      {"name": "TextPrice", "Text": {"Text": "1,200 gems"}}]},
    {"name": "ButtonBuy", "Rect": {"Size": [300, 100]}, "Image": {"Tint": [1, 1, 0]}, "Button": {}},
    {"name": "ButtonUnder", "Rect": {"At": [0, -200], "Size": [100, 100]}, "Image": {"Tint": [1, 1, 0]}, "Button": {}},
    {"name": "ButtonOver", "Rect": {"At": [0, -200], "Size": [300, 100]}, "Image": {"Tint": [1, 1, 0]}, "Button": {}},
    {"name": "ButtonHidden", "active": false, "Rect": {"Size": [300, 100]}, "Image": {"Tint": [1, 1, 0]}, "Button": {}}]})";

struct Tours : TestCanvas {
    const std::filesystem::path Folder = TestFolder();

    // What it printed, and whether it went through.
    std::pair<bool, std::string> Play(const std::string& tour) {
        ReplaceFile(Folder / "test.txt", tour);
        TourPlayer player(Screen.Program, Hand, Folder / "test.txt", Folder / "pictures");
        testing::internal::CaptureStdout();
        player.Start();
        while (player.End() == TourPlayer::eEnd::NotYet) Run(0.05);
        // Reading the capture also ends it, as it must before the next Play begins another.
        return {player.End() == TourPlayer::eEnd::Succeeded, testing::internal::GetCapturedStdout()};
    }
};

}  // namespace

TEST_F(Tours, PressReadAndTakePictures) {
    SceneObject& view = Add(Shop);
    int pressed = 0;
    Scope life;
    view.Find("ButtonBuy")->Get<Button>()->WhenClicked.Subscribe([&] { pressed++; }, life);
    const auto [succeeded, printed] = Play(
        "# Somebody buys\nwait UIShopView 1\nexpect UIShopView Slot/TextPrice \"1,* gems\"\npress UIShopView ButtonBuy\n"
        "picture shop\n");
    EXPECT_TRUE(succeeded) << printed;
    EXPECT_EQ(pressed, 1);
    EXPECT_TRUE(std::filesystem::exists(Folder / "pictures/shop.png"));
}

TEST_F(Tours, SayWhatIsThereWhenSomethingIsNot) {
    // Reasons are looked for as parts of the output, so the last may stop before the list of
    // steps. Buttons and texts are expected in alphabetical order, not in that of Shop, and
    // without the inactive ButtonHidden.
    const std::pair<const char*, const char*> cases[] = {
        {"wait UIShoppView 1", "UIShoppView isn't open; open are: UIShopView"},
        {"press UIShopView ButtonHidden",
         "UIShopView shows no 'ButtonHidden'; its buttons and texts are: ButtonBuy, ButtonOver, ButtonUnder, TextPrice"},
        {"expect UIShopView TextPrice \"2*\"", "TextPrice says \"1,200 gems\""},
        {"press UIShopView ButtonUnder", "ButtonUnder is covered by Scene/UIShopView/ButtonOver"},
        {"press UIShopView", "write press VIEW BUTTON"},
        {"gone UIShoppView", "UIShoppView is no screen"},
        {"quits", "the game goes on"},
        {"pres UIShopView", "there is no step 'pres'; there are:"},
    };
    Add(Shop);
    for (const auto& [step, reason] : cases) {
        const auto [succeeded, printed] = Play(std::string("wait 0.1\n") + step + "\nwait 1\n");
        EXPECT_FALSE(succeeded) << step;
        EXPECT_NE(printed.find("test.txt:2: "), printed.npos) << printed;
        EXPECT_NE(printed.find(reason), printed.npos) << printed;
        EXPECT_TRUE(std::filesystem::exists(Folder / "pictures/failed.png"));
    }
}

TEST_F(Tours, FailAtAPictureThatBreaksARule) {
    // With its height of 100 the same button passes the picture step in the first test.
    Add(Shop).Find("ButtonBuy")->Get<UIRect>()->Size.Y = 60;
    const auto [succeeded, printed] = Play("picture shop\n");
    EXPECT_FALSE(succeeded);
    EXPECT_TRUE(printed.contains("UIShopView/ButtonBuy takes a finger on only 88 x 60")) << printed;
}

TEST_F(Tours, FailWhenTheGameComplainsUnexpectedly) {
    Scope life;
    Add(Shop).Find("ButtonBuy")->Get<Button>()->WhenClicked.Subscribe([] { LogError("the till is stuck"); }, life);
    // "the till *" fits "the till is stuck", "the door *" doesn't. Each Play builds a new player,
    // so this excuse is gone in the second tour.
    EXPECT_TRUE(Play("logs \"the till *\"\npress UIShopView ButtonBuy\n").first);
    const auto [succeeded, printed] = Play("logs \"the door *\"\npress UIShopView ButtonBuy\n");
    EXPECT_FALSE(succeeded);
    EXPECT_TRUE(printed.contains("the game logged: the till is stuck")) << printed;
}

TEST_F(Tours, FailWhenTheGameQuitsUnexpectedly) {
    Scope life;
    Add(Shop).Find("ButtonBuy")->Get<Button>()->WhenClicked.Subscribe([this] { Screen.Program.Quit(); }, life);
    const auto [succeeded, printed] = Play("press UIShopView ButtonBuy\nwait UIShopView\n");
    EXPECT_FALSE(succeeded);
    EXPECT_TRUE(printed.contains("the game has quit")) << printed;
    // The tour before has already quit this program, so the step holds here.
    EXPECT_TRUE(Play("quits\n").first);
}
