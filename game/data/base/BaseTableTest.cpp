/*
 * Runs a small table of shelves through the whole life of a BaseTable: reading source text, saving
 * bytes, loading them again and finding rows by key or group. Other tests cover the notation of
 * the source, such as ^ and quotation marks, and the exact wording of its faults. The last one
 * shows that a load which fails leaves rows and pointers as they were, while one that succeeds
 * replaces them all.
 */
#include "game/data/base/BaseTable.h"

#include <gtest/gtest.h>

#include "game/data/ItemInfo.h"

namespace {

ENUM(eSize, int32_t, None = 0, Small, Large)

struct Mission {
    eSize Size = eSize::None;
    int32_t Goal = 0;
    FIELDS(Size, Goal)
};

struct ShelfData {
    int32_t Index = 0;
    int32_t Group = 5;
    std::string Title;
    std::vector<int32_t> Places;
    std::vector<ItemInfo> Items;
    ItemInfo Price;
    // Two items exist from the start, so Mission1 and Mission2 may stay empty. Mission3 adds a
    // third, but Mission4 without a Mission3 is a fault, as it would leave a gap.
    std::vector<Mission> Missions = std::vector<Mission>(2);
    std::array<float, 2> Factors{};
    // The number in brackets is what the first item is called: Mission1 fills Missions[0], while
    // EF-1 fills Factors[1], since EF- counts from 0.
    FIELDS(Index, Group, Title, Places, Items, Price, Column(Missions, "Mission[1]"), Column(Factors, "EF-[0]"))
};

class ShelfTable : public BaseTable<ShelfData> {
public:
    RowGroups<ShelfData> ByGroup;

protected:
    // The groups hold pointers to rows, and each load brings new rows, so they must be filled
    // again every time.
    void WhenLoaded() override { ByGroup.Fill(Values(), &ShelfData::Group); }
};

// Holds the liberties a source may take: a comment line, an empty line, a column named with #, a
// \r before the line end, backticks in place of quotation marks, and a last row that stops after
// two cells. The keys aren't sorted, so that the tests can tell table order from key order.
constexpr std::string_view Source =
    "# Shelves of the library\n"
    "Index\tGroup\tTitle\tPlaces\tItems\tPrice\tMission1\tMission2\tMission3\tEF-1\t#note\n"
    "\n"
    "30\t2\ttwo\\nlines\t1, 2,3\t[{\"DataIndex\":7,\"Count\":2}]\t{`DataIndex`:1,`Value1`:0.50}\tSmall,3\t\t2,9\t1.5\thi\r\n"
    "10\t\t\t\t\t\t\t\t\t\n"
    "20\t2\n";

}  // namespace

TEST(BaseTable, ReadsItsSourceAndItsOwnBytes) {
    ShelfTable source, table;
    EXPECT_EQ(source.LoadSource("Shelf.tsv", Source), std::vector<std::string>());
    ASSERT_TRUE(table.LoadDataFromByteArray(source.SaveBinaryData()));
    EXPECT_TRUE(table.IsLoadCompleted());

    ASSERT_EQ(table.Count(), 3u);
    EXPECT_EQ(table.Values()[1].Index, 10);
    EXPECT_EQ(table.Find(10)->Group, 5);  // an empty cell keeps the default
    EXPECT_EQ(table.Find(11), nullptr);

    const ShelfData& shelf = *table.Find(30);
    EXPECT_EQ(shelf.Title, "two\nlines");
    EXPECT_EQ(shelf.Places, (std::vector{1, 2, 3}));
    ASSERT_EQ(shelf.Items.size(), 1u);
    EXPECT_EQ(shelf.Items[0].Count, 2);
    EXPECT_EQ(shelf.Price.Value1.Text(), "0.50");
    ASSERT_EQ(shelf.Missions.size(), 3u);
    EXPECT_EQ(shelf.Missions[0].Size, eSize::Small);
    EXPECT_EQ(shelf.Missions[1].Goal, 0);
    EXPECT_EQ(shelf.Missions[2].Goal, 9);
    EXPECT_EQ(shelf.Factors[1], 1.5f);

    // Rows 30 and 20 share group 2; 30 comes first because it stands first in the table, not
    // because of its key.
    EXPECT_EQ(table.ByGroup.First(2), table.Find(30));
    EXPECT_EQ(table.ByGroup.Find(2).size(), 2u);
    EXPECT_EQ(table.ByGroup.First(9), nullptr);
}

TEST(BaseTable, RepeatsTheCellAbove) {
    ShelfTable table;
    const auto faults = table.LoadSource("Shelf.tsv",
                                         "Index\tTitle\tPlaces\tGroup\n"
                                         "1\tPoems\t1, 2\n"
                                         "# The second floor\n"
                                         "2\t^\t^\n"
                                         "3\t^\t4\t^\n");
    EXPECT_EQ(faults, std::vector<std::string>());
    // Row 3 repeats row 2, which itself repeats row 1, so "Poems" is handed down twice. The
    // comment line between them doesn't count as a row.
    EXPECT_EQ(table.Find(3)->Title, "Poems");
    EXPECT_EQ(table.Find(2)->Places, (std::vector{1, 2}));
    EXPECT_EQ(table.Find(3)->Places, std::vector{4});
    EXPECT_EQ(table.Find(3)->Group, 5);  // above it is an empty cell

    // Sorted by something else, or with the first of its group taken out.
    EXPECT_EQ(table.LoadSource("Shelf.tsv", "Index\tGroup\tTitle\n1\t^\tPoems\n2\t7\tPlays\n3\t8\t^\n"),
              (std::vector<std::string>{"Shelf.tsv:2: Group: ^ has no row above it",
                                        "Shelf.tsv:4: ^ repeats a row of another Group"}));
}

