/*
 * Fills a test account through login data and replies, and checks how PlayerItems keeps, changes
 * and shows what is owned. Where rows matter, Table() sets them first, because a record whose row
 * is unknown can be dropped, as one costume here shows. Then Login() or Reply() brings the
 * account, a call changes it, and the outcome is read back through Player.Items, Player.Heroes or
 * Player.Data. The checks of costs and of box prizes need no login.
 */
#include "game/player/PlayerItems.h"

#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TeacherTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/TestPlayer.h"

class PlayerItemsTest : public TestPlayer {};

TEST_F(PlayerItemsTest, EquipmentAndWhoWearsItAgree) {
    // Who wears what is told twice, by the hero's EquipInfos and by the equipment's
    // EquipActorGroup. The steps below check that each change keeps both sides in agreement.
    Reply(ePacketType::Login, R"({"CharacterInfos":{"1":{"DataIndex":101,"EquipInfos":[1]},
            "2":{"DataIndex":201,"EquipInfos":[2]}},
        "EquipInfos":{"1":{"DataIndex":1,"EquipActorGroup":100},"2":{"DataIndex":2,"EquipActorGroup":200},
            "3":{"DataIndex":3}}})");
    ChangedKeys<int32_t> heroes;
    Player.WhenChangeCharacterInfo.Subscribe([&](const auto& groups) { heroes = groups; }, Life);

    struct {
        int32_t Hero;
        uint32_t Equip;
        uint32_t Weapon100, Weapon200;
        int32_t Wearer1, Wearer2;
    } steps[] = {
        {100, 2, 2, 0, 0, 100},  // from another hero; the own one is put away
        {100, 2, 2, 0, 0, 100},  // again
        {200, 1, 2, 1, 200, 100},
        {200, 3, 2, 1, 200, 100},  // another slot
    };
    // The steps build on each other, so their order matters. In the first, hero 100 takes weapon 2
    // from hero 200: 200 is left with 0, and weapon 1, which 100 wore before, has wearer 0.
    for (const auto& step : steps) {
        EXPECT_TRUE(Player.Items->EquipItem(step.Hero, step.Equip));
        EXPECT_EQ(Player.Heroes->GetCharacterInfoByGroup(100)->GetEquipUniqueIndex(eEquipPart::Weapon),
                  step.Weapon100);
        EXPECT_EQ(Player.Heroes->GetCharacterInfoByGroup(200)->GetEquipUniqueIndex(eEquipPart::Weapon),
                  step.Weapon200);
        EXPECT_EQ(Player.Items->GetEquipInfo(1)->EquipActorGroup, step.Wearer1);
        EXPECT_EQ(Player.Items->GetEquipInfo(2)->EquipActorGroup, step.Wearer2);
        // The list is kept from the last event, so the repeated step holds whether or not it
        // raises another one.
        EXPECT_TRUE(heroes.Has(step.Hero));
    }
    // The removal passes over worn equipment without failing, so all three pieces are still there.
    // Once weapon 1 is taken off, the same call removes it, and a later EquipItem() with its index
    // returns false.
    Player.Items->RemoveEquipInfos({1, 3});  // both are worn
    EXPECT_EQ(Player.Items->GetAllEquipInfos().size(), 3u);
    EXPECT_TRUE(Player.Items->UnequipItem(1));
    Player.Items->RemoveEquipInfos({1});
    EXPECT_EQ(Player.Items->GetEquipInfo(1), nullptr);
    EXPECT_FALSE(Player.Items->EquipItem(200, 1));
}

TEST_F(PlayerItemsTest, WhatIsInUseIsNotRemoved) {
    // Gem 70 sits in a socket of the equipment and card 50 is among the hero's cards, while gem 71
    // and card 60 are free. Each removal below names one of either kind, so one call must both
    // keep and remove.
    Login(R"({"CharacterInfos":{"1":{"DataIndex":101,"Cards":[0,50]}},"GemInfos":{"70":{},"71":{}},
        "EquipInfos":{"1":{"DataIndex":1,"Gems":[0,-1,70]}},
        "CardInfos":{"50":{"DataIndex":501},"60":{"DataIndex":601}}})");
    Player.Items->RemoveGemInfo({70, 71});
    Player.Items->RemoveCardInfo({50, 60});
    EXPECT_TRUE(Player.Items->GetGemInfo(70) && Player.Items->GetCardInfo(50));
    EXPECT_FALSE(Player.Items->GetGemInfo(71) || Player.Items->GetCardInfo(60));

    // Row 601 is that of the card just removed, which is why the first addition succeeds. The
    // second one finds the card owned and changes nothing.
    const CardData& row = *Game.Get<CardTable>().Find(601);
    EXPECT_TRUE(Player.Items->AddCardInfo(Player.Items->CreateCardInfo(row)));
    EXPECT_FALSE(Player.Items->AddCardInfo(Player.Items->CreateCardInfo(row)));
}

