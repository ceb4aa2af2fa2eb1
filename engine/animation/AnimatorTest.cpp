/*
 * Builds objects from a JSON template, steps a frame loop in frames of 0.05 seconds and compares
 * what the clips did to fields, places and a short log. The fixture registers the component kinds
 * and makes the first object; Make can point Light and It at another one at any time. Log gathers
 * a dot for a frame, the first letter of a heard event and a letter for how an awaited play ended,
 * so that one string shows both order and timing.
 */
#include "engine/animation/Animator.h"

#include <gtest/gtest.h>

#include "engine/animation/ObjectTweens.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/WorldComponents.h"

namespace {

// Gives the clips a number, a colour and a whole number to key, and the event receiver an
// operation to call. Heard is not among the fields and only shows which calls arrived.
struct Lamp : Component {
    float Alpha = 1;
    Color Tint;
    int32_t Number = 3;
    std::string Heard;
    FIELDS(Alpha, Tint, Number)
    void Ring(const std::string& how) { Heard += how; }
    std::span<const Operation> Operations() const override {
        static constexpr Operation operations[] = {Do<&Lamp::Ring>("Ring")};
        return operations;
    }
};

// In frames of 0.05 seconds, a pass of Idle takes four and one of Run two. Idle stands first and
// so is what the object falls back on; Blink has a layer of its own and runs beside the others.
constexpr const char* Clips = R"({
    "name": "View",
    "Lamp": {},
    "AnimationEventReceiver": {"On": {"Bell": [{"call": "Ring", "with": "ding"}]}},
    "Animator": {"Clips": {
        "Idle": {"Loop": true, "Length": 0.2, "To": {"Run": "IsRun"}},
        "Run": {"Loop": true, "Length": 0.1, "Keys": {"": [{"Time": 0, "Number": 7}]}, "To": {"Idle": "!IsRun"}},
        "Play": {
            "Keys": {"Body": [{"Time": 0, "Position.Y": 0, "Active": true}, {"Time": 0.2, "Position.Y": 2, "Active": false}],
                     "": [{"Time": 0, "Alpha": 0, "Tint": "#FF0000"}, {"Time": 0.1, "Alpha": 1}]},
            "Events": [{"Time": 0, "Name": "Begin"}, {"Time": 0.1, "Name": "Bell"}, {"Time": 0.2, "Name": "Last"}],
            "Then": "Idle"
        },
        "Stay": {"Length": 0.1},
        "Hit": {"Length": 0.1, "When": "Hurt", "Then": "Idle"},
        "Cut2": {"When": "Progress=2"},
        "Blink": {"Layer": "Face", "Length": 0.3, "Loop": true}
    }},
    "children": [{"name": "Body", "position": [1, 5]}]
})";

struct Animators : testing::Test {
    FrameLoop Loop;
    Stage World;
    Scope Life;
    Lamp* Light = nullptr;
    Animator* It = nullptr;
    std::string Log;

    // Make comes last because the template names Lamp and the animation components, which must be
    // known by then.
    Animators() {
        AddWorldComponents();
        AddAnimationComponents();
        static constexpr ComponentKind kinds[] = {KindOf<Lamp>("Lamp")};
        AddComponentKinds(kinds);
        Make(Clips, "View");
    }
    // Adds one more object and turns Light and It to it, without destroying the earlier one. The
    // assertion leaves only this method when the template cannot be read, and both pointers then
    // keep their old values.
    void Make(const std::string& text, const std::string& name) {
        std::vector<std::string> faults;
        const auto made = Template::Read(name, text, [](const std::string&) { return nullptr; }, faults);
        ASSERT_TRUE(made) << (faults.empty() ? "" : faults.front());
        SceneObject& object = made->Root().Copy(nullptr);
        Light = object.Get<Lamp>();
        It = object.Get<Animator>();
    }
    void Run(int frames) {
        for (int i = 0; i < frames; i++) {
            Loop.Frame(0.05);
            Log += '.';
        }
    }
    // Notes the end only if the coroutine gets that far: when its scope ends first, no letter is
    // written.
    Task<> Await(Animator::Order order, Scope& scope) {
        // Begin and Bell both show as B, Last as L.
        order.Hear = [this](const std::string& event) { Log += event[0]; };
        const eClipEnd end = co_await It->PlayAsync(std::move(order), scope);
        Log += EnumName(end).substr(0, 1) == "F" ? 'f' : end == eClipEnd::Missing ? 'm' : 's';
    }
};

}  // namespace

