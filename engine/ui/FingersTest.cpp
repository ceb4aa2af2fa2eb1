/*
 * Plays fingers, wheel and typed text against small screens built from JSON, and checks what is
 * clicked, dragged, scrolled or written. Watch has a button add its name to Told; Taps clears
 * Told, taps once and returns what was added, so an empty string means that no watched button was
 * clicked. Tests that move a finger step by step clear Told themselves, and Drag leaves the finger
 * down until an Up follows. Places are canvas units from the middle of the screen with y pointing
 * up, to be compared with DragStart (10) and SwipeStart (60).
 */
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Draggable.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/TextInput.h"

namespace {

struct Fingering : TestCanvas {
    // One name and a space for each click, so a comparison checks the order and the number of
    // clicks alike.
    std::string Told;
    Button& Watch(std::string_view name) {
        auto& button = Get<Button>(name);
        // The name is copied into a string, because the handler outlives this call and what the
        // view points to may not.
        button.WhenClicked.Subscribe([this, name = std::string(name)] { Told += name + " "; }, button.Life());
        return button;
    }
    std::string Taps(Vec2 place) {
        Told.clear();
        Tap(place);
        return Told;
    }
};

// Front is a sibling of Back, not its child, so a touch that Front catches has no way up to Back.
// Icon is a child and leads there. Front reaches 50 units from the middle and Back 200, so 100
// meets only Back and 300 nothing.
constexpr auto TwoButtons = R"({"name": "Screen", "Canvas": {"Mode": "Overlay"}, "children": [
    {"name": "Back", "Rect": {"Size": [400, 400]}, "Image": {}, "Button": {}, "children": [
        {"name": "Icon", "Image": {}}]},
    {"name": "Front", "Rect": {"Size": [100, 100]}, "Group": {}, "Image": {"Tint": [1, 1, 1, 0]}, "Button": {}}
]})";

}  // namespace

TEST_F(Fingering, ATapMeetsWhatIsInFront) {
    Add(TwoButtons);
    Button& front = Watch("Front");
    Watch("Back");
    EXPECT_EQ(Taps({0, 0}), "Front ") << "as transparent as it is";
    EXPECT_EQ(Taps({100, 0}), "Back ") << "by way of the icon on it";
    EXPECT_EQ(Taps({300, 0}), "");

    front.Get<Group>()->TakesTaps = false;
    EXPECT_EQ(Taps({0, 0}), "Back ");
    front.Get<Group>()->TakesTaps = true;
    // The margin cuts into the image: 50 - 30 = 20 units remain on each side, so 40 falls through
    // to Back.
    front.Get<UIImage>()->TapMargin = {{30, 30, 30, 30}};
    EXPECT_EQ(Taps({40, 0}), "Back ");

    front.Object().SetLocalScale({0, 0, 1});
    EXPECT_EQ(Taps({0, 0}), "Back ") << "shrunk to nothing";
    front.Object().SetLocalScale({1, 1, 1});
    // The image still catches the touch, but Above skips a component that is switched off and
    // finds no other button on the way up.
    front.SetEnabled(false);
    EXPECT_EQ(Taps({0, 0}), "");
    front.SetEnabled(true);

    SceneObject& cover =
        Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "children": [{"Image": {"Tint": [0, 0, 0, 0]}}]})");
    EXPECT_EQ(Taps({0, 0}), "");
    cover.Get<Canvas>()->TakesTaps = false;
    EXPECT_EQ(Taps({0, 0}), "Front ");

    // By code in any state.
    Told.clear();
    front.Off = true;
    EXPECT_EQ(Taps({0, 0}), "") << "off, but still in front of the other";
    front.Object().SetActive(false);
    front.Press();
    EXPECT_EQ(Told, "Front ");
}

