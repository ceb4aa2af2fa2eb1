/*
 * Checks recycled rows, carousels, scroll views and late icons on a test canvas, by hand and by
 * code. A test makes one list through Make, sets its rows, moves it by call, finger or wheel, and
 * then reads back which rows were bound, where their cells lie and what Selected told. Took
 * records bindings and PlaceOf measures cells, and both rest on the Bind that Make installs. The
 * icon tests add an asset store whose decoder takes a set number of frames, so that answers come
 * back in another order than they were asked for.
 */
#include "engine/ui/ScrollList.h"

#include <cstdlib>
#include <new>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/Services.h"
#include "engine/base/TestAllocations.h"
#include "engine/base/TestFolder.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

namespace {

// Holds the canvas and the record of bound rows. The Bind that Make installs captures this fixture
// and writes each row number both to Bound and to the cell's text, so a test that puts its own
// Bind in place gets nothing more from Took, and PlaceOf then holds only if the text still shows
// the row number.
struct Lists : TestCanvas {
    std::string Bound;
    // Cells of 100 units in a view of 600.
    template <class T>
    T& Make(std::string fields) {
        // The fields go in as the list's component, next to a child named "Cell" that serves as
        // the pattern. The list is 400 wide and 600 high, and the expected places below are worked
        // out from these sizes.
        Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
            {"name": "List", "Rect": {"Size": [400, 600]}, )" +
            fields + R"(, "children": [
                {"name": "Cell", "Rect": {"Size": [200, 100]}, "children": [{"name": "Text", "Text": {}}]}]}]})");
        T& list = Get<T>("List");
        list.Bind = [this](SceneObject& cell, int row) {
            Bound += std::to_string(row) + " ";
            cell.GetBelow<UIText>()->Set(std::to_string(row));
        };
        return list;
    }
    // Bound is emptied first, so the result has only the rows bound during the action, in the
    // order of binding. A row that is bound twice appears twice.
    std::string Took(std::function<void()> action) {
        Bound.clear();
        action();
        return Bound;
    }
    // Lower left corner in the list, in units.
    Vec2 PlaceOf(RecycledList& list, int row) {
        SceneObject* cell = list.CellOf(row);
        // A row without a cell gives {-1, -1} and no failure of its own, so a test sees it only by
        // comparing with the place it expects.
        if (!cell) return {-1, -1};
        EXPECT_EQ(cell->GetBelow<UIText>()->Shown(), std::to_string(row));
        const Vec2 low = cell->Get<UIRect>()->Corners()[0].XY() - list.Rectangle().Corners()[0].XY();
        // A unit of the list is half a unit of Corners, hence the doubling. Rounding then lets the
        // places be compared exactly.
        return {std::round(low.X * 2), std::round(low.Y * 2)};
    }
};

}  // namespace

// With a step of 90 + 10 the view of 600 takes 6 lines of 4 places, 24 in all. 5 rows leave 19
// free and 24 leave none; 30 rows need 8 lines, or 32 places, so 2 are free. Without any rows no
// place is shown as free.
TEST_F(Lists, PlacesThatNoRowTakesShowThatTheyAreFree) {
    auto& list = Make<ScrollList>(R"("ScrollList": {"CellSize": 90, "Spacing": 10, "Columns": 4})");
    list.Free = list.Object().AddChild("Free");
    const auto free = [&] {
        return std::ranges::count_if(list.Object().ChildRefs(),
                                     [](const auto& it) { return it->Name() == "Free" && it->ActiveSelf(); });
    };
    // The pattern is itself a child named "Free", so while active it would be counted along with
    // its copies.
    list.Free->SetActive(false);
    for (const auto& [rows, expected] : {std::pair{5, 19}, {24, 0}, {30, 2}, {0, 0}, {1, 23}}) {
        list.SetRows(rows);
        EXPECT_EQ(free(), expected) << rows;
    }
}

