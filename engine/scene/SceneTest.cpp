/*
 * Tests how scene objects, their components and templates live on a Stage that a FrameLoop drives.
 * The fixture Scenes makes a fresh loop and stage for a test and registers four component kinds,
 * so that templates can name them. Tellers write what they are told into the shared string told,
 * and tests compare it with the expected order, clearing it where earlier calls would get in the
 * way. The template tests put JSON through Read, then look at the fields of copies or at the
 * faults.
 */
#include <gtest/gtest.h>

#include "engine/scene/Binding.h"
#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateReader.h"

namespace {

std::string told;

// Writes Say and a letter for what it is told: c created, e enabled, s started, u updated, d
// disabled, x destroyed. So "Ps " means that P has started.
struct Teller : Component {
    std::string Say;
    std::function<void()> InEnabled;
    // Static, since a copy makes its own Tellers and a test can't reach them beforehand. The first
    // one created takes it.
    static inline std::function<void(SceneObject&)> InCreated;
    FIELDS(Say)

protected:
    void WhenCreated() override {
        told += Say + "c ";
        // Emptied before it is called: a function that adds another Teller would otherwise run
        // again in that one's creation, and so on without end.
        if (InCreated) std::exchange(InCreated, nullptr)(Object());
    }
    void WhenEnabled() override {
        told += Say + "e ";
        if (InEnabled) std::exchange(InEnabled, nullptr)();
    }
    void WhenStarted() override { told += Say + "s "; }
    void Update() override { told += Say + "u "; }
    void WhenDisabled() override { told += Say + "d "; }
    void WhenDestroyed() override { told += Say + "x "; }
};

struct ILabelled {
    virtual ~ILabelled() = default;
};

// ILabelled stands before Component, so the Component part needn't lie where the Label begins.
// Fields and references have to find the right address all the same.
struct Label : ILabelled, Component {
    std::string Text = "none";
    Color Tint;
    FIELDS(Text, Tint)
};

struct Panel : Component {
    Ref<Label> TextTitle;  // found by its name
    Ref<SceneObject> Frame;
    std::vector<Ref<ILabelled>> Cells;
    std::vector<Binding> OnOpen;
    // Heard and Number aren't in FIELDS: they record what a binding has called and with which
    // argument.
    std::string Heard;
    int Number = 0;
    FIELDS(TextTitle, Frame, Cells, OnOpen)

    void OnClickEvent(const std::string& name) { Heard = name; }
    void Count(int number) { Number = number; }
    std::span<const Operation> Operations() const override {
        // The returned span points at this array without owning it, so the array must be static; a
        // local one would be gone when the caller reads it.
        static constexpr Operation operations[] = {Do<&Panel::OnClickEvent>("OnClickEvent"),
                                                   Do<&Panel::Count>("Count")};
        return operations;
    }
};

// A skill as battles write it: a tree of nodes whose classes the file names.
struct Step : Node<Step> {
    static const NameTable<Step>& Kinds();
};
struct Choose : Step {
    std::vector<std::unique_ptr<Step>> Else;
    FIELDS_OF(Step, Else)
};
struct Show : ILabelled, Step {
    Ref<Label> Target;
    // Not a field, so a copy begins with 0 whatever the original holds.
    int Shown = 0;
    FIELDS_OF(Step, Target)
};
// Stands after Choose and Show, as the entries need both classes complete. The names are those a
// file writes under "is".
const NameTable<Step>& Step::Kinds() {
    static const NameTable<Step> kinds{Entry<Choose, Step>("Choose"), Entry<Show, Step>("Show")};
    return kinds;
}

// The values are single bits, so a file may join them: "Left|Right" gives 1 | 2 = 3.
ENUM(eSide, int32_t, Left = 1, Right = 2)

struct Skill : Component {
    bool Loops = false;
    eSide Sides = eSide::Left;
    Vec3 Muzzle;
    // A shorter list in the file changes just the front: [7] gives 7, 2, 3.
    std::array<int, 3> Counts{1, 2, 3};
    // These tell a list that the file leaves out from one without elements: the first stays
    // nullopt, the second holds a vector of size 0.
    std::optional<std::vector<int>> Absent, Empty;
    std::unique_ptr<Step> Root;
    std::vector<Binding> OnFire;
    float Pace = 0;
    FIELDS(Loops, Sides, Muzzle, Counts, Absent, Empty, Root, OnFire)