TEST_F(Fingering, EveryFingerEndsWhatItBegan) {
    Add(TwoButtons);
    Watch("Back");
    Watch("Front");
    // From 20 to -30 is 50 units, short of SwipeStart, so the press holds. At -60 it is 80,
    // nothing here can be dragged, and LetGo brings the scale back before the finger is lifted.
    Finger(ePointer::Down, {20, 0});
    Finger(ePointer::Move, {-30, 0});
    EXPECT_NE(Get<Button>("Front").Object().LocalScale().X, 1) << "still held";
    Finger(ePointer::Move, {-60, 0});
    EXPECT_EQ(Get<Button>("Front").Object().LocalScale().X, 1) << "it swipes";
    Finger(ePointer::Up, {-60, 0});
    // Both ends lie on Back, so only the length of 300 units keeps this from being a click.
    Drag({-150, 0}, {150, 0});
    Finger(ePointer::Up, {150, 0});
    EXPECT_EQ(Told, "") << "a swipe presses nothing, however wide the button";

    // Each pointer has a Finger of its own. Lifting pointer 1 clicks nothing while pointer 0 holds
    // Front; after that the clicks come in the order of the lifts.
    Finger(ePointer::Down, {0, 0}, 0);
    Finger(ePointer::Down, {10, 0}, 1);
    Finger(ePointer::Down, {100, 0}, 2);
    Finger(ePointer::Up, {10, 0}, 1);
    EXPECT_EQ(Told, "") << "a second finger on the same button";
    Finger(ePointer::Up, {100, 0}, 2);
    Finger(ePointer::Up, {0, 0}, 0);
    EXPECT_EQ(Told, "Back Front ");

    Told.clear();
    Finger(ePointer::Down, {0, 0});
    // A cancelled finger makes no tap but still gets its WhenUp, which is why the scale returns to
    // 1. The Up that follows finds no such pointer and is passed over.
    Screen.Program.Input.CancelPointers();
    Run();
    Finger(ePointer::Up, {0, 0});
    EXPECT_EQ(Told, "") << "the app was put aside";
    EXPECT_EQ(Get<Button>("Front").Object().LocalScale().X, 1);

    Finger(ePointer::Down, {0, 0});
    // Up must ask IsShown before it measures the way in units, since for that it needs the canvas
    // above the button.
    Get<Button>("Front").Object().SetParent(&Add(R"({"name": "Pool"})"));
    Finger(ePointer::Up, {0, 0});
    EXPECT_EQ(Told, "") << "no canvas bears it any more";
}

TEST_F(Fingering, ATapAtTheEdgeCountsThoughTheButtonShrinksAwayFromIt) {
    // At a scale of 0.5 the pressed button reaches only 50 units to the side, so a finger at 98 is
    // outside it by then. Up calls Rise before it looks for what is under the finger, and so still
    // finds the button.
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Shop", "Rect": {"Size": [200, 100]}, "Image": {}, "Button": {"Scale": 0.5}}]})");
    Button& shop = Watch("Shop");
    for (const Vec2 edge : {Vec2{98, 0}, {-98, 0}, {0, 48}, {0, -48}}) {
        EXPECT_EQ(Taps(edge), "Shop ");
        EXPECT_EQ(shop.Object().LocalScale().X, 1);
    }
    EXPECT_EQ(Taps({102, 0}), "");

    Told.clear();
    // Six units are less than DragStart, so the place of the Down decides. In the next case it is
    // 24 units, so the place of the Up does, and 104 lies beyond the edge at 100.
    Finger(ePointer::Down, {98, 0});
    Finger(ePointer::Up, {104, 0});
    EXPECT_EQ(Told, "Shop ") << "no finger lies quite still";
    Told.clear();
    Finger(ePointer::Down, {80, 0});
    Finger(ePointer::Up, {104, 0});
    EXPECT_EQ(Told, "") << "he has thought better of it";
}