// A step is 100 + 20 and the padding 30, so the top row's lower edge is at 600 - 30 - 100 = 470.
// With the edges Middle and Trailing the same cell lies at (600 - 100) / 2 = 250 and at the
// padding, 30.
TEST_F(Lists, RowsAreBoundBeforeTheCallReturns) {
    auto& list =
        Make<ScrollList>(R"("ScrollList": {"CellSize": 100, "Spacing": 20, "Padding": [0, 30], "Spare": 0})");
    std::vector<int> selected;
    list.Selected.Subscribe([&](int row) { selected.push_back(row); }, list.Life());

    EXPECT_EQ(Took([&] { list.SetRows(1000); }), "0 1 2 3 4 5 ");
    EXPECT_EQ(PlaceOf(list, 0), (Vec2{0, 470}));
    // Row 499 is bound too: it starts 120 above row 500, at -90 from the top of the view, and its
    // last 10 units still show within the padding.
    EXPECT_EQ(Took([&] { list.JumpTo(500); }), "499 500 501 502 503 504 ");
    EXPECT_EQ(PlaceOf(list, 500), (Vec2{0, 470}));
    list.JumpTo(500, eEdge::Middle);
    EXPECT_EQ(PlaceOf(list, 500), (Vec2{0, 250}));
    list.JumpTo(500, eEdge::Trailing);
    EXPECT_EQ(PlaceOf(list, 500), (Vec2{0, 30}));
    list.JumpTo(5000);
    EXPECT_EQ(PlaceOf(list, 999), (Vec2{0, 30})) << "beyond the end shows the end";
    EXPECT_EQ(list.Selected, 999);

    const float position = list.Position();
    selected.clear();
    list.SetRows(1000);
    EXPECT_EQ(list.Position(), position);
    // Setting rows tells the selection again even though it is the same 999, since the row may now
    // hold other content. The carousel differs here and tells only changes.
    EXPECT_EQ(selected, (std::vector<int>{999})) << "told again";
    list.SetRows(2);
    EXPECT_EQ(list.Position(), 0);
    // Two rows take 280 units with their padding and fit the view, so the position falls back to 0
    // and row 1 lies one step below row 0: 470 - 120 = 350.
    EXPECT_EQ(PlaceOf(list, 1), (Vec2{0, 350}));
    EXPECT_EQ(Took([&] { list.SetRows(0); }), "");
    EXPECT_EQ(list.CellOf(0), nullptr);
}

TEST_F(Lists, AThousandRowsScrollThroughAFewCells) {
    auto& list = Make<ScrollList>(R"("ScrollList": {"CellSize": 100})");
    list.SetRows(1000);
    Drag({0, -200}, {0, 200}, 4);
    Finger(ePointer::Up, {0, 200});
    EXPECT_GT(list.Position(), 3);
    const float left = list.Position();
    Run(0.3);
    EXPECT_GT(list.Position(), left + 1) << "it glides on";
    Run(3);

    list.ScrollTo(999, 5, eEase::Linear);
    // One character is overwritten in place of building a string per row, and this Bind leaves
    // Bound alone, so the test itself adds nothing to the count of allocations.
    std::string text = "0";
    list.Bind = [&](SceneObject& cell, int row) {
        text[0] = char('0' + row % 10);
        cell.GetBelow<UIText>()->Set(text);
    };
    Run(1);
    // Cells() builds a vector, which allocates. It is therefore called before the count is read
    // here and again only after the count has been checked.
    const size_t cells = list.Cells<UIRect>().size();
    const int before = allocations;
    Sheets.LayOut();
    EXPECT_EQ(allocations, before);
    float from = list.Position();
    for (int i = 0; i < 100; i++) {
        // 100 steps of 0.7 pass 70 rows, so new rows keep coming in while the list stays far from
        // its end at 999.
        list.SetPosition(from += 0.7f);
        ASSERT_TRUE(list.CellOf(int(from)));
    }
    EXPECT_EQ(allocations, before) << "binding anew needs no memory";
    EXPECT_EQ(list.Cells<UIRect>().size(), cells);
    // At most 7 rows of 100 can show in 600 units when the first and last are cut, and Spare keeps
    // one more beyond each end, which makes 9.
    EXPECT_LE(cells, 10u);
}

// Three columns with gaps of 5 share 400 units, so a cell is (400 - 10) / 3 = 130 wide. Row 4 is
// the second cell of the second line: X is 135 and Y is 600 - 110 - 100 = 390. Row 99 stands alone
// in the last line, and the places beside it belong to no row.
TEST_F(Lists, AGridHasSeveralCellsARow) {
    auto& list = Make<ScrollList>(
        R"("ScrollList": {"CellSize": 100, "Columns": 3, "ColumnSpacing": 5, "Spacing": 10, "Spare": 0})");
    list.SetRows(100);
    EXPECT_EQ(PlaceOf(list, 4), (Vec2{135, 390}));
    list.JumpTo(50, eEdge::Middle);
    EXPECT_EQ(PlaceOf(list, 48), (Vec2{0, 250}));
    EXPECT_EQ(PlaceOf(list, 50), (Vec2{270, 250}));
    list.JumpTo(99);
    EXPECT_EQ(PlaceOf(list, 99), (Vec2{0, 0}));
    EXPECT_EQ(list.CellOf(100), nullptr);
}

