/*
 * Checks how rows reach their cells, from plain numbers on a bare canvas to the game's own
 * templates and tables. In the first group a cell says its number while it is bound and a dash
 * once its Shown scope ends, so one string tells which cells have rows and which stand idle. The
 * later tests place real templates, and wait for images before reading sprites. The pass marks at
 * the end need no canvas.
 */
#include "game/ui/framework/cells/SlotCell.h"

#include "engine/base/TestAllocations.h"
#include "engine/base/Text.h"
#include "engine/ui/TestCanvas.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

struct NumberRow {
    int Number = 0;
    bool IsSelect = false;
};
// Says which row it shows for as long as its binding lasts.
struct NumberCell final : SlotCell<NumberRow> {
    std::string Says = "-";
    void Show(NumberRow& row) override {
        Says = Format(row.IsSelect ? "[{0}]" : "{0}", row.Number);
        // Bind ends the old scope before it calls Show, so on a rebind the dash is overwritten at
        // once. It stays only after Unbind.
        Shown().WhenEnds([this] { Says = "-"; });
    }
};

std::vector<NumberRow> Numbers(int count) {
    std::vector<NumberRow> rows;
    for (int i = 0; i < count; i++) rows.push_back({i});
    return rows;
}

// Registers NumberCell under its name before a test places JSON that uses it, and holds the rows
// and the scope that ties them to cells.
struct RowsOnCells : TestCanvas {
    RowsOnCells() {
        static constexpr ComponentKind kinds[] = {KindOf<NumberCell>("NumberCell")};
        AddComponentKinds(kinds);
    }
    static std::string Said(const SceneObject& container) {
        std::string said;
        for (const NumberCell* cell : container.GetAllBelow<NumberCell>()) {
            said += cell->Says;
            // A cell has to be active exactly while it has a row. Ending the scope unbinds cells
            // without hiding them, so Said is for use while Opening lasts.
            EXPECT_EQ(cell->Object().ActiveSelf(), cell->Says != "-");
        }
        return said;
    }
    Rows<NumberRow> List;
    // Declared after List and so destroyed before it, while the rows that the bindings refer to
    // still exist.
    Scope Opening;
};

TEST_F(RowsOnCells, GrowingCellsAreNeverRemovedAndFixedOnesNeverAdded) {
    // The title has no cell, so growing passes it over and copies the second child.
    SceneObject& growing = Add(R"({"children": [{"name": "Title"}, {"NumberCell": {}}]})");
    // One cell sits a level deeper: Fixed finds it there, while Growing looks at direct children
    // only.
    SceneObject& fixed = Add(R"({"children": [{"NumberCell": {}}, {"children": [{"NumberCell": {}}]}]})");
    ShowRows(List, growing, Opening);
    ShowRows(List, fixed, Opening, {}, eCells::Fixed);
    const auto both = [&] { return Said(growing) + " " + Said(fixed); };
    // Without rows the single growing cell is hidden but kept, as later copies are made from it.
    EXPECT_EQ(both(), "- --");
    List = Numbers(4);
    // Four rows need three copies on the growing side; the two fixed cells drop rows 2 and 3.
    EXPECT_EQ(both(), "0123 01");
    List = Numbers(1);
    EXPECT_EQ(both(), "0--- 0-");

    int taps = 0;
    List.WhenTapped = [&](NumberRow&) { taps++; };
    // Four cells are tapped but only the first has a row, which gives the one tap. The tap after
    // the scope has ended finds no row and adds nothing.
    for (NumberCell* cell : growing.GetAllBelow<NumberCell>()) cell->OnClickSlotCell();
    Opening.End();
    growing.GetBelow<NumberCell>()->OnClickSlotCell();
    EXPECT_EQ(taps, 1) << "only a cell that has a row";
}