TEST_F(Fingering, DraggingScrollsAndTapsNothing) {
    // Content is 2000 high in a view of 600, which leaves 1400 units to scroll; position 1 is the
    // top, 0 the bottom. First reaches from 300 down to -700, Last from there to -1700.
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "View", "Rect": {"Size": [400, 600]}, "ScrollView": {}, "children": [
            {"name": "Content", "Rect": {"Anchor": "FillTop"}, "Column": {}, "children": [
                {"name": "First", "Rect": {"Anchor": "Fill", "Height": 1000}, "Image": {}, "Button": {}},
                {"name": "Last", "Rect": {"Anchor": "Fill", "Height": 1000}, "Image": {}, "Button": {}}]}]},
        {"name": "Below", "Rect": {"At": [0, -500], "Size": [400, 300]}, "Image": {}, "Button": {}}
    ]})");
    auto& view = Get<ScrollView>("View");
    Watch("First");
    Watch("Last");
    Watch("Below");
    // Now behind the view. Below spans -650 to -350, where First would lie in front of it if the
    // view didn't cut it off at -300.
    Get<Button>("Below").Object().SetFirst();
    EXPECT_EQ(Taps({0, 0}), "First ");
    EXPECT_EQ(Taps({0, -400}), "Below ") << "what is cut off can't be met";
    EXPECT_EQ(view.Position(), (Vec2{0, 1}));

    Told.clear();
    Drag({0, 0}, {0, 8});
    Finger(ePointer::Up, {0, 8});
    EXPECT_EQ(Told, "First ") << "too short for a drag";
    Told.clear();
    // Of 14 steps of 10 units the first only begins the drag; the other 130 units scroll.
    Drag({0, 0}, {0, 140}, 14);
    EXPECT_NEAR(view.Position().Y, 1 - 130 / 1400.f, 0.01f);
    // The app is put aside in the middle.
    Screen.Program.Input.CancelPointers();
    // Time to come to rest, or the next tap would be spent on stopping the content.
    Run(3);
    EXPECT_EQ(Told, "");
    EXPECT_EQ(Taps({0, 0}), "First ");
    // Thrown in two steps, the content glides on after the Up. Down presses nothing when a Catch
    // has stopped something, so only the second tap counts, and by then Last has come to the
    // middle.
    Drag({0, 0}, {0, 100}, 2);
    Finger(ePointer::Up, {0, 100});
    EXPECT_EQ(Taps({0, 0}), "") << "it only stopped the content";
    EXPECT_EQ(Taps({0, 0}), "Last ");

    view.SetPosition({0, 1});
    Drag({0, 0}, {0, -300});
    EXPECT_LT(Get<UIRect>("Content").At.Y, -50) << "pulled beyond the end";
    Finger(ePointer::Up, {0, -300});
    Run(1);
    EXPECT_NEAR(Get<UIRect>("Content").At.Y, 0, 0.01f);

    // The middle of the item goes to the middle of the view. For First that is 500 - 300 = 200 of
    // 1400 units from the top; for Last 1500 - 300 = 1200, which leaves 200 / 1400.
    EXPECT_EQ(view.PositionOf(Get<UIRect>("First")), (Vec2{0, 1 - 200 / 1400.f}));
    view.GlideTo(view.PositionOf(Get<UIRect>("Last")), 0.2f);
    Run(0.1);
    EXPECT_GT(view.Position().Y, 0.2f);
    Run(0.2);
    EXPECT_NEAR(view.Position().Y, 200 / 1400.f, 1e-3f);
    Get<UIRect>("Content").At.Y = 0;
    Run();
    EXPECT_NEAR(view.Position().Y, 1, 1e-3f) << "moved by hand";
}

TEST_F(Fingering, AListLetsADragThatIsNotItsOwnGoOnToWhatLiesBehind) {
    const auto addList = [this](const char* name, int order, const char* ways) {
        // Format turns doubled braces into single ones; {0}, {1} and {2} are the name, the order
        // and the ways to scroll.
        Add(Format(R"({{"Canvas": {{"Mode": "Overlay", "Order": {1}}}, "children": [
            {{"name": "{0}", "Rect": {{"Size": [400, 600]}}, "ScrollView": {{{2}}}, "children": [
                {{"name": "Content", "Rect": {{"Size": [2000, 2000]}}, "Image": {{}}, "Button": {{}}}}]}}]}})",
                   name, order, ways));
    };
    // Orders 0 and 2 leave room for the cover at 1.
    addList("Pages", 0, R"("Horizontal": true, "Vertical": false)");
    addList("Rows", 2, "");
    auto &pages = Get<ScrollView>("Pages"), &rows = Get<ScrollView>("Rows");
    // Whether the pages and the rows have moved.
    const auto drag = [&](Vec2 way) {
        const float page = pages.Position().X, row = rows.Position().Y;
        Drag({0, 0}, way);
        Finger(ePointer::Up, way);
        // What still glides would count as moved in the next call.
        Run(3);
        return std::pair(pages.Position().X != page, rows.Position().Y != row);
    };
    EXPECT_EQ(drag({0, 100}), std::pair(false, true));
    EXPECT_EQ(drag({-100, 0}), std::pair(true, false));
    // TakerOf goes on behind a list that moves another way, but ends at an object with nothing to
    // drag around it, as this cover is.
    Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "children": [{"Image": {"Tint": [0, 0, 0, 0]}}]})");
    EXPECT_EQ(drag({-100, 0}), std::pair(false, false)) << "something solid lies between them";
}

