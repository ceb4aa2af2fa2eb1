/*
 * Tests a view against a small screen: a model with a hundred heroes, a view with named fields,
 * and a template that holds a clip, a tween graph and two lists. The fixture opens the screen
 * before each test, and time passes in the calls of Run. The tests ask for parts, play clips or
 * send events by name, then check how the play ended and what the scene shows.
 */
#include "game/ui/framework/stack/UIView.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/TestStack.h"

namespace {

struct Hero {
    int Group = 0;
};
struct HeroCell final : SlotCell<Hero> {
    int Shows = -1;
    void Show(Hero& row) override { Shows = row.Group; }
};

struct Roster : ScreenModel<Roster> {
    static constexpr ScreenInfo Screen{.Id = "UIClassMain"};
    ENUM_IN_CLASS(eEventType, int32_t, None, LevelUp)
    struct Showing : CallUIEvent {
        Rows<Hero> Heroes, Party;
        int Level = 1;
    };
    explicit Roster(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) {
        std::vector<Hero> all;
        for (int i = 0; i < 100; i++) all.push_back({1000 + i});
        // Copied out before `all` is moved away below. Party row 0 is group 1007 and row 1 is
        // group 1003.
        it.Party = {all[7], all[3]};
        it.Heroes = std::move(all);
    }
    // Counts whatever event of the enum reaches the model, so Level shows whether a press got
    // through.
    void On(Showing& it, eEventType) { it.Level++; }
};

struct RosterView final : UIViewOf<Roster::Showing> {
    Ref<Button> ButtonLevelUp;
    Ref<ScrollList> List;
    Ref<SceneObject> Party, RectTTutorlaiFocusArea;
    FIELDS_OF(UIView, ButtonLevelUp, List, Party, RectTTutorlaiFocusArea)
    void Initialize(Roster::Showing& it) override {
        ShowRows(it.Heroes, *List, it.Life);
        ShowRows(it.Party, *Party, it.Life);
    }
};

// Appear lasts one second, takes Banner from scale 0 to 2 and tells Shake halfway. Two objects are
// called Main, so the button is reached by its path or its field, and Growth is inactive so that a
// hidden button gets pressed.
constexpr auto RosterTemplate = R"({"Canvas": {},
    "RosterView": {"ButtonLevelUp": "Growth/Main", "RectTTutorlaiFocusArea": "Growth"},
    "Animator": {"RealTime": true, "Clips": {
        "Default": {},
        "Appear": {"Keys": {"Banner": [{"Time": 0, "Scale": [0, 0, 1]}, {"Time": 1, "Scale": [2, 2, 1]}]},
                   "Events": [{"Time": 0.5, "Name": "Shake"}]}}},
    "children": [
        {"name": "Banner", "children": [{"name": "Main"}]},
        {"name": "Growth", "active": false, "children": [{"name": "Main", "Button": {"OnClick": "LevelUp"}}]},
        {"name": "List", "Rect": {"Size": [400, 400]}, "ScrollList": {}, "children": [{"name": "Cell", "Rect": {}, "HeroCell": {}}]},
        {"name": "Shrink", "TweenMono": {"Node": {"PlayOnEnable": false, "Childs": [
            {"is": "TweenScale", "Target": "Party", "To": [0.5, 0.5, 1], "Duration": 1}]}}},
        {"name": "Party", "children": [{"HeroCell": {}}]}]})";

struct Views : TestStack {
    void SetUp() override {
        static constexpr ComponentKind kinds[] = {KindOf<RosterView>("RosterView"), KindOf<HeroCell>("HeroCell")};
        AddComponentKinds(kinds);
        AddAnimationComponents();
        Install<Roster>({{"UIClassMainView", RosterTemplate}});
        Warm();
        It = Ui->Open<Roster>();
        View = It->View.Get();
        Run();
    }
    std::shared_ptr<Roster::Showing> It;
    UIView* View = nullptr;
};

}  // namespace

