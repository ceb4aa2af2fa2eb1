/*
 * Checks loading, reloading and linking with real tables in a Services of its own for each test.
 * Rows come in two ways: Fill reads them from tab-separated text straight into a table, and
 * LoadFrom writes a package of binary assets and sends it through LoadTableAsync. Linking tests
 * fill first and then call BuildTableDatas, because links are looked up at that moment.
 */
#include "game/data/TableExtension.h"

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/Services.h"
#include "engine/base/TestFolder.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"

namespace {

class TablesTest : public testing::Test {
protected:
    void SetUp() override {
        // Linking and loading go through every table, so all must be there even if a test fills
        // only a few.
        for (const TableEntry& entry : AllTables()) entry.AddTo(Game);
    }
    void Fill(std::string_view name, std::string_view source) {
        const auto entry = std::ranges::find(AllTables(), name, &TableEntry::Name);
        const auto faults = entry->In(Game).LoadSource(name, source);
        // The message is evaluated only when the check fails, so front() is not called on an empty
        // list.
        EXPECT_TRUE(faults.empty()) << faults.front();
    }
    // Gives what failed.
    std::vector<std::string> LoadFrom(const std::vector<TestAsset>& package) {
        const std::filesystem::path folder = TestFolder();
        WriteTestPackage(folder, package);
        FrameLoop loop;
        Scope life;
        Assets assets(folder, folder / "cache", "");
        auto loading = LoadTableAsync(assets, life);
        while (!loading.Done()) loop.Frame(0.01);
        auto failed = loading.await_resume();
        // Loads may end in any order; sorting makes the result comparable.
        std::ranges::sort(failed);
        return failed;
    }
    // Made anew for each test but kept between two calls of LoadFrom, so a second load meets the
    // tables of the first.
    Services Game;
};

}  // namespace

TEST_F(TablesTest, LinksWhatRowsName) {
    // Only item 4 has a Value1 of its own, since a portrait is named by the item and not by the
    // entry.
    Fill("Item", "Index\tItemType\tValue1\n1\tGold\n2\tActor\n3\tEquip\n4\tActorPortrait\t9\n5\tCard\n");
    Fill("Actor", "Index\tGroup\tDefaultSkin\n70\t8\t30\n71\t7\t31\n72\t7\n");
    Fill("ActorSkin", "Index\tActorPortrait\n30\t9\n");
    Fill("ActorPortrait", "Index\n9\n");
    Fill("Equip", "Index\n2\n-2\n");
    Fill("Card", "Index\tGroup\n50\t6\n51\t6\n");
    Fill("CharacterCollection", "Index\tCard\tSkill\n1\t51\t99\n");
    const auto item = [](int index, const char* value1) {
        return Format("{{\"DataIndex\":{0},\"Value1\":{1},\"Count\":1}}", index, value1);
    };
    Fill("Shop", "Index\tItemInfos\n1\t[" + item(1, "0") + "," + item(2, "7") + "," + item(3, "2.9") + "," +
                     item(3, "-2.9") + "," + item(4, "5") + "," + item(99, "1") + "," + item(3, "1e12") + "," +
                     item(2, "40") + "]\n");
    // Deep inside, and entries of a kind of their own.
    Fill("Stage", "Index\tStageFixReward1\n1\t{\"Rewards\":[" + item(5, "6") + "]}\n");
    // These entries have a type derived from ItemInfo, which the visitor must recognise as well.
    Fill("RollingOffer", "Index\tReward0\n1\t[" + item(1, "0") + "]\n");

    BuildTableDatas();

    const auto& items = Game.Get<ShopTable>().Find(1)->ItemInfos;
    EXPECT_EQ(items[0].Data, Game.Get<ItemTable>().Find(1));
    EXPECT_EQ(items[0].ExtraData, ItemExtraData());
    // Group 7 has the rows 71 and 72, and the first one counts.
    EXPECT_EQ(items[1].Extra<ActorData>()->Index, 71);
    EXPECT_EQ(items[2].Extra<EquipData>()->Index, 2);
    // Fractions are cut towards zero: -2.9 becomes -2, where rounding down would give -3.
    EXPECT_EQ(items[3].Extra<EquipData>()->Index, -2);
    EXPECT_EQ(items[4].Extra<ActorPortraitData>()->Index, 9);
    // There is no item 99, so not even Data is set.
    EXPECT_EQ(items[5].Data, nullptr);
    // 1e12 does not fit a key. The next entry has a good key, 40, but no hero has that group; both
    // keep an empty ExtraData.
    EXPECT_EQ(items[6].ExtraData, ItemExtraData());
    EXPECT_EQ(items[7].ExtraData, ItemExtraData());
    EXPECT_EQ(Game.Get<StageTable>().Find(1)->StageFixRewards[0].Rewards[0].Extra<CardData>()->Index, 50);
    EXPECT_NE(Game.Get<RollingOfferTable>().Find(1)->RewardInfos[0][0].Data, nullptr);

    EXPECT_EQ(Game.Get<ActorTable>().Find(70)->DefaultSkinData->PortraitData->Index, 9);
    // Row 71 names skin 31, which was not filled in; the link is null and no fault is raised.
    EXPECT_EQ(Game.Get<ActorTable>().Find(71)->DefaultSkinData, nullptr);
    EXPECT_EQ(Game.Get<CharacterCollectionTable>().Find(1)->LinkCardData->Index, 51);
    EXPECT_EQ(Game.Get<CharacterCollectionTable>().Find(1)->LinkSkillData, nullptr);
}