TEST_F(Animators, EachPlayEndsExactlyOnce) {
    struct Case {
        const char* Name;
        Animator::Order What;
        std::function<void()> Do;  // after two frames
        const char* Log;
    };
    const auto nothing = [] {};
    // For "finished", Begin is heard before the first frame, Bell in the second (0.1 s), Last and
    // the end in the fourth (0.2 s), each before the dot of its frame. For "slower", two frames
    // cover 0.1 s and the other 0.1 s takes four at half speed, so the end falls into the sixth. A
    // clip that is left by a condition counts as finished, one that is replaced, hidden or
    // destroyed as stopped.
    const Case cases[] = {
        // A dot a frame. Events come in order and in the frame in which they are due, the last one before the end.
        {"finished", {"Play"}, nothing, "B.B..Lf......"},
        {"one pass of a loop", {"Idle"}, nothing, "...f......"},
        {"stays at its end", {"Stay"}, nothing, ".f........"},
        {"missing", {"None"}, nothing, "m........."},
        {"left", {"Idle"}, [this] { It->Set("IsRun"); }, "..f......."},
        {"a loop until it is left", {.Clip = "Idle", .UntilLeft = true}, nothing, "........."},
        {"replaced", {"Play"}, [this] { It->Play("Stay"); }, "B.B.s......."},
        {"beside another layer", {"Play"}, [this] { It->Play("Blink"); }, "B.B..Lf......"},
        {"hidden", {"Play"}, [this] { It->Object().SetActive(false); }, "B.B.s......."},
        {"destroyed", {"Play"}, [this] { It->Object().Destroy(); }, "B.B.s......."},
        {"cancelled", {"Play"}, [this] { Life.End(); }, "B.B........"},
        {"slower", {"Play"}, [this] { It->Speed = 0.5f; }, "B.B....Lf...."},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(it.Name);
        Make(Clips, "View");
        // This frame belongs to no case, so its dot is cleared away.
        Run(1);
        Log.clear();
        Scope own;
        // The action of "cancelled" ends Life, the only scope it can reach, so that play must run
        // in it. The others get a scope that goes with the pass of the loop.
        Scope& scope = it.Name == std::string("cancelled") ? Life : own;
        scope.Start(Await(it.What, scope));
        Run(2);
        it.Do();
        Run(7);
        EXPECT_EQ(Log, it.Log);
        // Only the play that waits until its loop is left may still be pending after the nine
        // frames.
        EXPECT_TRUE(scope.Idle() || it.What.UntilLeft);
    }
}

TEST_F(Animators, ClipsMoveWhatTheyNameAndLeaveItAsItWas) {
    SceneObject& body = *It->Object().Find("Body");
    It->Play("Play");
    EXPECT_EQ(Light->Alpha, 0);  // shown at once
    EXPECT_EQ(Light->Tint, Color::Hex(0xFF0000));
    // After 0.05 s Alpha is halfway to its key at 0.1 s, and the body has gone a quarter of the
    // way from 0 to 2. Its X stays 1, as the clip keys only Y.
    Run(1);
    EXPECT_FLOAT_EQ(Light->Alpha, 0.5f);
    EXPECT_EQ(body.LocalPosition(), (Vec3{1, 0.5f}));
    // Now 0.2 s are over and Idle follows, which keys nothing: what Play had set goes back, even
    // the body that its last key switched off.
    Run(3);
    EXPECT_EQ(It->Playing(), "Idle");
    EXPECT_EQ(body.LocalPosition(), (Vec3{1, 5}));
    EXPECT_TRUE(body.ActiveSelf());
    EXPECT_EQ(Light->Tint, Color());
    EXPECT_EQ(Light->Heard, "ding");
    It->Speed = 0;
    // A quarter of 0.2 s is 0.05 s, where Alpha is 0.5. With a speed of 0 the frames after it
    // change nothing.
    It->Play("Play", "Base Layer", 0.25f);  // a pose by position
    Run(3);
    EXPECT_FLOAT_EQ(Light->Alpha, 0.5f);
}