TEST_F(Views, GiveTheirPartsByName) {
    EXPECT_EQ(View->Part("ButtonLevelUp"), View->Part("Growth/Main"));
    // Asked for in one spelling and found under the other, which is the field's.
    EXPECT_EQ(View->Part("RectTTutorialFocusArea")->Name(), "Growth");
    EXPECT_TRUE(View->Press("ButtonLevelUp"));  // though it is hidden
    EXPECT_EQ(It->Level, 2);
    EXPECT_FALSE(View->Part("Nothing") || View->Press("Banner"));

    const auto group = [](int wanted) { return [wanted](const Hero& row) { return row.Group == wanted; }; };
    const SceneObject* far = View->Cell("List", It->Heroes, group(1077));
    ASSERT_TRUE(far);
    EXPECT_EQ(far->Get<HeroCell>()->Shows, 1077);
    EXPECT_EQ(View->Cell("Party", It->Party, group(1003))->Get<HeroCell>()->Shows, 1003);
    // No hero has group 5, so the search ends at row 100, one past the last. Party has rows 0 and
    // 1.
    EXPECT_FALSE(View->Cell("List", It->Heroes, group(5)) || View->Cell("Party", 2));
}

TEST_F(Views, PlayAClipToItsEnd) {
    // Stops the game's clock. The template's animator runs on real time, so the clip still takes
    // its one second: not over at 0.9, over by 1.1.
    Screen.Frames.TimeScale = 0;
    std::string heard;
    auto playing = Settle(View->Play("Appear", It->Life, {.Hear = [&](const std::string& it) { heard += it; }}));
    Run(0.9);
    EXPECT_FALSE(playing.Done());
    Run(0.2);
    EXPECT_TRUE(ResultOf(playing));
    EXPECT_EQ(heard, "Shake");
    EXPECT_TRUE(ResultOf(Settle(View->Play("Missing", It->Life))));
}

TEST_F(Views, PlayUntilTheyAreSkippedOrOutOfPatience) {
    // Keeps taps from the model, yet the skip must still get through to the clip.
    const Guard busy = It->Busy("Effect");
    auto skipped = Settle(View->Play("Appear", It->Life, {.SkippedBy = "Skip"}));
    View->OnClickEvent("Skip");
    Run();
    EXPECT_TRUE(ResultOf(skipped));
    // The scale of the last key, though the clip had not run its second.
    EXPECT_FLOAT_EQ(View->Part("Banner")->LocalScale().X, 2);

    auto endless = Settle(View->Play("Appear", It->Life, {.Longest = 0.5}));
    Run(0.4);
    EXPECT_FALSE(endless.Done());
    Run(0.2);
    EXPECT_TRUE(ResultOf(endless));
}

TEST_F(Views, APlayIsCancelledByTheNextAndByTheClose) {
    // Both run in the test's own Life and not in the opening's, so the cancel after Close has to
    // come from the end of the view.
    auto first = Settle(View->Play("Appear", Life));
    auto second = Settle(View->Play("Appear", Life));
    Run();
    EXPECT_TRUE(ResultOf(first).WasCancelled);
    It->Close();
    Run();
    EXPECT_TRUE(ResultOf(second).WasCancelled);
}

TEST_F(Views, PlayATweenGraphLikeAClip) {
    auto stopped = Settle(View->Play("Shrink", It->Life));
    auto whole = Settle(View->Play("Shrink", It->Life));
    Run(0.9);
    EXPECT_TRUE(ResultOf(stopped).WasCancelled);
    EXPECT_FALSE(whole.Done());
    Run(0.2);
    EXPECT_TRUE(ResultOf(whole));

    auto skipped = Settle(View->Play("Shrink", It->Life, {.SkippedBy = "Skip"}));
    // The play before ended at 0.5; the new one has put the scale back to its start.
    EXPECT_EQ(View->Part("Party")->LocalScale().X, 1);
    View->OnClickEvent("Skip");
    Run();
    EXPECT_TRUE(ResultOf(skipped));
    EXPECT_EQ(View->Part("Party")->LocalScale().X, 0.5f);
}

TEST_F(Views, AnEventThatNobodyKnowsIsLogged) {
    std::vector<std::string> logged;
    Guard hears =
        AddLogSink([&](const std::string& line, const std::string&, LogKind) { logged.push_back(line); });
    const auto playing = View->Play("Appear", Life, {.SkippedBy = "Skip"});
    // LevelUp belongs to the model and Skip to the clip, also the second time, when the clip has
    // been skipped already. Close is not in the enum, but it is known and closes the screen. That
    // leaves the misspelt name.
    for (const char* event : {"LevelUp", "Skip", "Skip", "LevleUp", "Close"}) View->OnClickEvent(event);
    hears.Drop();
    ASSERT_EQ(logged.size(), 1u);
    EXPECT_TRUE(logged[0].ends_with("'LevleUp'"));
    EXPECT_TRUE(It->Closed());
}