TEST_F(Fingering, TheWheelScrollsWhatADragWouldMove) {
    constexpr auto strip = R"({{"name": "{0}", "Rect": {{"At": [0, {1}], "Size": [400, 100]}},
        "ScrollView": {{"Horizontal": true, "Vertical": false}}, "children": [
            {{"name": "Content", "Rect": {{"Size": [2000, 100]}}, "Image": {{}}, "Button": {{}}}}]}})";
    // Content hangs from 300 and is 1600 high, so its middle is at -500, and Inside, 700 above
    // that, shows at 200. The rows can scroll by 1600 - 600 = 1000 units, each strip by 2000 - 400
    // = 1600.
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Rows", "Rect": {"Size": [400, 600]}, "ScrollView": {}, "children": [
            {"name": "Content", "Rect": {"Anchor": "FillTop", "Height": 1600}, "children": [)" +
        Format(strip, "Inside", 700) + "]}]}, " + Format(strip, "Alone", -500) + "]}");
    auto &rows = Get<ScrollView>("Rows"), &inside = Get<ScrollView>("Inside"), &alone = Get<ScrollView>("Alone");
    Run();
    for (ScrollView* strip : {&inside, &alone}) strip->SetPosition({0, 0});
    // Returns the units scrolled sideways and down since the start. The strips can be summed, as
    // one turn moves only one of them.
    const auto turn = [&](Vec2 place, Vec2 notches) {
        Wheel(place, notches);
        return Vec2{std::round((inside.Position().X + alone.Position().X) * 1600),
                    std::round((1 - rows.Position().Y) * 1000)};
    };
    // One notch is 120 units. Inside moves only sideways, so the upright wheel goes to the rows
    // around it.
    EXPECT_EQ(turn({0, 200}, {0, -1}), Vec2(0, 120)) << "over a strip that lies in the rows";
    // Inside has gone up with the rows from 200 to 320, and only its part from 270 to 300 can
    // still be met.
    EXPECT_EQ(turn({0, 280}, {2, 0}), Vec2(240, 120));
    EXPECT_EQ(turn({0, -100}, {0, 1}), Vec2(240, 0));
    EXPECT_EQ(turn({0, -100}, {0, 5}), Vec2(240, 0)) << "at the end";
    // No taker moves upright here, so the second way is tried: -1 upright becomes 1 sideways, and
    // the sum grows from 240 to 360.
    EXPECT_EQ(turn({0, -500}, {0, -1}), Vec2(360, 0)) << "nothing moves up and down there";
    EXPECT_EQ(turn({0, -100}, {0, -99}), Vec2(360, 1000));
    EXPECT_EQ(turn({300, 0}, {0, 9}), Vec2(360, 1000)) << "beside them";

    Finger(ePointer::Down, {0, -100});
    EXPECT_EQ(turn({0, -100}, {0, 1}), Vec2(360, 1000)) << "what is held stays under the finger";
    Finger(ePointer::Up, {0, -100});
    Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "children": [{"Image": {"Tint": [0, 0, 0, 0]}}]})");
    EXPECT_EQ(turn({0, -100}, {0, 1}), Vec2(360, 1000)) << "covered";
}