TEST_F(RowsOnCells, OneOrSeveralAreChosen) {
    SceneObject& cells = Add(R"({"children": [{"NumberCell": {}}]})");
    List = Numbers(3);
    ShowRows(List, cells, Opening);
    // Select moves the mark and returns true for a row that did not have it; repeating it on row 1
    // returns false.
    EXPECT_TRUE(List.Select(List[0]) && List.Select(List[1]));
    EXPECT_FALSE(List.Select(List[1]));
    // Row 1 is marked, so row 2 is the second of two and fits the limit. Row 0 would be the third
    // and is refused.
    EXPECT_TRUE(List.Pick(List[2], 2));
    EXPECT_FALSE(List.Pick(List[0], 2));
    EXPECT_EQ(Said(cells), "0[1][2]");
    // Taking a mark away is not held to the limit. Row 2 is then the only one left for Selected to
    // find.
    EXPECT_TRUE(List.Pick(List[1], 2));
    EXPECT_EQ(List.Selected(), &List[2]);
    List.SelectNone();
    EXPECT_EQ(Said(cells), "012");
}

TEST_F(RowsOnCells, OnlyANewListAppearsRowByRowAndFromWhereItOpens) {
    Add(R"({"Canvas": {}, "children": [{"name": "List", "Rect": {"Size": [400, 500]}, "ScrollList": {"Spare": 0},
        "children": [{"name": "Cell", "Group": {}, "NumberCell": {}}]}]})");
    auto& list = Get<ScrollList>("List");
    const auto alpha = [&](int row) { return list.CellOf(row)->Get<Group>()->Alpha; };
    ShowRows(List, list, Opening);

    List.Set(Numbers(1000), 500);
    // Row 500 is in the middle of the view with two rows above it, so the list starts at 498.
    EXPECT_EQ(list.Position(), 498);
    Run(0.1);
    // Delays count from the first visible row, 0.05 seconds apart. After 0.1 seconds row 498 has
    // been there from the start, 499 is 0.05 into its 0.3 second fade, and 502 still waits for its
    // turn at 0.2.
    EXPECT_TRUE(alpha(498) == 1 && alpha(499) > 0 && alpha(499) < 1 && alpha(502) == 0);
    list.SetPosition(499);
    EXPECT_EQ(alpha(504), 1) << "it was scrolled in";
    // Row 502 is done at 0.2 + 0.3 = 0.5 seconds, and 0.7 have passed by now.
    Run(0.6);
    EXPECT_EQ(alpha(502), 1);

    // Replace tells of a refresh, which neither moves the list nor starts a fade. The assignment
    // after it counts as new: back to 0, with row 1 waiting to fade in.
    List.Replace(Numbers(1000));
    EXPECT_TRUE(list.Position() == 499 && alpha(502) == 1);
    List = Numbers(2);
    EXPECT_TRUE(list.Position() == 0 && alpha(1) == 0);
    EXPECT_EQ(Said(list.Object()), "-01----");
}

using Cells = GameTest;

struct ThingRow {
    Thing What;
    int Count;
};
struct ThingCell final : SlotCell<ThingRow> {
    void Show(ThingRow& row) override { Get<UIItemSlotCell>()->Setup(row.What, TransformNumber(row.Count)); }
};

// Refers to the row inside the table; a test that wants to change it takes a copy.
template <class Table>
const auto& Last() {
    return Service<Table>().Values().back();
}

TEST_F(Cells, AThousandRowsPassThroughAFewCellsWithoutAllocating) {
    SceneObject& cell = Game->Place("ItemSlotCell");
    cell.Add<ThingCell>();
    cell.Add<Group>();
    auto& list = cell.Parent()->Add<ScrollList>();
    // The pattern needs its ThingCell before ShowRows, which throws when the list's cell cannot
    // show the row type.
    list.Cell = cell;
    list.CellSize = 128;
    cell.SetActive(false);

    const Thing things[] = {&Service<ItemTable>().Values().front(), &Last<EquipTable>(), &Last<CardTable>(),
                            &Last<CostumeTable>(), &Last<ActorPortraitTable>()};
    std::vector<ThingRow> all;
    // Five kinds take turns, so a recycled cell keeps changing from one kind to another.
    for (int i = 0; i < 1000; i++) all.push_back({things[i % std::size(things)], i * 77});
    Rows<ThingRow> rows;
    Scope opening;
    rows = all;
    ShowRows(rows, list, opening);
    Game->WaitUntil([&] { return std::ranges::none_of(list.Object().GetAllBelow<UIImage>(), &UIImage::Waits); });

    const auto scroll = [&](int from, int to) {
        for (int row = from; row < to; row++) list.SetPosition(float(row));
    };
    scroll(0, 100);  // until each cell has shown each kind
    const int before = allocations;
    scroll(100, 1000);
    EXPECT_EQ(allocations - before, 0);
    // Row 999 carries 999 * 77 = 76923.
    EXPECT_EQ(list.CellOf(999)->Get<UIItemSlotCell>()->TextBottom->Shown(), "76.9K");
    // Ten cells of 128 fill 1280, and three more are allowed.
    EXPECT_LE(list.Cells<ThingCell>().size(), 1280 / 128 + 3);
}