    void SetPace(float pace) { Pace = pace; }
    std::span<const Operation> Operations() const override {
        static constexpr Operation operations[] = {Do<&Skill::SetPace>("SetPace")};
        return operations;
    }
};

struct Scenes : testing::Test {
    // Must stand before World: members are destroyed in reverse, and the Stage still runs the
    // loop's tasks in its destructor.
    FrameLoop Loop;
    Stage World;

    Scenes() {
        static constexpr ComponentKind kinds[] = {KindOf<Teller>("Teller"), KindOf<Label>("Label"),
                                                  KindOf<Panel>("Panel"), KindOf<Skill>("Skill")};
        AddComponentKinds(kinds);
        told.clear();
    }
    // Say is set after Add has returned. On an active object the Teller has by then written "c e "
    // without a name, so tests clear told afterwards.
    Teller& Tell(SceneObject& on, std::string say) {
        auto& teller = on.Add<Teller>();
        teller.Say = std::move(say);
        return teller;
    }
    // Keeps the result in Known, where a later template finds it by name. For an unknown name
    // Known[address] gives an empty pointer, which the reader reports as a missing template.
    // Faults holds those of the last call.
    std::shared_ptr<const Template> Read(const std::string& name, std::string_view text) {
        Faults.clear();
        auto read =
            Template::Read(name, text, [this](const std::string& address) { return Known[address]; }, Faults);
        return Known[name] = read;
    }
    std::map<std::string, std::shared_ptr<const Template>> Known;
    std::vector<std::string> Faults;
};

}  // namespace

TEST_F(Scenes, ComponentsHearTheirLifeInOrder) {
    SceneObject& parent = World.Scene().AddChild("parent");
    SceneObject& child = parent.AddChild("child");
    Tell(parent, "P");
    Tell(child, "C");
    told.clear();
    // Starts come before updates within the same frame, and the parent comes before the child.
    Loop.Frame(0.01);
    EXPECT_EQ(told, "Ps Cs Pu Cu ");
    told.clear();
    parent.SetActive(false);
    // The child is off already through its parent, so this tells nothing. It does keep C silent
    // when the parent comes on again. P is enabled anew but not started a second time.
    child.SetActive(false);
    parent.SetActive(true);
    Loop.Frame(0.01);
    EXPECT_EQ(told, "Pd Cd Pe Pu ");
    told.clear();
    // C was disabled before, so it hears no d now, just its destruction after the parent's.
    parent.Destroy();
    Loop.Frame(0.01);
    EXPECT_EQ(told, "Pd Px Cx ");
}

TEST_F(Scenes, AnInactiveCopyIsCreatedAndStartsWhenItIsSwitchedOnBeforeItIsSeen) {
    SceneObject& original = World.Scene().AddChild("original");
    Tell(original, "o");
    original.SetActive(false);
    told.clear();
    // The copy takes over the field Say and the switched-off state: it is created under its name,
    // and enabling waits.
    SceneObject& copy = original.Copy(&World.Scene());
    EXPECT_EQ(told, "oc ");
    After(
        0.01, Clock::Real,
        [&] {
            // Changes the object in the middle of being enabled: a child and a second Teller
            // arrive, and n must still start in this frame.
            copy.GetBelow<Teller>()->InEnabled = [&] {
                copy.AddChild("late");
                Tell(copy, "n");
            };
            // The frame's updates are over by this phase: the expected text has no u, yet both
            // starts come before "draw", by way of Stage::RunStarts.
            EachFrame(Phase::Tweens, [&] { copy.SetActive(true); }, copy.Life());
            EachFrame(Phase::Draw, [] { told += "draw "; }, copy.Life());
        },
        copy.Life());
    told.clear();
    Loop.Frame(0.01);
    EXPECT_EQ(told, "oe c e os ns draw ");  // the newcomer is told its name after it was made
}