TEST_F(TablesTest, TheShopSellsTheRowsOfOneStore) {
    Fill(
        "Shop",
        "Index\tStoreType\tProductId\tItemInfos\n1\tApple\tgems\n2\tGoogle\tgems\t1:0, 0:5, 2:7\n3\tGoogle\tgems\n4\n");
    ShopTable& shop = Game.Get<ShopTable>();
    // Before SetStore is called, the table shows the Google rows here. Row 1 is of the other store
    // and row 4 names none, so both are left out.
    EXPECT_EQ(shop.GetValues(), (std::vector{shop.Find(2), shop.Find(3)}));
    // Rows 2 and 3 share the product, and the first is given.
    EXPECT_EQ(shop.FindByProductId("gems"), shop.Find(2));
    EXPECT_EQ(shop.Find(2)->ItemInfos.size(), 1u);  // what is nothing was dropped
    shop.SetStore(eStoreType::Apple);
    EXPECT_EQ(shop.FindByProductId("gems"), shop.Find(1));
}

TEST_F(TablesTest, LoadsAllOrNamesThoseThatFail) {
    // Must be changed along with the list whenever a table is added or removed.
    EXPECT_EQ(AllTables().size(), 65u);
    // A package in which one table is missing and one is broken; mended by the second time.
    const auto load = [&](bool whole) {
        std::vector<TestAsset> package;
        for (const TableEntry& entry : AllTables())
            if (whole || entry.Name != "Gem")
                package.push_back(
                    {entry.BinaryAssetKey(), "file", std::string(!whole && entry.Name == "Actor" ? 3 : 4, 0)});
        return LoadFrom(package);
    };
    const std::vector<std::string> failures{"ActorBTable: the data ends too early",
                                            "GemBTable: the asset did not come"};
    EXPECT_EQ(load(false), failures);
    EXPECT_FALSE(Game.Get<ActorTable>().IsLoadCompleted());
    EXPECT_TRUE(Game.Get<CardTable>().IsLoadCompleted());
    // Only Actor and Gem are still to be loaded for the first time; success is an empty list.
    EXPECT_EQ(load(true), std::vector<std::string>());
    EXPECT_TRUE(Game.Get<ActorTable>().IsLoadCompleted());
}

// Shows that the same content keeps its rows, that new content replaces them, and that a pointer
// taken before can still be read afterwards.
TEST_F(TablesTest, ComeAnewWithTheirBundleWhileOthersHoldTheOldRows) {
    const auto load = [&](const std::string& cards) {
        std::vector<TestAsset> package;
        for (const TableEntry& entry : AllTables()) {
            // A table apart from those in Game, used just to turn source text into bytes.
            const auto table = entry.Make();
            if (entry.Name == "Card") table->LoadSource("Card", "Index\tGroup\n" + cards);
            const auto bytes = table->SaveBinaryData();
            package.push_back({entry.BinaryAssetKey(), "file", {bytes.begin(), bytes.end()}});
        }
        EXPECT_EQ(LoadFrom(package), std::vector<std::string>());
    };
    const CardTable& cards = Game.Get<CardTable>();
    load("50\t6\n");
    const CardData* old = cards.Find(50);
    load("50\t6\n");
    // The same bytes give the same version, so nothing was loaded and the row has not moved.
    EXPECT_EQ(cards.Find(50), old);

    load("50\t7\n51\t7\n");
    EXPECT_EQ(cards.Find(50)->Group, 7);
    EXPECT_EQ(cards.Count(), 2u);
    // The table now says 7 for card 50, while the old row still stands in memory with its 6.
    EXPECT_EQ(old->Group, 6);
}