TEST_F(Animators, ConditionsLeadFromClipToClip) {
    It->Play("Run");
    Run(1);
    EXPECT_EQ(It->Playing(), "Run");  // nobody has set anything
    // Run leads to Idle on "!IsRun", which does not hold while the value was never set. An
    // explicit 0 makes it hold.
    It->Set("IsRun", 0);
    Run(1);
    EXPECT_EQ(It->Playing(), "Idle");
    It->Set("IsRun");
    Run(1);
    EXPECT_EQ(It->Playing(), "Run");
    EXPECT_EQ(Light->Number, 7);
    // Hit names its condition in "When", so it can be entered from Run although Run has no way to
    // it.
    It->Trigger("Hurt");
    Run(1);
    EXPECT_EQ(It->Playing(), "Hit");
    It->Set("IsRun", 0);
    // Two frames end Hit and Idle follows. A trigger that still stood would lead back into Hit in
    // the third.
    Run(3);
    EXPECT_EQ(It->Playing(), "Idle");  // a trigger leads once
    EXPECT_EQ(Light->Number, 3);
    It->Set("Progress", 2);
    Run(1);
    EXPECT_TRUE(It->IsPlaying("Cut2"));
    // Nobody played Blink: it is the first clip of its layer and began by itself, and the changes
    // on the other layer left it alone.
    EXPECT_TRUE(It->IsPlaying("Blink", "Face"));
    EXPECT_TRUE(It->IsPlaying("Face.Blink"));
    EXPECT_FALSE(It->Has("Base Layer.Blink"));
    EXPECT_FLOAT_EQ(It->Length("Blink"), 0.3f);
    EXPECT_EQ(It->Length("None"), 0);
}

TEST_F(Animators, ClocksAndSwitches) {
    for (const bool real : {false, true}) {
        It->RealTime = real;
        Loop.TimeScale = 0;
        It->Play("Play");
        // Three frames are 0.15 s, past the key at 0.1 s that brings Alpha to 1, but only on real
        // time, as game time stands still.
        Run(3);
        EXPECT_FLOAT_EQ(Light->Alpha, real ? 1 : 0);
    }
    It->SetEnabled(false);  // holds its pose
    // These frames would carry Play beyond its end at 0.2 s if it still ran.
    Run(3);
    EXPECT_EQ(Light->Tint, Color::Hex(0xFF0000));
    It->SetEnabled(true);
    EXPECT_EQ(It->Playing(), "Idle");

    // Asked for while it is hidden: waits, and wins over the first clip.
    It->Object().SetActive(false);
    Log.clear();
    // RealTime is still set from the last pass of the loop, so this play advances although
    // TimeScale is 0. The two dots before the first B are the hidden frames; Begin is heard when
    // the object is shown.
    Life.Start(Await({"Play"}, Life));
    Run(2);
    It->Object().SetActive(true);
    EXPECT_EQ(It->Playing(), "Play");
    Run(6);
    EXPECT_EQ(Log, "..B.B..Lf...");
}

TEST_F(Animators, ListenersMayPlayAndDestroy) {
    It->WhenEvent.Subscribe(
        [this](const std::string& event) {
            // Both calls change the animator while it is telling its events: one replaces the very
            // clip that told, the other destroys its owner.
            if (event == "Begin") It->Play("Stay");
            if (event == "Bell") It->Object().Destroy();
        },
        Life);
    It->Play("Play");
    Run(1);
    EXPECT_EQ(It->Playing(), "Stay");
    // Starts at 0.05 s, behind Begin, so the listener does not switch to Stay again. Bell is due
    // one frame later and destroys the object.
    It->Play("Play", "", 0.25f);
    // The plain pointer cannot tell that the object is gone; the reference becomes empty.
    const Ref<Animator> ref(It);
    Run(3);
    EXPECT_FALSE(ref);
}