TEST_F(Scenes, DestroyedThingsAreGoneAtOnceAndTheirMemoryOutlivesTheirTasks) {
    struct Worker : Component {
        int Frames = 0;
        Task<> Work(Scope& life) {
            // Reads Frames when the coroutine is torn down. The object has been destroyed by then,
            // so the Worker's memory must last until the task has left.
            Guard guard([this] { told += "left" + std::to_string(Frames) + " "; });
            while (true) {
                co_await NextFrame(life);
                Frames++;
                // Ends the very life the task waits on. The loop doesn't get past its next
                // co_await, so Frames stays at 2.
                if (Frames == 2) Object().Destroy();
            }
        }
    };
    SceneObject& object = World.Scene().AddChild("busy");
    auto& worker = object.Add<Worker>();
    worker.Life().Start(worker.Work(worker.Life()));
    const Ref<Worker> ref(worker);
    const Ref<SceneObject> objectRef(object);
    Loop.Frame(0.01);
    EXPECT_TRUE(ref && objectRef);
    Loop.Frame(0.01);
    EXPECT_FALSE(ref || objectRef);
    // Using a Ref whose object is gone throws instead of touching the old memory.
    EXPECT_THROW(ref->Frames++, std::logic_error);
    EXPECT_EQ(World.Find("busy"), nullptr);
    Loop.Frame(0.01);
    EXPECT_EQ(told, "left2 ");
}

TEST_F(Scenes, WhatHangsOnAnObjectEndsWithIt) {
    SceneObject& parent = World.Scene().AddChild("parent");
    SceneObject& child = parent.AddChild("child");
    EachFrame(Phase::Update, [] { told += "tick "; }, child.Life());
    child.Life().WhenEnds([] { told += "end "; });
    parent.Destroy();
    // The child's life ends inside Destroy, without waiting for a frame. The tick had no frame to
    // run in before, and gets none after.
    EXPECT_EQ(told, "end ");

    // Until the frame is over it can be touched, to no effect.
    EXPECT_FALSE(Ref<SceneObject>(child));
    // A Teller added to a destroyed object is told nothing, so told is still "end " after the
    // frame.
    EXPECT_FALSE(Ref<Teller>(child.AddChild("late").Add<Teller>()));
    Loop.Frame(0.01);
    EXPECT_EQ(told, "end ");
}

TEST_F(Scenes, ComponentsMayDoAnythingWhileTheyAreCreated) {
    // The act runs in the creation of a; b comes after it. Destroying a gives "ac ax" with no e or
    // d, as it wasn't enabled yet, and b goes on as usual. When the parent is destroyed, b isn't
    // created and so hears no x either. The third case shows the usual order: creation first, then
    // enabling, with the nameless newcomer in its place. Switching the parent off and on enables a
    // early, and it isn't enabled twice.
    const std::pair<std::function<void(SceneObject&)>, const char*> cases[] = {
        {[](SceneObject& it) { it.Destroy(); }, "ac ax bc be "},
        {[](SceneObject& it) { it.Parent()->Destroy(); }, "ac ax "},
        {[](SceneObject& it) { it.AddChild("new").Add<Teller>(); }, "ac c bc ae e be "},
        {[](SceneObject& it) {
             it.Parent()->SetActive(false);
             it.Parent()->SetActive(true);
         },
         "ac ae bc be "},
    };
    const auto both = Read("Both", R"({"children": [{"Teller": {"Say": "a"}}, {"Teller": {"Say": "b"}}]})");
    for (const auto& [act, heard] : cases) {
        told.clear();
        Teller::InCreated = act;
        both->Root().Copy(nullptr);
        EXPECT_EQ(told, heard);
    }
}

TEST_F(Scenes, PlacementsFollowTheTree) {
    SceneObject& parent = World.Scene().AddChild("parent");
    SceneObject& child = parent.AddChild("child");
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalEuler({0, 0, 90});
    parent.SetLocalScale({-2, 2, 1});
    child.SetLocalPosition({3, 0, 0});
    // Compares x and y and leaves depth out.
    const auto near = [](Vec3 a, Vec3 b) { return (a - b).XY().Length() < 1e-4f; };
    // Scale, then turn, then move: 3 times -2 is -6, a turn by 90 degrees makes that (0, -6), and
    // adding 10 to x gives (10, -6).
    EXPECT_TRUE(near(child.Position(), {10, -6, 0}));
    child.SetParent(nullptr, KeepPlace::World);
    EXPECT_TRUE(near(child.Position(), {10, -6, 0}));
    // The roots aren't placed, so without another parent the local place equals the one in the
    // world.
    EXPECT_TRUE(near(child.LocalPosition(), {10, -6, 0}));
    child.SetParent(&parent, KeepPlace::World);
    child.SetPosition({0, 0, 0});
    // The parent mirrors and turns, so SetPosition has to work back to a local place; ToWorld must
    // lead from there to the same point.
    EXPECT_TRUE(near(parent.ToWorld(child.LocalPosition()), {0, 0, 0}));
}