TEST_F(PlayerItemsTest, RewardsGoWhereTheirTypeBelongs) {
    Table("Item",
          "Index|ItemType\n10|Actor\n16|ActorTitle\n18|InventorySize\n40|ActorSkin\n41|DormitoryItemReward");
    // The first number is the item, the second says which title, skin or furniture it is, and the
    // last is the count. Furniture 12 comes twice, so its counts add up: 2 + 1 = 3. Item 999 has
    // no row and is passed over without stopping the rest.
    Player.Items->SetupItemInfo(std::vector<ItemServerFullInfo>{
        {10, 100, 0, 1}, {16, 3, 0, 1}, {40, 5, 0, 1}, {41, 12, 0, 2}, {41, 12, 0, 1}, {999, 0, 0, 1}});
    EXPECT_TRUE(Player.Items->GetItemInfos().empty());
    EXPECT_TRUE(Player.Heroes->IsHaveTitle(3));
    // Title 3 came with the rewards above, so adding it again is refused.
    EXPECT_FALSE(Player.Items->AddItemInfo(16, 1, 3));
    EXPECT_EQ(Player.Data.SkinInfos, std::vector{5});
    EXPECT_EQ(Player.Items->GetDormitoryItemCount({.Index = 12}), 3);

    // The room grows from 120 to 220. A second 100 would make 320, but the limit is twice
    // MAX_EQUIP_COUNT, so it stops at 240.
    Player.Items->AddItemInfo(18, 100);
    EXPECT_EQ(Player.Items->GetMaxEquipInventoryCount(), 220);
    Player.Items->AddItemInfo(18, 100);
    EXPECT_EQ(Player.Items->GetMaxEquipInventoryCount(), 240);
}

TEST_F(PlayerItemsTest, ShowsRewardsAsWhatThePlayerThenOwns) {
    Table("ActorPortrait", "Index\n7");
    Login(R"({"CharacterInfos":{"1":{"DataIndex":101}},"EquipInfos":{"7":{"DataIndex":1}}})");
    // Three of the ten show nothing: the bought share of the gold, equipment 99 that isn't owned,
    // and the unknown item 999. The other seven keep their order, which the indexes below rely on.
    const auto rewards = Player.Items->ToRewardInfos({
        {1, 0, 0, 50},    // gold
        {17, 0, 0, 50},   // its bought share
        {12, 7, 0, 1},    // equipment that is owned
        {12, 99, 0, 1},   // and that isn't
        {10, 100, 0, 1},  // a hero
        {14, 71, 1, 3},   // a gem that was there already
        {19, 0, 0, 1},    // a picture for the profile
        {999, 0, 0, 1},
        {10, 200, 0, 1},  // in a mail: a hero and equipment that are still to come
        {22, 2, 0, 1},
    });
    // This has to be an ASSERT, as the lines after it index into the list and must not run when it
    // is shorter.
    ASSERT_EQ(rewards.size(), 7u);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[0]).Count, 50);
    // Owned equipment is shown by the very record of the account, not by a copy, so the pointers
    // are equal. For hero 100 the record is found inside ExtraData instead, while hero 200 isn't
    // owned and comes with its row 201.
    EXPECT_EQ(rewards[1], Player.Items->GetEquipInfo(7));
    EXPECT_EQ(std::get<std::shared_ptr<IRewardInfo>>(dynamic_cast<ItemInfo&>(*rewards[2]).ExtraData),
              Player.Heroes->GetCharacterInfoByGroup(100));
    const auto& gem = dynamic_cast<ItemInfoConvert&>(*rewards[3]);
    EXPECT_EQ(gem.Extra<GemData>()->Index, 71);
    EXPECT_EQ(gem.ConvertInfo.DataIndex, 15);
    EXPECT_EQ(gem.ConvertInfo.Count, 3);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[4]).Extra<ActorPortraitData>()->Index, 7);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[5]).Extra<ActorData>()->Index, 201);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[6]).Extra<EquipData>()->Index, 2);
}