TEST_F(Lists, ACarouselRestsWithOneInTheMiddle) {
    auto& list = Make<Carousel>(R"("Carousel": {"Interval": 0.5, "Loop": true})");
    // A step is half the view of 400, and a cell of 200 in the middle starts at (400 - 200) / 2 =
    // 100.
    constexpr float middle = 100, step = 200;
    std::vector<int> selected;
    list.Selected.Subscribe([&](int row) { selected.push_back(row); }, list.Life());
    list.Show(4);
    Run();
    EXPECT_EQ(PlaceOf(list, 0).X, middle);
    EXPECT_EQ(PlaceOf(list, 1).X, middle + step);
    EXPECT_EQ(PlaceOf(list, 3).X, middle - step);

    selected.clear();
    // There is no row 7 among 4, so this call must change nothing. Row 3 is then reached backwards
    // as place -1, which is why the position drops below 0.
    list.SelectCell(7, 0.2f);
    list.SelectCell(3, 0.2f);
    Run(0.1);
    EXPECT_LT(list.Position(), 0) << "the short way round";
    Run(0.2);
    EXPECT_EQ(PlaceOf(list, 3).X, middle);
    EXPECT_EQ(selected, (std::vector<int>{3}));

    Drag({0, 0}, {-110, 0}, 20);
    // The finger rests before it lifts, so the distance decides where the carousel stops and not
    // the speed of a throw.
    Run(0.1);
    Finger(ePointer::Up, {-110, 0});
    Run(1);
    EXPECT_EQ(PlaceOf(list, 0).X, middle) << "half a step is one";
    EXPECT_EQ(selected, (std::vector<int>{3, 0}));
    list.Show(4, true);
    EXPECT_EQ(selected, (std::vector<int>{3, 0})) << "only what differs is told";

    list.SelectCell(1, 0.5f);
    Run(0.1);
    Tap({0, 0});
    Run(1);
    EXPECT_EQ(PlaceOf(list, 1).X, middle) << "a tap on the way leaves it nowhere in between";
    list.Show(1);
    EXPECT_EQ(list.Selected, 0);
    // In a loop a single row would fill the places on both sides of itself as well. It is bound
    // just once instead.
    EXPECT_EQ(Took([&] { list.Show(1); }), "0 ") << "one alone doesn't go round";
}

TEST_F(Lists, ACellOfACarouselStaysUntilNothingOfItIsSeen) {
    auto& list = Make<Carousel>(R"("Carousel": {"Interval": 0.5, "Loop": true})");  // a cell is as wide as a step
    list.Show(8);
    for (const float position : {0.0f, 0.35f, 0.65f, 1.4f}) {
        list.SetPosition(position);
        // Half the view and half a cell make 200 + 100 = 300 units, or 1.5 steps, so a place
        // nearer than that still shows something. Place -1 is row 7, hence the remainder by 8.
        for (int place = -1; place <= 2; place++)
            if (std::abs(float(place) - position) < 1.5f) EXPECT_TRUE(list.CellOf((place + 8) % 8)) << position;
        EXPECT_FALSE(list.CellOf(5)) << "far out of sight";
    }
}

TEST_F(Lists, CellsOfACarouselTakeThePoseOfTheirClip) {
    AddAnimationComponents();
    SceneObject& canvas = Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [
        {"name": "List", "Carousel": {"Interval": 0.25}, "children": [{"name": "Cell", "Rect": {}, "Animator": {"Clips": {
            "scroll": {"Keys": {"": [{"Time": 0, "At.Y": 0}, {"Time": 1, "At.Y": 100}]}}}}}]}]})");
    auto& list = Get<Carousel>("List");
    list.Bind = [](SceneObject&, int) {};
    list.Show(3);
    // Position 0 is the middle of the clip, so row 1 stands at 0.5 + 0.25 = 0.75 of it, which
    // gives 75. The second pass checks that the pose is there again after the canvas was switched
    // off and on.
    for (int shown = 0; shown < 2; shown++) {
        Run(0.1);
        EXPECT_EQ(list.CellOf(1)->Get<UIRect>()->Center().XY(), Pixels({0, 75}));
        canvas.SetActive(false);
        canvas.SetActive(true);
    }
}