TEST_F(Fingering, AHeldButtonRepeats) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Plus", "Rect": {"Size": [100, 100]}, "Image": {}, "HoldButton": {}}]})");
    int steps = 0;
    auto& button = Get<HoldButton>("Plus");
    button.WhenClicked.Subscribe([&] { steps++; }, button.Life());
    // With the game's time standing still, the repeating has to run on real time.
    Screen.Frames.TimeScale = 0;
    Finger(ePointer::Down, {0, 0});
    EXPECT_EQ(steps, 1);
    Finger(ePointer::Down, {0, 0}, 1);
    Finger(ePointer::Up, {0, 0}, 1);
    // The first click came with the Down. None has followed after 0.23 seconds; after 0.97 in all
    // there are about 43.
    Run(0.23);
    EXPECT_EQ(steps, 1);
    Run(0.74);
    EXPECT_NEAR(steps, 43, 1) << "whatever a second finger does";
    const int before = steps;
    // Off the button, so the Up makes no tap, yet it must still end the repeating.
    Finger(ePointer::Up, {300, 0});
    Run(0.5);
    EXPECT_EQ(steps, before);
}

TEST_F(Fingering, OnlyTheHandMovesASliderAloud) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Count", "Rect": {"Size": [200, 20]}, "Slider": {"Max": 10, "Whole": true}, "children": [
            {"name": "Knob", "Rect": {"Size": [10, 10]}}]}]})");
    auto& slider = Get<Slider>("Count");
    std::vector<float> told;
    slider.WhenMoved.Subscribe([&](float value) { told.push_back(value); }, slider.Life());
    // 50 is clamped to 20, and the narrower range then pulls the value down to 4; neither is told
    // to WhenMoved.
    slider.SetRange(0, 20);
    slider.SetValue(50);
    EXPECT_EQ(slider.Value, 20);
    slider.SetRange(0, 4);
    EXPECT_EQ(slider.Value, 4);
    EXPECT_TRUE(told.empty());
    // The Down at the left end takes the value from 4 to 0, and the middle is 2 of 4. Twenty steps
    // make three calls, as only a new whole number is told.
    Drag({-100, 0}, {0, 0}, 20);
    Finger(ePointer::Up, {0, 0});
    EXPECT_EQ(told, (std::vector<float>{0, 1, 2}));
    // Corners are in pixels, and a unit is half a pixel here: 5 units are 2.5 pixels from the
    // middle at 180.
    EXPECT_NEAR(Get<UIRect>("Knob").Corners()[0].X, 180 - 2.5f, 0.01f);
    slider.SetValue(4);
    EXPECT_EQ(Get<UIRect>("Knob").Center().XY(), Pixels({100, 0}));
}

TEST_F(Fingering, TextIsWrittenSignBySign) {
    Services services;
    services.AddExisting<App>(Screen.Program);
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Name", "Rect": {"Size": [200, 60]}, "Image": {}, "TextInput": {"Most": 5}, "children": [
            {"name": "Text", "Text": {}}, {"name": "Hint", "Text": {"Text": "Name"}}]}]})");
    auto& name = Get<TextInput>("Name");
    Input& input = Screen.Program.Input;
    const auto feed = [&](eTextEdit what, const char* text = "") {
        input.Feed(TextEvent{what, text});
        Run();
    };
    EXPECT_TRUE(Stage.Find("Hint")->ActiveSelf());
    feed(eTextEdit::Typed, "lost");
    EXPECT_EQ(name.Value(), "");
    Tap({0, 0});
    EXPECT_TRUE(input.EditsText);
    feed(eTextEdit::Typed, "각é");
    // Left puts the cursor between the two signs, so Erase takes the first. What is being composed
    // shows at the cursor until typed text replaces it.
    feed(eTextEdit::Left);
    feed(eTextEdit::Erase);
    feed(eTextEdit::Composing, "ㅂ");
    EXPECT_EQ(Get<UIText>("Text").Shown(), "ㅂé");
    // The line break becomes a space. Most is 5 and the é behind the cursor stays, so only four of
    // the new signs fit.
    feed(eTextEdit::Typed, "밤\nand more");
    EXPECT_EQ(name.Value(), "밤 ané");
    EXPECT_FALSE(Stage.Find("Hint")->ActiveSelf());
    Tap({300, 0});
    EXPECT_FALSE(input.EditsText);
    feed(eTextEdit::Erase);
    EXPECT_EQ(name.Value(), "밤 ané");
}

