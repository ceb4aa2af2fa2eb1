/*
 * Checks the item table, the merging of rewards and the drawing from boxes against small tables
 * written as text. Each test of Items loads its own ItemTable in SetUp, which also sets the static
 * indexes anew.
 */
#include "game/data/ItemTable.h"

#include <gtest/gtest.h>

#include "game/core/CRandom.h"

namespace {

class Items : public testing::Test {
protected:
    void SetUp() override {
        // Gold stands twice with the higher index first, to tell the first row from the lowest
        // index, and Dia is left out to have a type without a row.
        const auto faults =
            Table.LoadSource("Item.tsv",
                             "Index\tItemType\n"
                             "5\tGold\n4\tGold\n6\tEquip\n7\tCard\n8\tCard\n9\tStamina\n10\tActor\n");
        ASSERT_TRUE(faults.empty()) << faults[0];
    }
    // Only for indexes of the rows above, since any other gives null and there is nothing to write
    // Value1 to.
    std::shared_ptr<ItemInfo> Item(int32_t index, int32_t count, int32_t value1 = 0) {
        auto item = Table.CreateItemInfo(index, count);
        item->Value1 = value1;
        return item;
    }
    ItemTable Table;
};

}  // namespace

TEST_F(Items, StandForTheirTypes) {
    EXPECT_EQ(ItemTable::GOLD_INDEX, 5);
    EXPECT_EQ(ItemTable::DIA_INDEX, 0);
    EXPECT_EQ(Table.CreateItemInfo(eItemType::Gold, 3)->Data, Table.Find(5));
    EXPECT_EQ(Table.CreateItemInfo(eItemType::Dia, 3), nullptr);
    // Stamina has a row but is not marked ByType, so only its index works.
    EXPECT_EQ(Table.CreateItemInfo(eItemType::Stamina, 3), nullptr);
    EXPECT_EQ(Table.CreateItemInfo(ItemTable::STAMINA_INDEX, 3)->Count, 3);
}

TEST_F(Items, AreMergedForTheEye) {
    auto converted = std::make_shared<ItemInfoConvert>();
    const auto gold = Item(5, 100), sword = Item(6, 1, 1), spear = Item(6, 1, 2);
    // Ten go in and six come out: null and the item without a row are dropped, gold adds up to
    // 150, and cards 7 and 8 with Value1 30 become one entry of 1 + 2 = 3.
    const auto merged = Merge({gold, nullptr, Item(7, 1, 30), sword, converted, Item(8, 2, 30), Item(7, 1, 31),
                               std::make_shared<ItemInfo>(), Item(5, 50), spear});
    ASSERT_EQ(merged.size(), 6u);
    EXPECT_EQ(merged[0], converted);
    EXPECT_EQ(merged[1], sword);
    EXPECT_EQ(merged[2], spear);
    const auto item = [&](size_t i) { return std::dynamic_pointer_cast<ItemInfo>(merged[i]); };
    EXPECT_EQ(item(3)->Count, 3);
    EXPECT_EQ(item(3)->DataIndex, 7);
    EXPECT_EQ(item(4)->Value1, 31);
    EXPECT_EQ(item(5)->Count, 150);
    EXPECT_EQ(gold->Count, 100);  // what is merged stays as it was

    const auto ofARow = Merge(std::vector{*gold, *sword, *gold});
    ASSERT_EQ(ofARow.size(), 2u);
    EXPECT_EQ(ofARow[1].Count, 200);
}

TEST_F(Items, ComeOutOfBoxesByTheirChance) {
    RandomBoxTable boxes;
    const auto faults = boxes.LoadSource("RandomBox.tsv",
                                         "Index\tGroup\tBoxItemInfo\tChance\n"
                                         "1\t31\t{\"DataIndex\":5}\t3\n2\t31\t{\"DataIndex\":6}\t0\n"
                                         "3\t31\t{\"DataIndex\":7}\t1\n4\t31\t{\"DataIndex\":5}\t0\n");
    ASSERT_TRUE(faults.empty()) << faults[0];
    CRandom.Seed(1);
    std::map<int32_t, int> drawn;
    for (int i = 0; i < 4000; i++) drawn[boxes.OpenBoxData(31)->Index]++;
    // Chances 3 and 1 give three quarters of 4000. The standard deviation is about 27, so 150
    // leaves ample room.
    EXPECT_NEAR(drawn[1], 3000, 150);
    EXPECT_EQ(drawn[1] + drawn[3], 4000);
    EXPECT_EQ(boxes.OpenBox(32), nullptr);

    // A prize is the player's own: linking it leaves the row alone.
    boxes.OpenBox(31)->Count = 99;
    for (const auto& box : boxes) EXPECT_EQ(box.BoxItemInfo.Count, 0);

    // Rows that are linked differ by these, the others by their item.
    const CardData* cards = reinterpret_cast<const CardData*>(&boxes);
    // The address serves only as a key to compare; no card is read through it.
    boxes.RowsToLink()[2].BoxItemInfo.ExtraData = cards;
    boxes.RowsToLink()[3].BoxItemInfo.ExtraData = reinterpret_cast<const GemData*>(&boxes);
    // Card and gem have the same address but differ in type, so items 5 and 6 and the two links
    // make four.
    EXPECT_EQ(boxes.GetBoxItemInfos(31).size(), 4u);
    boxes.RowsToLink()[3].BoxItemInfo.ExtraData = cards;
    EXPECT_EQ(boxes.GetBoxItemInfos(31).size(), 3u);
}