TEST_F(Lists, PagesSnapAndTellWhichIsShown) {
    auto& list = Make<ScrollList>(R"("ScrollList": {"CellSize": 600, "Snap": true})");
    list.SetRows(3);
    Drag({0, -200}, {0, 200}, 40);
    Run(0.3);
    Finger(ePointer::Up, {0, 200});
    Run(1);
    EXPECT_EQ(list.Position(), 1);
    EXPECT_EQ(list.Selected, 1);

    list.ScrollTo(2, 0.4f);
    Run(0.2);
    list.SetRows(3);  // it goes on
    Run(0.4);
    EXPECT_EQ(list.Position(), 2);

    list.SetRows(2);  // the one that it shows has gone
    EXPECT_EQ(list.Selected, 1);
}

TEST_F(Lists, ANotchOfTheWheelIsAPageOrACellWhereTheySnap) {
    const auto turn = [this](const RecycledList& list, float notches) {
        Wheel({0, 0}, {0, notches});
        return std::pair(list.Position(), list.Selected.Value());
    };
    // Two and a half pages fit behind the first one.
    auto& pages = Make<ScrollList>(R"("ScrollList": {"CellSize": 400, "Snap": true})");
    pages.SetRows(4);
    // Each entry goes on from where the one before it ended. Four pages of 400 in a view of 600
    // leave 1000 units to scroll, or 2.5 pages, so the last page is selected although the position
    // can't reach 3.
    for (const auto& [notches, position, selected] :
         {std::tuple(-1, 1.f, 1), {-1, 2.f, 2}, {-1, 2.5f, 3}, {-1, 2.5f, 3}, {1, 2.f, 2}, {9, 0.f, 0}})
        EXPECT_EQ(turn(pages, float(notches)), std::pair(position, selected));
    // Both lists are named "List" and Make looks its list up by that name, so the first one goes
    // before the second is made.
    pages.Object().Destroy();

    auto& ring = Make<Carousel>(R"("Carousel": {"Interval": 0.5, "Loop": true})");
    ring.Show(4);
    // The position in a loop isn't brought back into the range of rows: one notch back from 0
    // gives -1, which stands for row 3.
    EXPECT_EQ(turn(ring, 1), std::pair(-1.f, 3));
    EXPECT_EQ(turn(ring, -2), std::pair(1.f, 1));
}

TEST_F(Lists, AnEdgeFadesWhileThereIsMoreBeyondIt) {
    auto& list = Make<ScrollList>(R"("ScrollList": {"CellSize": 100})");
    const auto fadingAboveAndBelow = [&] {
        Run();
        const Rect all = list.Get<Mask>()->Window(), full = list.Get<Mask>()->FullWindow();
        // The full window is what remains unfaded within the mask's window, so the differences are
        // the fade widths above and below. A fade is no wider than what is hidden there: a quarter
        // of a row past the top gives 25, not 40.
        return Vec2{all.Max().Y - full.Max().Y, full.Y - all.Y};
    };
    list.SetRows(6);
    EXPECT_EQ(fadingAboveAndBelow(), Vec2(0, 0));
    list.SetRows(20);
    EXPECT_EQ(fadingAboveAndBelow(), Vec2(0, 40));
    list.SetPosition(0.25f);
    EXPECT_EQ(fadingAboveAndBelow(), Vec2(25, 40));
    list.JumpTo(19);
    EXPECT_EQ(fadingAboveAndBelow(), Vec2(40, 0));
}

TEST_F(Lists, AViewComesBackWhenItsContentHasShrunk) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "View", "Rect": {"Size": [400, 600]}, "ScrollView": {},
        "children": [{"name": "Content", "Rect": {"Anchor": "FillTop", "Height": 2000}}]}]})");
    // Y counts from the bottom, so 0 shows the end of the content. Once shrunk to 100 it must lie
    // at the top again, with its middle at 300 - 50 = 250.
    Get<ScrollView>("View").SetPosition({0, 0});
    Run();
    Get<UIRect>("Content").Size.Y = 100;
    Run();
    EXPECT_EQ(Get<UIRect>("Content").Center().XY(), Pixels({0, 250}));
}

// --- Icons that come late ---

namespace {

// Never reads the file's bytes; the address alone decides the outcome. "Slow" takes 30 frames and
// others 5, so a later request can be answered first. Every atlas has sprites A and B, which is
// why tests compare sprites by pointer to tell the atlases apart.
Task<std::shared_ptr<const Atlas>> DecodeSlowly(AssetFile file, Scope& scope) {
    if (file.Address == "Broken") throw BadData("broken");
    co_await Frames(file.Address == "Slow" ? 30 : 5, scope);
    AtlasData data;
    for (const char* name : {"A", "B"}) data.Sprites.push_back({.Name = name, .Pixels = {1, 1}, .Size = {1, 1}});
    co_return Atlas::Make({[] { return std::make_shared<Texture>(Image::Of(1, 1)); }}, data);
}

std::filesystem::path WritePackage(const std::filesystem::path& folder) {
    WriteTestPackage(folder, {{"Slow", "atlas", "x"}, {"Other", "atlas", "x"}, {"Broken", "atlas", "x"}});
    return folder;
}

struct LateIcons : Lists {
    LateIcons() {
        Store.Teach<const Atlas>("atlas", &DecodeSlowly);
        All.AddExisting(Store);
    }
    void Await(UIImage& icon) {
        while (icon.Waits()) Run();
    }