TEST_F(Fingering, OneOfSeveralTabsIsOn) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "Row": {}, "children": [
        {"name": "First", "Rect": {"Size": [100, 100]}, "Image": {}, "Toggle": {"OneOf": true, "On": true}, "children": [{"name": "MarkOn"}]},
        {"name": "Second", "Rect": {"Size": [100, 100]}, "Image": {}, "Toggle": {"OneOf": true}, "children": [{"name": "MarkOn"}]}]})");
    auto &first = Get<Toggle>("First"), &second = Get<Toggle>("Second");
    for (Toggle* toggle : {&first, &second})
        toggle->WhenChanged.Subscribe(
            [this, toggle](bool on) { Told += toggle->Object().Name() + (on ? "+" : "-"); }, toggle->Life());
    first.Set(true);
    // The screen is 720 units wide and the row starts at its left edge, -360, which puts the
    // middles of the tabs at -310 and -210.
    Tap({-310, 0});
    EXPECT_EQ(Told, "") << "it was on";
    Tap({-210, 0});
    // First goes off without a call of its own WhenChanged.
    EXPECT_EQ(Told, "Second+");
    EXPECT_FALSE(first.On || first.MarkOn->ActiveSelf());
}

TEST_F(Fingering, TextAppearsSignBySign) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Speech", "Text": {}}]})");
    auto& text = Get<UIText>("Speech");
    text.Font = TestScreen::FontOf("truetype/quicksand/Quicksand-Bold.ttf");
    int ends = 0;
    Screen.Frames.TimeScale = 0;
    // Ten signs a second make 2 in 0.2 seconds, tags not counted; all five are there after half a
    // second.
    text.Type("<color=red>12345</color>", 10, [&] { ends++; });
    Run(0.2);
    EXPECT_EQ(text.ShownSigns(), 2);
    Run(0.4);
    EXPECT_EQ(ends, 1);
    text.Reveal("<i>12345</i>", 1, [&] { ends++; });
    Run(0.2);
    EXPECT_LT(text.ShownSigns(), 12);
    text.Set("something else");
    Run(2);
    EXPECT_EQ(ends, 1) << "a new text stops the old one silently";
    // The end of the empty text starts another on the same UIText, so ending the first must not
    // wipe out what its callback has begun.
    text.Type("", 10, [&] { text.Type("12", 10, [&] { ends++; }); });
    Run(0.3);
    EXPECT_EQ(ends, 2) << "one leads to the next";
}

TEST_F(Fingering, ASecondTapDoesNotCountOnWhatHasComeIntoReach) {
    Hand.SettlingSeconds = 0.25;
    Add(TwoButtons);
    Watch("Back");
    Watch("Front");
    // Longer than SettlingSeconds, as this screen too has only just appeared.
    Run(0.3);
    EXPECT_EQ(Taps({}), "Front ");
    EXPECT_EQ(Taps({}), "Front ");  // nothing has changed

    // Box has a new canvas, where no press counts for 0.25 seconds, but its button covers only the
    // middle. At 150 the older canvas answers at once.
    SceneObject& box = Add(R"({"name": "Box", "Canvas": {"Mode": "Overlay"}, "Rect": {}, "children": [
        {"name": "Confirm", "Rect": {"Size": [100, 100]}, "Image": {}, "Button": {}}]})");
    Watch("Confirm");
    Run();
    EXPECT_EQ(Taps({}), "");
    EXPECT_EQ(Taps({150, 0}), "Back ");  // was in reach before
    Run(0.25);
    EXPECT_EQ(Taps({}), "Confirm ");

    // IsThere asks for an active object, not for an enabled canvas, so no waiting begins.
    // Destroying the box further down does begin one, and for all canvases.
    box.Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(Taps({150, 0}), "Back ") << "nothing has gone, it is only hidden";
    box.Get<Canvas>()->SetEnabled(true);
    Run(1);
    EXPECT_EQ(Taps({}), "Confirm ");
    box.Destroy();
    EXPECT_EQ(Taps({}), "");
    Run(0.25);
    EXPECT_EQ(Taps({}), "Front ");
}