TEST_F(Cells, AnItemCellKeepsNothingOfTheThingBefore) {
    auto& cell = *Game->Place("ItemSlotCell").Get<UIItemSlotCell>();
    // Lists the sprite of each active image and then the bottom text, so a leftover from the thing
    // before turns up as an extra word. It waits first, since sprites may still be loading.
    const auto shown = [&] {
        Game->WaitUntil([&] { return !cell.ImageItem->Waits() && !cell.ImageCardDeco->Waits(); });
        std::string said;
        for (const UIImage* image : cell.Object().GetAllBelow<UIImage>())
            if (image->Active() && image->Sprite) said += image->Sprite->Name + " ";
        return said + cell.TextBottom->Shown();
    };
    // Copies, so that setting a grade leaves the tables alone for other tests.
    EquipData weapon = Last<EquipTable>();
    weapon.Grade = eEquipGrade::Legendary;
    CostumeData costume = Last<CostumeTable>();
    costume.Grade = eCostumeGrade::Rare;
    const CardData& card = Last<CardTable>();

    cell.Setup(*Service<ItemTable>().CreateItemInfo(ItemTable::GOLD_INDEX, 12345));
    EXPECT_EQ(shown(), "Frame1 Gold 12.3K");
    cell.Setup(&card);
    EXPECT_EQ(shown(), "Frame1 " + card.IconSprite + " CardDeco ");
    cell.Setup(&costume);  // overtaken while it loads
    // Set before the costume is waited for: its sprite must not turn up in place of the weapon's.
    cell.Setup(&weapon);
    EXPECT_EQ(shown(), "Frame5 " + weapon.IconSprite + " ");
    cell.Setup(&costume, "1");
    EXPECT_EQ(shown(), "Frame3 " + costume.IconSprite + " 1");
    cell.Setup(Thing());
    EXPECT_EQ(shown(), "Frame1 ");
}

TEST_F(Cells, AHeroCardShowsTheGradeOrThatTheHeroIsMissing) {
    auto& card = *Game->Place("HeroCard").Get<UIHeroCard>();
    const auto stars = [](const SceneObject& row) {
        // Counts what is active in the tree, so a star under a hidden parent does not count.
        return std::ranges::count_if(row.Children(), &SceneObject::ActiveInTree);
    };
    CharacterInfo hero;
    hero.DataIndex = 10004;
    hero.SetDependency();
    // Data is dereferenced here, so SetDependency has to come first.
    card.SetupNotHave(*hero.Data);
    EXPECT_TRUE(card.ImageSubIllust->Grey == 1 && card.NotHave->ActiveSelf());
    EXPECT_EQ(stars(*card.GradeSlotCell->Fills), 0);
    card.Setup(hero);
    EXPECT_TRUE(card.ImageSubIllust->Grey == 0 && !card.NotHave->ActiveSelf());
    EXPECT_EQ(stars(*card.GradeSlotCell->Fills), 3);
    // Three filled and two empty stars make five.
    EXPECT_EQ(stars(*card.GradeSlotCell->Emptys), 2);
}

TEST_F(Cells, AWeaponsOwnSkillWakesWithItsGrade) {
    auto& cell = *Game->PlaceText(R"({"UIState": {}, "UISpecialWeaponTemplateSlotCell": {"State": "."}})")
                      .Get<UISpecialWeaponTemplateSlotCell>();
    EquipData row = Last<EquipTable>();
    EquipInfo weapon;
    // The weapon points at the local row, so the grade set in the loop reaches it without another
    // assignment.
    weapon.Data = &row;
    // Asleep comes first: a tooltip left open by the waking case would spoil the check that none
    // opens.
    for (const bool wakes : {false, true}) {
        row.Grade = wakes ? eEquipGrade::Epic : eEquipGrade::Unique;
        weapon.SpecialSkillData2 = wakes ? &Last<SkillTable>() : nullptr;
        cell.Setup(&weapon);
        cell.OnClickSlotCell();
        EXPECT_EQ(cell.State->CurrentState == eUIStateType::Active, wakes);
        EXPECT_EQ(Game->Ui().IsOpen("UITooltip"), wakes);
    }
    cell.Setup(nullptr);
    EXPECT_FALSE(cell.Object().ActiveSelf());
}