TEST_F(Animators, FaultsOfClipsNameTheirPlace) {
    std::vector<std::string> faults;
    // One text with several faults at once: a field value of the wrong form, key times that fall
    // from 1 to 0, conditions that cannot be read, an unknown field and a following clip that does
    // not exist.
    Template::Read(
        "Broken", R"({"name": "x", "Animator": {"Clips": {
        "A": {"Then": "B", "Keys": {"Body": [{"Time": 1, "Scale": {}}, {"Time": 0}]}, "When": "N=x",
              "To": {"A": "M="}, "Lenght": 1}}}})",
        [](const std::string&) { return nullptr; }, faults);
    std::string all;
    for (const auto& fault : faults) all += fault + "\n";
    for (const char* part : {"Scale", "times of the keys", "N=x", "M=", "Lenght", "no clip 'B'"})
        EXPECT_NE(all.find(part), all.npos) << part << " in\n" << all;
}

TEST_F(Animators, TellWhatTheirClipsCannotSet) {
    EXPECT_EQ(It->Faults(), std::vector<std::string>());
    // This template can be read, as its faults show only against the object that the clips play
    // on. Number is keyed rightly and must not be reported.
    Make(R"({"name": "View", "Lamp": {}, "Animator": {"Clips": {"A": {"Keys": {
        "Nobody": [{"Angle": 1}], "": [{"Tnit": "#FFFFFF", "Position.A": 1, "Alpha": [1, 2], "Number": 1}]}}}}})",
         "View");
    const std::string begin = "View: the clip A sets ",
                      unknown = ", but the object has no such field, or none that clips can set";
    EXPECT_EQ(It->Faults(), (std::vector{begin + "Nobody/Angle, but there is no such object",
                                         begin + "/Tnit" + unknown, begin + "/Position.A" + unknown,
                                         begin + "/Alpha, but the field takes another kind of value"}));
}

TEST_F(Animators, TweensStopWithTheirObject) {
    SceneObject& object = It->Object();
    // Taken while the object lives, to be used for a tween after it is gone.
    const auto gone = ScaleOf(object);
    TweenTo(PositionOf(object), {0, 4, 0}, 0.2f).Ease(eEase::Linear).Play(Clock::Real, Life);
    TweenTo(AlphaOf(*Light), 0, 0.2f).Ease(eEase::Linear).Play(Clock::Real, Life);
    auto other = TweenTo(FieldOf(*Light, &Lamp::Number), 13, 0.2f).Ease(eEase::Linear).Play(Clock::Real, Life);
    // Two frames are half of 0.2 s: 0 to 4 gives 2, 1 to 0 gives 0.5, and 3 to 13 gives 8.
    Run(2);
    EXPECT_FLOAT_EQ(object.Position().Y, 2);
    EXPECT_FLOAT_EQ(Light->Alpha, 0.5f);
    EXPECT_EQ(Light->Number, 8);
    object.Destroy();
    Run(1);
    EXPECT_FALSE(other.Playing());

    const auto await = [](Tween tween, std::string& log) -> Task<> {
        log = co_await tween ? "finished" : "stopped";
    };
    Scope later;
    // The target is gone already, so the await returns false without a frame. The assignment also
    // replaces the dots that Run has left in Log.
    later.Start(await(TweenTo(gone, {}, 1).Play(Clock::Real, later), Log));
    EXPECT_EQ(Log, "stopped") << "gone before it began";
}

TEST_F(Animators, AScaleOfOneNumberMixesWithOneOfTwo) {
    Make(R"({"Animator": {"Clips": {"Bounce": {"Keys": {"": [
        {"Time": 0, "Scale": 1}, {"Time": 1, "Scale": [3, 5]}, {"Time": 2, "Scale": 1}]}}}}})",
         "Ball");
    // The frames add up to 0.5 s and then 1.5 s. A key of one number counts for both axes, so X
    // lies between 1 and 3 and Y between 1 and 5. One frame moves them by 0.1 and 0.2, and the
    // tolerances leave room for that.
    for (const int frames : {10, 20}) {  // halfway there, and halfway back
        Run(frames);
        EXPECT_NEAR(It->Object().LocalScale().X, 2, 0.15f);
        EXPECT_NEAR(It->Object().LocalScale().Y, 3, 0.25f);
    }
}