    // Members are built in this order, so the package is on disk before Store opens the folder.
    const std::filesystem::path Folder = WritePackage(TestFolder());
    Services All;
    Assets Store{Folder, Folder / "cache", ""};
};

}  // namespace

TEST_F(LateIcons, TheLatestWins) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Icon", "Image": {}}]})");
    auto& icon = Get<UIImage>("Icon");
    std::string told;
    const auto show = [&](const char* atlas, const char* sprite) {
        icon.ShowIcon(atlas, sprite, [&told](eIcon what) { told += EnumName(what) + " "; });
    };
    show("Slow", "A");
    // This needs 5 frames against 30, so it would be ready long before the first request. The
    // first is told that it was overtaken at once, without waiting for its atlas.
    show("Other", "B");
    EXPECT_FALSE(icon.Enabled());
    EXPECT_EQ(told, "Overtaken ");
    Await(icon);
    EXPECT_EQ(told, "Overtaken Found ");
    EXPECT_TRUE(icon.Enabled());
    EXPECT_EQ(icon.Sprite->Name, "B");

    told.clear();
    show("Slow", "B");  // the same name in another atlas
    Await(icon);
    EXPECT_EQ(icon.Sprite, Store.Get<const Atlas>("Slow")->Find("B"));
    // "Slow" is loaded by now, so a request for it is answered at once and ends as Missing before
    // the next one could overtake it.
    show("Slow", "None");
    EXPECT_FALSE(icon.Enabled());
    show("Slow", "");
    show("Broken", "A");
    Await(icon);
    EXPECT_FALSE(icon.Enabled());
    EXPECT_EQ(told, "Found Missing Missing Missing ");

    told.clear();
    show("Broken", "B");
    icon.Object().Destroy();
    EXPECT_EQ(told, "Overtaken ");
}

TEST_F(LateIcons, TheObjectFollowsUnlessItIsLeftAlone) {
    Add(R"({"Canvas": {"Mode": "Overlay"}, "children": [{"name": "Icon", "active": false, "Image": {}}]})");
    auto& icon = Get<UIImage>("Icon");
    icon.ShowIconIgnoreActive("Slow", "A");
    Await(icon);
    EXPECT_FALSE(icon.Object().ActiveSelf());
    // The object starts inactive, and each result switches it: on when the sprite is found, off
    // when it is missing, and on again afterwards.
    for (const auto& [sprite, isOn] : {std::pair{"A", true}, {"None", false}, {"", false}, {"B", true}}) {
        icon.ShowIcon("Slow", sprite);
        Await(icon);
        EXPECT_EQ(icon.Active(), isOn) << sprite;
    }
}

TEST_F(LateIcons, CellsEndWithThoseOfTheirRows) {
    auto& list = Make<ScrollList>(R"("ScrollList": {"CellSize": 100})");
    // The image goes on the pattern before rows are set, so the cells copied from it have one.
    list.Cell->Add<UIImage>();
    // What the cells ask for first comes last.
    const auto spriteOf = [](int row) { return row % 3 ? "A" : "B"; };
    list.Bind = [&](SceneObject& cell, int row) {
        cell.Get<UIImage>()->ShowIcon(row < 100 ? "Slow" : "Other", spriteOf(row));
    };
    list.SetRows(1000);
    list.ScrollTo(900, 0.1f);
    Run(0.2);
    // Waiting for an extra icon from "Slow" makes sure that the slow atlas has arrived. Only then
    // can the loop below show that the cells' first requests didn't replace the sprites of their
    // later rows.
    UIImage& last = list.Object().Add<UIImage>();
    last.ShowIcon("Slow", "A");
    Await(last);
    for (int row = 900; row < 906; row++) {
        UIImage& icon = *list.CellOf(row)->Get<UIImage>();
        Await(icon);
        EXPECT_TRUE(icon.Enabled());
        EXPECT_EQ(icon.Sprite, Store.Get<const Atlas>("Other")->Find(spriteOf(row))) << row;
    }
}