TEST_F(Scenes, TemplatesDescribeCopiesWithReferencesOfTheirOwn) {
    // Has to be read first, since Panel looks it up in Known.
    ASSERT_TRUE(Read("Cell", R"({"Label": {"Text": "cell"}, "children": [{"name": "Inner", "Label": {}}]})"));
    // Two objects are called Frame, and the path Back/Frame picks one. The component doesn't
    // mention TextTitle, which is therefore joined to the child of that name.
    const auto panel = Read("Panel", R"({
        "Panel": {"Frame": "Back/Frame", "Cells": ["A", "B"], "OnOpen": "Go"},
        "children": [
            {"name": "Frame"},
            {"name": "Back", "layer": "UI", "position": [1, 2], "children": [{"name": "Frame", "active": false}]},
            {"name": "TextTitle", "Label": {"Text": "hi", "Tint": "#ff000080"}},
            {"use": "Cell", "name": "A"},
            {"use": "Cell", "name": "B", "Label": {"Text": "b"}, "change": {"Inner": {"Label": {"Text": "in"}}}}
        ]})");
    ASSERT_TRUE(panel) << Faults[0];

    SceneObject& one = panel->Root().Copy(nullptr);
    // A copy of a copy, under another root. The references checked below must lead into two, not
    // back into one or the template.
    SceneObject& two = one.Copy(&World.Lasting());
    EXPECT_EQ(one.Name(), "Panel");
    const auto& view = *two.Get<Panel>();
    EXPECT_EQ(&view.TextTitle->Object(), two.Find("TextTitle"));
    EXPECT_EQ(view.TextTitle->Text, "hi");
    EXPECT_EQ(view.Frame.Get(), two.Find("Back/Frame"));
    // Frame names no layer and takes 5 from Back, which is on UI.
    EXPECT_EQ(view.Frame->Layer, 5);
    EXPECT_FALSE(view.Frame->ActiveSelf());
    ASSERT_EQ(view.Cells.size(), 2u);
    EXPECT_EQ(dynamic_cast<Label*>(view.Cells[1].Get())->Text, "b");
    EXPECT_EQ(two.Find("B/Inner")->Get<Label>()->Text, "in");
    // The change made under B went into B's own twin of Cell, so Inner below A keeps the default
    // text.
    EXPECT_EQ(two.Find("A/Inner")->Get<Label>()->Text, "none");

    // A bare string reaches OnClickEvent as its argument. The run begins at A/Inner, which has no
    // Panel, so the operation is found further up the tree.
    RunBindings(view.OnOpen, *two.Find("A/Inner"));
    EXPECT_EQ(view.Heard, "Go");
    Binding count{"Count", "12", two};
    // The binding's own target, two, goes before the object handed to Run, though one has a Panel
    // as well. The text "12" becomes the int that Count takes.
    EXPECT_TRUE(count.Run(one));
    EXPECT_EQ(view.Number, 12);
    EXPECT_EQ(view.ReferredBy("Frame"), two.Find("Back/Frame"));
    EXPECT_EQ(view.ReferredBy("OnOpen"), nullptr);
}