TEST(BaseTable, ReadsQuotationMarksAsTypedAndAsSpreadsheetsWriteThem) {
    // Each cell as typed, and as a spreadsheet exports it: wrapped in quotation marks, with those
    // inside doubled. So 5" becomes "5""".
    constexpr std::pair<const char*, const char*> cells[] = {
        {R"(Opens after "{0}".)", R"("Opens after ""{0}"".")"},
        {R"("Upstairs" is no address.)", R"("""Upstairs"" is no address.")"},
        {R"("It came with the bow.")", R"("""It came with the bow.""")"},
        {R"({"A":"b"})", R"("{""A"":""b""}")"},
        {R"(5")", R"("5""")"},
        {"1,2", R"("1,2")"},
    };
    for (const auto& [typed, exported] : cells) {
        EXPECT_EQ(CellsOf(typed), std::vector<std::string>{typed});
        EXPECT_EQ(CellsOf(exported), std::vector<std::string>{typed});
    }
    // A comment is still one when a spreadsheet has wrapped its line in quotation marks.
    EXPECT_FALSE(HasCells(R"(# the "first" shelf)") || HasCells(R"("# the ""first"" shelf")") || HasCells(" "));

    // CellsOf takes a cell that opens with a quoted word as it was typed, but a table refuses it
    // and names the spelling that survives a spreadsheet.
    ShelfTable table;
    EXPECT_EQ(
        table.LoadSource("Shelf.tsv", "Index\tTitle\n1\t\"Up\" is \"up\"\n"),
        std::vector<std::string>{R"(Shelf.tsv:2: Title: a spreadsheet would lose its first quotation marks, )"
                                 R"(so write it as that does: """Up"" is ""up""")"});
}

TEST(BaseTable, FindsNothingWhenItHasNoRows) {
    ShelfTable table;
    ASSERT_TRUE(table.LoadSource("Shelf.tsv", "Index\tGroup\n").empty());
    // Loaded without rows, the table still has bit_ceil(0 * 2 + 2) = 2 places, both 0, so each
    // search ends at its first step. Places hold row numbers from 1, so the key 0 isn't mistaken
    // for a free one.
    for (const int index : {0, 1, 30, -7}) EXPECT_EQ(table.Find(index), nullptr);
}

TEST(BaseTable, NamesEveryFaultOfItsSource) {
    ShelfTable table;
    const auto faults = table.LoadSource("Shelf.tsv",
                                         "Index\tGrupo\tItems\tMission1\tMission4\n"
                                         "1\t\t[{\"Cuont\":2}]\tHuge,3\n"
                                         "x\t\t[\t\tSmall\t\tmore\n");
    ASSERT_EQ(faults.size(), 7u);
    EXPECT_TRUE(faults[0].starts_with("Shelf.tsv:1: there is no column 'Grupo'; there are: Index, Group,"));
    EXPECT_TRUE(faults[1].starts_with("Shelf.tsv:2: Items[0]: there is no field 'Cuont'")) << faults[1];
    EXPECT_EQ(faults[2], "Shelf.tsv:2: Mission1.Size: 'Huge' is no eSize; there are: None, Small, Large");
    EXPECT_EQ(faults[3], "Shelf.tsv:3: there are more cells than columns");
    EXPECT_EQ(faults[4], "Shelf.tsv:3: Index: 'x' is no whole number that fits here");
    EXPECT_EQ(faults[6], "Shelf.tsv:3: Mission4: there is no item before this one");
    // Rows are taken over only when the source has no fault at all.
    EXPECT_FALSE(table.IsLoadCompleted());

    EXPECT_EQ(table.LoadSource("Shelf.tsv", "Index\n7\n# Upstairs\n7\n8\n"),
              std::vector<std::string>{"Shelf.tsv:4: two rows have the Index 7"});
}

TEST(BaseTable, KeepsWhatItHasWhenBytesAreBroken) {
    ShelfTable table;
    ASSERT_TRUE(table.LoadSource("", Source).empty());
    const auto bytes = table.SaveBinaryData();
    const ShelfData* row = table.Find(30);

    // Cut anywhere, and with any byte of the first rows turned to the worst.
    for (size_t length = 0; length < bytes.size(); length++) {
        std::string reason;
        // The count at the front still promises three rows, so each shortened copy runs out of
        // bytes; at length 0 even the count is missing.
        EXPECT_FALSE(table.LoadDataFromByteArray(std::span(bytes).first(length), &reason));
        EXPECT_FALSE(reason.empty());
    }
    for (size_t i = 0; i < bytes.size(); i++) {
        auto broken = bytes;
        broken[i] ^= 0xFF;
        // The result is ignored, because some changes, such as one to a letter of a title, still
        // give a valid table. What matters is that the load returns. A fresh table each time keeps
        // the one under test out of it.
        ShelfTable().LoadDataFromByteArray(broken);
    }
    // The same address, not just an equal row: the failed loads have moved nothing.
    EXPECT_EQ(table.Find(30), row);
    EXPECT_EQ(table.Count(), 3u);

    auto longer = bytes;
    longer.push_back(1);
    // Bytes left over after the last row are no fault; the load reads as many rows as the count
    // says and stops.
    EXPECT_TRUE(table.LoadDataFromByteArray(longer));
    for (const int32_t count : {0, -1}) {
        ByteWriter empty;
        empty.Write(count);
        // A count of -1 is read as no rows, like 0. Both loads succeed, so the three rows from
        // before are gone.
        EXPECT_TRUE(table.LoadDataFromByteArray(empty.Bytes()));
        EXPECT_EQ(table.Count(), 0u);
    }
}