TEST_F(PlayerItemsTest, StaminaThatIsGivenIsThereAtOnce) {
    Login(R"({"Stamina":120})");
    // Stamina is read in two ways, as an item count and as the player's own value. Both must show
    // 120 + 30 = 150 without another reply.
    Player.Items->SetupItemInfo(std::vector<ItemServerFullInfo>{{.DataIndex = 2, .Count = 30}});
    EXPECT_EQ(Player.Items->GetItemCount(2), 150);
    EXPECT_EQ(Player.Stamina.Value(), 150);
}

TEST_F(PlayerItemsTest, OwnedThingsHaveTheNamesOfTheirRows) {
    Table("Text", "Index|en\nSword|Old sword\nCap|Red cap");
    Table("Equip", "Index|Name\n1|Sword");
    Table("Costume", "Index|Name|Group\n1|Cap|3\n2|Cap|4\n3|Cap|5");
    Table("CostumeSet", "Index|Groups\n1|[3,5]\n2|[3,4]");
    Table("Effect", "Index\n9");
    Login(R"({"EquipInfos":{"7":{"DataIndex":1}},
        "CostumeInfos":{"1":{"DataIndex":1,"Option":9},"2":{"DataIndex":2,"Option":8}}})");
    EXPECT_EQ(ExplainGetter::GetName(*Player.Items->GetEquipInfo(7)), "Old sword");
    EXPECT_EQ(ExplainGetter::GetName(*Player.Items->GetCostumeInfo(1)), "Red cap");
    EXPECT_EQ(Player.Items->GetCostumeInfo(2), nullptr);  // its option is unknown

    const auto costumes = Game.Get<CostumeTable>().Values();
    // Costume group 3 is in both sets, and a single costume gets the first of them. With group 4
    // beside it only set 2 holds both, and no set holds 4 and 5 together.
    EXPECT_EQ(Player.Items->GetCostumeSetData(costumes[0])->Index, 1);
    EXPECT_EQ(Player.Items->GetCostumeSetData(costumes[0], costumes[1])->Index, 2);
    EXPECT_EQ(Player.Items->GetCostumeSetData(costumes[1], costumes[2]), nullptr);
}

TEST_F(PlayerItemsTest, LevelsAndGradesHaveTheirPrice) {
    EquipData sword;
    sword.LevelUpGoldFactor = 101;
    sword.LevelUpMaterialFactor = 17;
    // The argument is how many levels to climb, and the result is the sum of their prices: 452 +
    // 678 = 1130 gold and 19 + 21 = 40 material.
    const LevelUpCost forged = Player.Items->CreateEquipInfo(sword)->GetLevelUpRequirements(2);
    EXPECT_EQ(forged.Gold, 452 + 678);
    EXPECT_EQ(forged.Material, 19 + 21);

    CardData row;
    row.LevelUpGoldFactor = 101;
    row.LevelUpMagicStoneFactor = 88;
    const auto card = Player.Items->CreateCardInfo(row);
    EXPECT_EQ(card->GetLevelUpRequirements(2).Gold, 238 + 357);
    EXPECT_EQ(card->GetLevelUpRequirements(2).Material, 90 + 92);
    using enum eEquipGrade;
    // The card looks at row itself, not at a copy, so a grade changed here counts at once. What is
    // held is subtracted without stopping at 0: at Legendary, 2 held give -2.
    for (const auto [grade, held, missing] :
         {std::tuple{Normal, 3, 13}, {Unique, 7, 0}, {Epic, 2, 0}, {Legendary, 2, -2}}) {
        row.Grade = grade;
        card->Count = held;
        EXPECT_EQ(card->GetAllGradeUpReqCount(), missing) << EnumName(grade);
    }

    GemData stone;
    stone.LevelUpGoldFactor = 101;
    GemInfo gem;
    gem.Data = &stone;
    EXPECT_EQ(gem.GetLevelUpGoldCount(2), 395);
    for (const auto [level, chance] : {std::pair{9, 1.f}, {10, 0.9f}, {100, 0.f}}) {
        gem.Level = level;
        EXPECT_FLOAT_EQ(gem.GetLevelUpChance(), chance);
    }
}