TEST_F(Fingering, ASecondTapDoesNotCountOnWhatTheFirstHasPutUnderTheFinger) {
    Hand.SettlingSeconds = 0.25;
    Add(R"({"name": "Screen", "Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Start", "active": false, "Rect": {"Size": [200, 100]}, "Image": {}, "Button": {}},
        {"name": "Done", "Rect": {"Size": [200, 100]}, "Image": {}, "Button": {}},
        {"name": "Less", "Rect": {"At": [-22, 200], "Size": [40, 40]}, "Image": {}, "Button": {}},
        {"name": "More", "Rect": {"At": [22, 200], "Size": [40, 40]}, "Image": {}, "Button": {}},
        {"name": "Row1", "Rect": {"At": [0, -200], "Size": [200, 100]}, "Image": {}, "Button": {}},
        {"name": "Row2", "active": false, "Rect": {"At": [0, -200], "Size": [200, 100]}, "Image": {}, "Button": {}}
    ]})");
    for (const char* name : {"Start", "Less", "More", "Row2"}) Watch(name);
    const auto giveWay = [this](const char* name, const char* next) {
        Button& button = Watch(name);
        // The next on the right is still the name; the captured one is the object found by it.
        const auto change = [&button, &next = *Stage.Find(next)] {
            button.Object().SetActive(false);
            next.SetActive(true);
        };
        button.WhenClicked.Subscribe(change, button.Life());
    };
    giveWay("Done", "Start");
    giveWay("Row1", "Row2");
    Run(0.3);

    EXPECT_EQ(Taps({}), "Done ");
    // About 32 units from the last tap, less than SwipeStart, and where Done was tapped Start
    // stands now. 90 units are far enough.
    EXPECT_EQ(Taps({30, 10}), "") << "no finger comes down twice at the same point";
    EXPECT_EQ(Taps({90, 0}), "Start ") << "so far away it is meant";
    EXPECT_EQ(Taps({-22, 200}), "Less ");
    // Only 44 units from the tap on Less, but Less still stands where it was tapped, so
    // HasComeByTap lets the press count.
    EXPECT_EQ(Taps({22, 200}), "More ") << "stood there all the time";
    EXPECT_EQ(Taps({22, 200}), "More ");
    EXPECT_EQ(Taps({0, -200}), "Row1 ");
    // Both rows have the same path of neighbours, so Row2 passes for what was tapped.
    EXPECT_EQ(Taps({0, -200}), "Row2 ") << "the next of a list";

    Get<Button>("Start").Object().SetActive(false);
    Get<Button>("Done").Object().SetActive(true);
    EXPECT_EQ(Taps({}), "Done ");
    Run(0.25);
    EXPECT_EQ(Taps({}), "Start ");
}

TEST_F(Fingering, WhoeverPressesHearsItOnce) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Tab1", "Rect": {"At": [-200, 0], "Size": [100, 100]}, "Image": {}, "Toggle": {"On": true, "OneOf": true}},
        {"name": "Tab2", "Rect": {"At": [0, 0], "Size": [100, 100]}, "Image": {}, "Toggle": {"OneOf": true}},
        {"name": "Tick", "Rect": {"At": [200, 0], "Size": [100, 100]}, "Image": {}, "Toggle": {}},
        {"name": "Plus", "Rect": {"At": [0, 200], "Size": [100, 100]}, "Image": {}, "HoldButton": {}},
        {"name": "Most", "Rect": {"At": [0, 400], "Size": [100, 100]}, "Image": {}, "HoldButton": {"Off": true}}]})");
    // The event belongs to the class and not to one part, so the subscription is tied to something
    // of this test, here Tick.
    AudiblePart::WhenAnyPressed.Subscribe([this](const AudiblePart* it) { Told += it->Object().Name() + " "; },
                                          Get<Toggle>("Tick").Life());
    EXPECT_EQ(Taps({-200, 0}), "") << "it is on already";
    EXPECT_EQ(Taps({0, 0}), "Tab2 ") << "though it switches its neighbour off";
    EXPECT_EQ(Taps({200, 0}), "Tick ");
    EXPECT_EQ(Taps({200, 0}), "Tick ");
    EXPECT_EQ(Taps({0, 400}), "");

    Told.clear();
    Finger(ePointer::Down, {0, 200});
    // The button goes on clicking throughout this second but is heard only once.
    Run(1);
    Finger(ePointer::Up, {0, 200});
    EXPECT_EQ(Told, "Plus ");
}

