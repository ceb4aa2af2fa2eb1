/*
 * Checks dragging on a scene of two slots in a row and a chair in a room. The fixture builds the
 * scene and gathers the drops from the left slot in a string. The tests move a finger and let it
 * go, then compare places or drops with what they expect.
 */
#include "engine/ui/Draggable.h"

#include "engine/ui/TestCanvas.h"

namespace {

struct Dragging : TestCanvas {
    void SetUp() override {
        Add(R"({"name": "Screen", "Canvas": {"Mode": "Overlay"}, "children": [
            {"name": "Slots", "Rect": {"At": [0, 300]}, "Row": {}, "children": [
                {"name": "Left", "Rect": {"Size": [200, 200]}, "Image": {}, "DropTarget": {}, "Draggable": {"Carried": "Card"},
                 "children": [{"name": "Card", "Rect": {"Anchor": "Fill", "Margin": 10}}]},
                {"name": "Right", "Rect": {"Size": [200, 200]}, "Image": {}, "DropTarget": {"Hover": "Glow"},
                 "children": [{"name": "Glow", "active": false}]}]},
            {"name": "Room", "Rect": {"At": [0, -300], "Size": [400, 200]}, "children": [
                {"name": "Chair", "Rect": {"Size": [80, 80]}, "Image": {}, "Draggable": {"Area": "Room"}}]}]})");
        Run();
        Get<Draggable>("Left").WhenDropped.Subscribe(
            [this](DropTarget* on) { Dropped += on ? on->Object().Name() : "nowhere"; }, Life);
    }
    void ExpectAt(std::string_view name, Vec2 place, Vec2 size) {
        Run();
        auto& rect = Get<UIRect>(name);
        EXPECT_LT((rect.ToPixels({}) - Pixels(place)).Length(), 0.01f) << name;
        EXPECT_LT((rect.LaidOutSize() - size).Length(), 0.01f) << name;
    }
    std::string Dropped;
    Scope Life;
};

}  // namespace

TEST_F(Dragging, ASlotLendsWhatItHoldsAndTellsWhereItWasLetGo) {
    // The finger moves by 200, 10, and so does the card, from -100, 300 to 100, 310; a margin of
    // 10 on each side leaves 180 of 200.
    Drag({-120, 300}, {80, 310});
    ExpectAt("Card", {100, 310}, {180, 180});
    ExpectAt("Left", {-100, 300}, {200, 200});
    EXPECT_EQ(Stage.Find("Card")->Parent()->Name(), "Screen") << "in front of all";
    EXPECT_TRUE(Stage.Find("Glow")->ActiveSelf());

    Finger(ePointer::Up, {80, 310});
    ExpectAt("Card", {-100, 300}, {180, 180});
    EXPECT_FALSE(Stage.Find("Glow")->ActiveSelf());
    // Let go over the slot it came from, which adds nowhere to the earlier Right.
    Drag({-120, 300}, {-60, 300});
    Finger(ePointer::Up, {-60, 300});
    EXPECT_EQ(Dropped, "Rightnowhere") << "it is no target for itself";
}

TEST_F(Dragging, ASlotThatIsSwitchedOffTakesBackWhatItLent) {
    Drag({-120, 300}, {80, 300});
    // Switching off ends the drag at once, so the finger that lifts later holds nothing and no
    // drop is told.
    Get<Draggable>("Left").SetEnabled(false);
    Finger(ePointer::Up, {80, 300});
    ExpectAt("Card", {-100, 300}, {180, 180});
    EXPECT_EQ(Dropped, "");
}

TEST_F(Dragging, AThingStaysWhereItIsLetGoButInsideItsArea) {
    Drag({20, -300}, {120, 100});
    // The pivot would be at 100, 100; the room reaches from -400 to -200, so y stops at -200,
    // which is 100 above the room's middle.
    Finger(ePointer::Up, {120, 100});
    ExpectAt("Chair", {100, -200}, {80, 80});
    EXPECT_LT((Get<UIRect>("Chair").At - Vec2{100, 100}).Length(), 0.01f);
}
