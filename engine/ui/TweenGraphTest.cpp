/*
 * Plays tween graphs written as JSON on a hidden canvas and checks what they have moved after a
 * given time. The fixture builds a canvas with a graph and the objects that its steps name; the
 * tests then let frames of 0.01 seconds pass and compare. The first two rely on a graph playing
 * once it is shown, the third starts it by hand to see how a play ends. The expected numbers
 * follow from adding up delays and durations, so changing a duration shifts the checks after it.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/TweenMono.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"
#include "engine/world/SpriteRenderer.h"

namespace {

struct TweenGraphs : TestCanvas {
    TweenGraphs() { AddAnimationComponents(); }

    // Each call adds another canvas, and Card, Mark and Finished then point into the newest one.
    // The node is pasted in as JSON and must be a whole object.
    TweenMono& Graph(const std::string& node) {
        SceneObject& canvas = Add(R"({"Canvas": {}, "children": [
            {"name": "Graph", "TweenMono": {"Node": )" +
                                  node + R"(}},
            {"name": "Card", "Rect": {"Size": [100, 100]}, "Image": {}, "Group": {}},
            {"name": "Mark", "active": false}, {"name": "Finished", "active": false}]})");
        Card = canvas.Find("Card");
        Mark = canvas.Find("Mark");
        Finished = canvas.Find("Finished");
        return *canvas.GetBelow<TweenMono>();
    }
    Vec2 Place() const { return Card->Get<UIRect>()->At; }

    SceneObject *Card = nullptr, *Mark = nullptr, *Finished = nullptr;
};

}  // namespace

TEST_F(TweenGraphs, PlaceTheirStepsAndGoBackWhenHidden) {
    // One round lasts 2 seconds: 0.5 of interval put in front, 1 of move with the fade joined to
    // it, 0.5 of shake. The step without a target adds none of its 9. Two rounds and both delays
    // make 4.5, so the graph is unfinished at 4.4 and finished at 4.6.
    TweenMono& graph = Graph(R"({"DelayAtOnce": 0.25, "Delay": 0.25, "LoopCount": 2,
        "OnFinish": {"call": "SetActive", "with": "true", "target": "Finished"}, "Childs": [
        {"is": "TweenRectAnchorPos", "Target": "Card", "To": [100, 0], "Duration": 1},
        {"is": "TweenScale", "Comment": "has no target", "Duration": 9},
        {"is": "TweenGraphicFade", "AddType": "Join", "Target": "Card", "IsSetStartValue": true, "From": 0.5, "Duration": 1},
        {"is": "TweenObjectActive", "Target": "Mark", "To": true, "IsSetInitializeValue": true},
        {"is": "TweenRectShakeAnchorPos", "Target": "Card", "Duration": 0.5},
        {"is": "TweenAppendInterval", "AddType": "Prepend", "Duration": 0.5},
        {"is": "TweenCanvasGroupFade", "AddType": "Insert", "InsertValue": 0.25, "Target": "Card", "Duration": 1}]})");
    // The second pass expects the same numbers after hiding and showing, so the graph has to start
    // over from restored values, delays included.
    for (int shown = 0; shown < 2; shown++) {
        Run(1.5);  // both delays, the interval, half of the move
        EXPECT_NEAR(Place().X, 50, 3);
        EXPECT_NEAR(Card->Get<UIImage>()->Tint.A, 0.25f, 0.02f);
        // The sequence is 1 second old here. This fade was inserted at 0.25, unmoved by the
        // interval in front, so 0.75 of it is done and 0.25 of the alpha is left.
        EXPECT_NEAR(Card->Get<Group>()->Alpha, 0.25f, 0.03f);
        EXPECT_FALSE(Mark->ActiveSelf());
        Run(2.9);
        EXPECT_TRUE(Mark->ActiveSelf());
        EXPECT_FALSE(Finished->ActiveSelf());
        Run(0.2);
        EXPECT_TRUE(Finished->ActiveSelf());
        EXPECT_EQ(Place(), Vec2());  // where the shake found it when the graph was built

        Finished->SetActive(false);
        graph.Object().SetActive(false);
        EXPECT_FALSE(Mark->ActiveSelf());
        EXPECT_EQ(Card->Get<Group>()->Alpha, 1);
        graph.Object().SetActive(true);
    }
}

TEST_F(TweenGraphs, MoveWhatTheirStepsAreNamedFor) {
    Graph(R"({"Childs": [
        {"is": "TweenRectSizeDelta", "Target": "Card", "To": [300, 200], "Duration": 1},
        {"is": "TweenRectScale", "AddType": "Join", "Target": "Card", "To": [3, 1, 1], "Duration": 1},
        {"is": "TweenRectRotate", "AddType": "Join", "Target": "Card", "To": [0, 0, 60], "Duration": 1},
        {"is": "TweenGraphicColor", "AddType": "Join", "Target": "Card", "To": [0, 1, 1, 1], "Duration": 1}]})");
    SceneObject& star = Add(R"({"SpriteRenderer": {}, "TweenMono": {"Node": {"Childs": [
        {"is": "TweenLocalMove", "Target": ".", "To": [4, 0, 0], "Duration": 1},
        {"is": "TweenSpriteColor", "AddType": "Join", "Target": ".", "To": [1, 0, 1, 1], "Duration": 1},
        {"is": "TweenSpriteFade", "Target": ".", "To": 0, "Duration": 1}]}}})");
    // Joined steps start together, so all of them are half way. A frame widens the card by 2
    // units, more than the tolerance of 1, so the timing must be right to the frame.
    Run(0.51);
    EXPECT_NEAR(Card->Get<UIRect>()->Size.X, 200, 1);
    EXPECT_NEAR(Card->LocalScale().X, 2, 0.01);
    EXPECT_NEAR(Card->LocalEuler().Z, 30, 0.5);
    EXPECT_NEAR(Card->Get<UIImage>()->Tint.R, 0.5, 0.01);
    EXPECT_NEAR(star.LocalPosition().X, 2, 0.02);
    EXPECT_NEAR(star.Get<SpriteRenderer>()->Tint.G, 0.5, 0.01);
    // The sprite's fade is not joined: it begins when the first second is over and is now half
    // done.
    Run(1);
    EXPECT_NEAR(star.Get<SpriteRenderer>()->Tint.A, 0.5, 0.01);
}

TEST_F(TweenGraphs, EndEachPlayExactlyOnce) {
    using Act = void (*)(TweenMono&);
    const Act nothing = [](TweenMono&) {}, hide = [](TweenMono& it) { it.Object().SetActive(false); };
    // Before acts ahead of the play, Meanwhile in the midst of it. AtOnce says whether the play
    // has ended right after Meanwhile, Finishes what PlayAsync then returns: true for a play that
    // counts as finished, false for one cut short.
    const struct {
        const char* Name;
        Act Before, Meanwhile;
        bool AtOnce, Finishes;
    } cases[] = {
        {"played through", nothing, nothing, false, true},
        {"completed", nothing, [](TweenMono& it) { it.Complete(); }, true, true},
        {"hidden before", hide, nothing, true, true},
        {"without steps", [](TweenMono& it) { it.Node.Childs.clear(); }, nothing, true, true},
        {"hidden", nothing, hide, true, false},
        {"paused", nothing, [](TweenMono& it) { it.PauseSequence(); }, true, false},
        {"played again", nothing, [](TweenMono& it) { it.PlaySequence(); }, true, false},
        {"built again", nothing, [](TweenMono& it) { it.Build(); }, true, false},
        {"destroyed", nothing, [](TweenMono& it) { it.Object().Destroy(); }, true, false},
    };
    // Its last step hides it, which is no stop.
    const std::string node = R"({"DelayAtOnce": 0.2, "Childs": [{"is": "TweenAppendInterval", "Duration": 0.3},
                                                                {"is": "TweenObjectActive", "Target": "."}]})";
    for (const auto& it : cases)
        for (const double seconds : {0.1, 0.3}) {  // during the wait, during the sequence
            SCOPED_TRACE(testing::Message() << it.Name << " after " << seconds);
            // Two graphs, because a second play on the same one would end the first, as the case
            // "played again" shows.
            TweenMono &told = Graph(node), &awaited = Graph(node);
            it.Before(told);
            it.Before(awaited);
            int ends = 0;
            told.PlaySequence(Done([&ends] { ends++; }));
            // The wait belongs to the scene's life and not to the graph's, so it is still there to
            // get its answer when the graph is destroyed.
            auto waiting = awaited.PlayAsync(Stage.Scene().Life());
            Run(seconds);
            it.Meanwhile(told);
            it.Meanwhile(awaited);
            EXPECT_EQ(ends, int(it.AtOnce));
            // A play lasts 0.5 seconds, so one started anew by Meanwhile also runs out in this
            // time. The count must stay at 1 even then.
            Run(0.6);
            EXPECT_EQ(ends, 1);
            ASSERT_TRUE(waiting.Done());
            EXPECT_EQ(waiting.await_resume(), it.Finishes);
        }
}