TEST_F(Scenes, TemplatesHoldTreesOfNodesAndEachCopyHasItsOwn) {
    const auto file = Read("Bow", R"({
        "Skill": {"Loops": true, "Sides": "Left|Right", "Muzzle": [1, 2, 3], "Counts": [7], "Empty": [],
            "Root": {"is": "Choose", "Comment": "first",
                "Childs": [{"is": "Choose"}, {"is": "Show", "Comment": "hit", "Target": "Arrow"}],
                "Else": [{"is": "Show", "Target": ""}]},
            "OnFire": [{"call": "SetPace", "with": 0.5}, {"call": "SetActive", "with": "false", "target": "Arrow"}]},
        "children": [{"name": "Arrow", "Label": {}}]})");
    ASSERT_TRUE(file) << Faults[0];
    SceneObject& bow = file->Root().Copy(nullptr);
    Skill& skill = *bow.Get<Skill>();
    EXPECT_TRUE(skill.Loops && int(skill.Sides) == 3 && !skill.Absent && skill.Empty);
    EXPECT_EQ(skill.Muzzle, (Vec3{1, 2, 3}));
    EXPECT_EQ(skill.Counts, (std::array{7, 2, 3}));

    auto& root = dynamic_cast<Choose&>(*skill.Root);
    ASSERT_EQ(root.Childs.size(), 2u);
    auto& show = dynamic_cast<Show&>(*root.Childs[1]);
    EXPECT_EQ(root.Comment + show.Comment, "firsthit");
    // A reference deep inside the nodes is looked up from the object that holds the Skill.
    EXPECT_EQ(show.Target.Get(), bow.GetBelow<Label>());
    // An empty name leaves the reference unset and is no fault.
    EXPECT_FALSE(dynamic_cast<Show&>(*root.Else.at(0)).Target);
    show.Shown = 1;
    // The copy has nodes of its own, so the 1 set above doesn't show there.
    EXPECT_EQ(dynamic_cast<Show&>(*bow.Copy(nullptr).Get<Skill>()->Root->Childs[1]).Shown, 0);

    RunBindings(skill.OnFire, bow);
    EXPECT_EQ(skill.Pace, 0.5f);
    EXPECT_FALSE(bow.Find("Arrow")->ActiveSelf());
}

TEST_F(Scenes, ABrokenTemplateNamesAllItsFaults) {
    // Reading goes on after a fault, so one pass has to report them all. The second "Cells" in
    // children[5] is skipped as a repeat, and its two entries add no faults.
    EXPECT_FALSE(Read("Bad", R"({"Panel": {"Frame": "Nowhere", "Cells": ["Bare"], "Title": 1}, "colour": 3,
        "children": [{"name": "Bare"}, {"Lable": {}}, {"use": "None"}, {"Label": {"Tint": "red", "Text": {}}},
        {"Label": 5, "Panel": null, "children": {}, "Skill": {"Root": {"is": "Choose", "Else": [{"is": "Shwo"}]}}},
        {"Panel": {"Cells": ["Bare"], "Cells": ["Bare", "Bare"]}, "Panel#1": {"Cells": []}, "Panel": {}}]})"));
    const char* expected[] = {"Bad: Panel: there is no field 'Title'",
                              "Bad: colour: an object has no 'colour'",
                              "Bad: children[1].Lable: there is no such component; most alike are: Label,",
                              "Bad: children[2]: there is no template 'None'",
                              "Bad: children[3].Label.Tint: '\"red\"'",
                              "Bad: children[3].Label.Text: '{}' is no text",
                              "Bad: children[4].Label: '5' is no object",
                              "Bad: children[4].Panel: a component can't be taken away",
                              "Bad: children[4].children: children stand in a list",
                              "Bad: children[4].Skill.Root.Else[0]: there is no 'Shwo'; there are: Choose, Show",
                              "Bad: children[5].Panel: 'Cells' stands here twice",
                              "Bad: children[5].Panel#1: this file has described the component before",
                              "Bad: children[5]: 'Panel' stands here twice",
                              "Bad: Panel.Frame: there is no object 'Nowhere'",
                              "Bad: Panel.Cells[0]: 'Bare' has no component",
                              "Bad: children[5].Panel.Cells[0]: 'Bare' has no component"};
    std::string all;
    for (const auto& fault : Faults) all += fault + "\n";
    // Looks for parts of the text, in no fixed order. The count below catches faults that nobody
    // expected.
    for (const char* fault : expected) EXPECT_NE(all.find(fault), all.npos) << fault << "\n" << all;
    EXPECT_EQ(Faults.size(), std::size(expected)) << all;

    // The content builder looks into what it could read, and finds no gaps there.
    const Template::Loader none;
    const auto tree =
        Json::Parse(R"({"Skill": {"Root": {"is": "Choose", "Childs": [{"is": "Shwo"}, null, {"is": "Show"}]}}})");
    // The unknown class and the null leave no empty pointers in the list: of three entries, Show
    // remains.
    EXPECT_EQ(TemplateReader("Gaps", none).Read(*tree)->Get<Skill>()->Root->Childs.size(), 1u);
}