TEST_F(Cells, ATapClaimsOnlyWhatIsEarnedAndExplainsTheRest) {
    SceneObject& cell = Game->Place("MissionSlotCell");
    const auto gold = Service<ItemTable>().CreateItemInfo(ItemTable::GOLD_INDEX, 5);
    Rows<MissionRow> missions;
    Scope opening;
    std::string heard;
    missions.WhenTapped = [&](MissionRow& row) {
        // TapClaims does two things here: it says whether to claim, and opens the tooltip when the
        // answer is no.
        heard += TapClaims(row.Reward.get(), row.Claim()) ? "claim" : "";
    };
    missions.WhenPressed = [&](MissionRow&, std::string_view button) { heard += button; };
    ShowRows(missions, *cell.Parent(), opening);

    // Below zero counts as 0, a goal of 0 is not earned by doing nothing, and 66 of 10 is cut to
    // the goal. Goto is expected only while the reward is still Open, though CanGo is set in each
    // case.
    const struct {
        int64_t Current, Goal;
        bool IsGeted;
        std::string Progress, Heard;
    } cases[] = {
        {-4, 1200, false, "0/1,200", "Goto"},
        {0, 0, false, "0/0", "Goto"},
        {3, 3, false, "<color=#3a51ff>3</color>/3", "claim"},
        {3, 3, true, "3/3", ""},
        {66, 10, false, "<color=#3a51ff>10</color>/10", "claim"},
    };
    for (const auto& it : cases) {
        heard.clear();
        // Assigning the list binds the same cell again, so each case also checks that nothing
        // stays from the one before.
        missions = {
            {.Reward = gold, .Current = it.Current, .Goal = it.Goal, .IsGeted = it.IsGeted, .CanGo = true}};
        for (Button* button : cell.GetAllBelow<Button>())
            if (button->Active()) button->Press();
        EXPECT_EQ(cell.Get<UIMissionSlotCell>()->TextProgress->Shown(), it.Progress);
        EXPECT_EQ(heard, it.Heard);
        EXPECT_EQ(Game->Ui().IsOpen("UITooltip"), it.Heard != "claim");
        // Closes the tooltip, which would otherwise still be open when the next case is checked.
        Game->Ui().CloseAll();
    }
}

TEST(PassTrack, MarksSayWhatIsTakenAndWhetherTheSecondTrackIsBought) {
    // Of four rows three are reached.
    const auto rows = [](PassTrack track) {
        std::string said;
        // The letters follow the order of eClaim: Open, Getable, Geted. Reordering the enum
        // changes what each mark means.
        for (int row = 1; row <= 4; row++) said += "-!x"[int(track.ClaimOf(row, row <= 3))];
        return said;
    };
    // The expected marks put each claim number one above the last row taken: 4 and 3 mean three
    // free rows and two paid ones. A paid 0 marks the track as not bought, while 1 is bought with
    // nothing taken. Focus needs more than one free row taken, so only the last case has it, at
    // place 2.
    const struct {
        PassClaims Claims;
        std::string Free, Paid;
        std::optional<size_t> Focus;
    } cases[] = {
        {{0, 0}, "!!!-", "----", {}},
        {{2, 1}, "x!!-", "!!!-", {}},
        {{4, 3}, "xxx-", "xx!-", 2},
    };
    for (const auto& it : cases) {
        EXPECT_EQ(rows(PassTrack::Free(it.Claims)), it.Free);
        EXPECT_EQ(rows(PassTrack::Paid(it.Claims)), it.Paid);
        EXPECT_EQ(PassTrack::Free(it.Claims).Focus(), it.Focus);
    }
}

}  // namespace