TEST_F(Fingering, AThumbThatPressedWhatWentWithoutItDragsWhatWasBeneath) {
    struct {
        const char* Why;
        double SettlingSeconds;
        Vec2 MovesBefore;
    } const cases[] = {
        {"held still", 0, {}},
        {"steers already", 0, {100, 0}},
        {"came too early to press anything", 0.25, {}},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Why);
        Hand.SettlingSeconds = it.SettlingSeconds;
        SceneObject& beneath = Add(
            R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Stick", "Image": {}, "Draggable": {}}]})");
        int drags = 0;
        auto& stick = Get<Draggable>("Stick");
        stick.WhenLifted.Subscribe([&] { drags++; }, stick.Life());
        SceneObject& sheet = Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "children": [
            {"Image": {}, "Button": {}, "children": [{"name": "Words", "Image": {}}]}]})");
        Finger(ePointer::Down, {});
        Finger(ePointer::Move, it.MovesBefore);
        Run(0.5);
        EXPECT_EQ(drags, 0);
        sheet.Destroy();
        // What the finger met is gone, so LookAgain searches under its starting point and finds
        // Stick. The finger that has already moved 100 units begins its drag here, the others at
        // 200.
        Run();
        Finger(ePointer::Move, {200, 0});
        EXPECT_EQ(drags, 1);
        Finger(ePointer::Up, {200, 0});
        // Or the next round would have two objects named Stick.
        beneath.Destroy();
    }
}

TEST_F(Fingering, WhatActsWhileItIsHeldLetsGoWhenSomethingOpensAboveIt) {
    Add(R"({"name": "Screen", "Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "Plus", "Rect": {"Size": [100, 100]}, "Image": {}, "HoldButton": {}},
        {"name": "Count", "Rect": {"At": [0, 200], "Size": [200, 20]}, "Slider": {"Max": 10, "Whole": true}}]})");
    int steps = 0;
    auto& plus = Get<HoldButton>("Plus");
    plus.WhenClicked.Subscribe([&] { steps++; }, plus.Life());
    auto& count = Get<Slider>("Count");
    // Pointer 0 holds Plus while pointer 1 pulls the slider from its left end to the middle, 5 of
    // 10. The steps are returned and reset, so that goOn counts from zero.
    const auto hold = [&] {
        Finger(ePointer::Down, {0, 0}, 0);
        Finger(ePointer::Down, {-100, 200}, 1);
        Finger(ePointer::Move, {0, 200}, 1);
        Run(0.5);
        EXPECT_EQ(count.Value, 5);
        return std::exchange(steps, 0);
    };
    // The right end would make the value 10, and half a second would bring more steps, if either
    // were still held.
    const auto goOn = [&] {
        Finger(ePointer::Move, {100, 200}, 1);
        Run(0.5);
        Finger(ePointer::Up, {0, 0}, 0);
        Finger(ePointer::Up, {100, 200}, 1);
    };
    EXPECT_GT(hold(), 5);
    // Though transparent, it puts the canvas behind it out of reach, and LetGoIfCovered releases
    // both fingers.
    SceneObject& box =
        Add(R"({"Canvas": {"Mode": "Overlay", "Order": 1}, "children": [{"Image": {"Tint": [0, 0, 0, 0]}}]})");
    goOn();
    EXPECT_EQ(steps, 0) << "not even once";
    EXPECT_EQ(count.Value, 5);
    box.SetActive(false);

    EXPECT_GT(hold(), 5);
    Get<Canvas>("Screen").SetEnabled(false);  // a page hides what lies behind it
    goOn();
    EXPECT_EQ(steps, 0);
    EXPECT_EQ(count.Value, 5);
}