TEST_F(PlayerItemsTest, ExperienceIsPaidInFullOrNotAtAll) {
    Table("Item", "Index|ItemType|Value1\n1|Gold\n301|ActorExpUp|50.9\n302|ActorExpUp|200");
    Login(R"({"CharacterInfos":{"1":{"DataIndex":101}},
        "ItemInfos":{"1":{"Count":3000},"301":{"Count":3},"302":{"Count":1}}})");
    CharacterInfo& hero = *Player.Heroes->GetCharacterInfoByGroup(100);
    const auto feed = [&](std::vector<ExpMaterial> materials) {
        return Player.Items->CharacterExpUp(hero, materials);
    };
    // Amounts of the same item are added up before they are compared: 2 + 2 is more than the 3
    // owned, though each entry alone could be paid.
    EXPECT_FALSE(feed({{301, 2}, {301, 2}}));
    EXPECT_FALSE(feed({{301, 3}, {302, 1}}));  // gold
    EXPECT_EQ(Player.Items->GetItemCount(301), 3);
    // Item 0 is an empty slot and is skipped. The fraction is dropped for each piece, so 50.9
    // counts as 50 and the sum is 2 * 50 + 200 = 300, which takes all 3000 gold.
    EXPECT_TRUE(feed({{301, 2}, {0, 5}, {302, 1}}));
    EXPECT_EQ(hero.Exp, 300u);
    EXPECT_EQ(Player.Items->GetItemCount(1), 0);
    EXPECT_EQ(Player.Items->GetItemCount(301), 1);
    EXPECT_FALSE(feed({}));  // the last level
}

TEST_F(PlayerItemsTest, ABoxGivesCopiesOfItsPrizes) {
    Table("RandomBox", "Index|Group|BoxItemInfo|Chance\n1|5|1:10|1\n2|5|1:20|1\n3|5|1:30|1");
    for (int32_t seed = 0; seed < 10; seed++) {
        // Seeding before each draw makes both draws pick the same prize. The first one's Count is
        // then set to 0, which would show in the second if they shared one object.
        const auto draw = [&] { return CRandom.Seed(uint64_t(seed)), Player.Items->OpenRandomBox(5); };
        const int32_t count = std::exchange(draw()->Count, 0);
        EXPECT_EQ(draw()->Count, count);
    }
    EXPECT_EQ(Player.Items->OpenRandomBox(5)->Data->ItemType, eItemType::Gold);
    EXPECT_EQ(Player.Items->OpenRandomBox(6), nullptr);
}

TEST_F(PlayerItemsTest, FurnitureComesBackWhereItStood) {
    Table("DormitoryItem", "Index|DormitoryItemType\n7|Wall\n12|Item\n1000|Item");
    const auto* lamp = Game.Get<DormitoryItemTable>().Find(12);
    const auto* wall = Game.Get<DormitoryItemTable>().Find(7);
    using Placed = DormitoryItemBatchInfo;
    // The number is the index, then three digits each for x and y, moved up by 500: 12, 500 - 3.5
    // cut to 496, and 500 + 20.5 cut to 520. Reading it back gives -4 and 20, so the fraction is
    // lost once, and writing that again gives the same number.
    EXPECT_EQ(Placed::ToServerData(lamp, {-3.5f, 20.5f}), 12'496'520);
    EXPECT_EQ(Placed::ToServerData(lamp, {499.5f, 700}), 12'999'999);  // no digit may spill over
    EXPECT_EQ(Placed::ToServerData(Game.Get<DormitoryItemTable>().Find(1000), {}), 0);
    // Without a position an ordinary piece can't be placed and gives 0, while a wall needs none
    // and is its index alone.
    EXPECT_EQ(Placed::ToServerData(lamp), 0);
    EXPECT_EQ(Placed::ToServerData(wall), 7'000'000);
    const Placed placed(12'496'520);
    EXPECT_EQ(placed.Data, lamp);
    EXPECT_EQ(placed.AnchoredPosition, Vec2(-4, 20));
    EXPECT_EQ(placed.GetServerData(), 12'496'520);
    // The digits before the last six are all taken as the index, here 1012, which has no row. It
    // isn't mistaken for 12.
    EXPECT_EQ(Placed(1'012'496'520).Data, nullptr);

    // The order counts: null must leave the wall from the first reply in place, and only an empty
    // list clears it.
    for (const auto [layout, count] : {std::pair{"[7000000]", 1u}, {"null", 1u}, {"[]", 0u}}) {
        Reply(ePacketType::DormitoryGet, Format(R"({{"DormitoryBatchInfos":{0}}})", layout));
        EXPECT_EQ(Player.Data.DormitoryBatchInfos.size(), count) << layout;
    }
}
