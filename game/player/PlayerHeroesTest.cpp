/*
 * Each test writes small game tables as text, logs in with an account given as JSON and then
 * checks what Player.Heroes makes of the two. Tables have to be in place before Login, since the
 * account's heroes are looked up in them as they arrive. Later changes come either as a server
 * reply or by a direct call, and the same hero pointer is read again afterwards, so the tests also
 * show that a hero is changed in place.
 */
#include "game/player/PlayerHeroes.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/TestPlayer.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"

class PlayerHeroesTest : public TestPlayer {};

// The keys of CharacterInfos carry no meaning: the hero of row 201 comes under 9 at login and
// under 3 in the reply, and is still the same hero.
TEST_F(PlayerHeroesTest, MergeWhatTheServerNames) {
    Table("ActorSkin", "Index|Address|AddressTopGrade\n1|Plain|Shining\n2|Summer|SummerTop");
    Table("Actor", "Index|Group|Level|DefaultSkin\n105|100|5|1\n106|100|6|1\n201|200|1|1");
    Login(
        R"({"CharacterInfos":{"9":{"DataIndex":201,"EquipInfos":[1,2],"Cards":[50,60,0,4],"Cos1":3,"Cos2":4}}})");
    ChangedKeys<int32_t> added;
    ChangedKeys<uint32_t> costumes;
    Player.WhenAddCharacterInfo.Subscribe([&](const auto& groups) { added = groups; }, Life);
    Player.WhenChangeCostumeInfo.Subscribe([&](const auto& worn) { costumes = worn; }, Life);

    Reply(ePacketType::CharacterAdd, R"({"CharacterInfos":{"1":{"DataIndex":999},"2":{"DataIndex":105,"Skin":77},
        "3":{"DataIndex":201,"EquipInfos":[5],"Cos1":3,"Cos2":8}}})");
    // Row 999 is in no table and is passed over, and group 200 was owned before, so only group 100
    // is new.
    EXPECT_EQ(added, std::vector{100});
    // Cos2 goes from 4 to 8, so the costume taken off and the one put on are both named. Cos1
    // stays 3 and is not.
    EXPECT_EQ(costumes, (std::vector{4u, 8u}));
    const auto first = Player.Heroes->GetFirstCharacterInfo();
    EXPECT_EQ(first->DataIndex, 201);  // although the new one has a lower group
    EXPECT_EQ(first->GetEquipUniqueIndex(eEquipPart::Weapon), 5u);
    // The reply lists one piece, which replaces the weapon only; the helmet from the login stays.
    EXPECT_EQ(first->GetEquipUniqueIndex(eEquipPart::Helmet), 2u);
    // There are three places, so the fourth card of the login is dropped. The reply names no cards
    // and leaves these alone.
    EXPECT_EQ(first->Cards, (std::array{50, 60, 0}));

    const auto hero = Player.Heroes->GetCharacterInfoByGroup(100);
    EXPECT_EQ(hero->GetAddress(), "Plain");  // there is no skin 77
    EXPECT_TRUE(Player.Heroes->CharacterGradeUp(*hero));
    EXPECT_EQ(hero->GetAddress(), "Shining");
    // Group 100 has rows 105 and 106 only, so the first step up reaches the top grade and the
    // second is refused.
    EXPECT_FALSE(Player.Heroes->CharacterGradeUp(*hero));
    Player.Heroes->SetCharacterSkin(100, 2);
    EXPECT_EQ(hero->GetAddress(), "SummerTop");

    Player.Heroes->RemoveCharacterInfo(200);
    EXPECT_EQ(Player.Heroes->GetFirstCharacterInfo(), hero);
}

TEST_F(PlayerHeroesTest, PreviewsFightWithoutTouchingTheAccount) {
    Login(R"({"CharacterInfos":{"1":{"DataIndex":101}},"DeckInfos":{"0":[100,200,0]}})");
    const auto owned = Player.Heroes->GetCharacterInfoByGroup(100);
    const auto trial = Player.Heroes->CreateDummyDeckInfo();
    trial->ActorGroups[0] = 100;
    trial->AddDummyCharacterInfo(1, Player.Heroes->CreateDummyCharacterInfo(200, 1, 2));
    EXPECT_EQ(trial->GetCharacterInfo(0), owned);
    EXPECT_EQ(trial->GetCharacterInfo(1)->GetLevel(), 2);
    // The dummy hero fills the second place with group 200, so both decks read 100, 200, 0.
    EXPECT_TRUE(trial->IsEqual(Player.Heroes->GetDeckInfo(0)->ActorGroups));
    // The real deck names group 200 too, but the account doesn't own that hero.
    EXPECT_EQ(Player.Heroes->GetDeckInfo(0)->GetCharacterInfo(1), nullptr);
    EXPECT_EQ(Player.Heroes->CreateDummyCharacterInfo(200, 4), nullptr);  // no such grade

    Player.Heroes->IncreaseBattleCount(*trial);
    EXPECT_EQ(owned->BattleCount, 0u);
    Player.Heroes->IncreaseBattleCount(*Player.Heroes->GetDeckInfo(0));
    EXPECT_EQ(owned->BattleCount, 1u);
}

TEST_F(PlayerHeroesTest, ScreensTurnThroughOwnedHeroesClassByClass) {
    Table("Class", "Index\n2\n1");
    Table("Actor", R"(Index|Group|ClassIndex|Element|AttackType
        1|10|1|Fire|Physics
        2|10|1|Fire|Physics
        3|20|2|Water|Physics
        4|30|1|Water|Magical
        5|40|2|Fire|Physics)");
    using enum eLocalSettingType;
    struct {
        eLocalSettingType Filter;
        int32_t Value;
        std::vector<int32_t> Groups;
    } cases[] = {
        {CharacterFilterGet, 0, {20, 10, 30}}, {CharacterFilterGet, 1, {20, 10, 30}},
        {CharacterFilterGet, 2, {}},           {CharacterFilterProperty, 2, {20, 30}},
        {CharacterFilterAttackType, 2, {30}},  {CharacterFilterClass, 1, {10, 30}},
    };
    for (const auto& it : cases) {
        Settings.DeleteAll();
        // The list is read straight after Login, so the filter has to be saved first.
        Settings.Save(it.Filter, it.Value);
        Login(R"({"CharacterInfos":{"1":{"DataIndex":2},"2":{"DataIndex":3},"3":{"DataIndex":4}}})");
        EXPECT_EQ(Player.Heroes->GetCharacterCircularList(), it.Groups) << EnumName(it.Filter) << it.Value;
    }
    // The given order is kept, and only 40, which isn't owned, drops out.
    Player.Heroes->SetCharacterCircularList({30, 40, 10});
    EXPECT_EQ(Player.Heroes->GetCharacterCircularList(), (std::vector{30, 10}));
}

TEST_F(PlayerHeroesTest, HaveTitlesPortraitsAndStoriesOfTheirOwn) {
    Table("Title", "Index|TargetActorGroup\n1|0\n2|100\n3|100\n4|200");
    Table("ActorPortrait", "Index|TargetActorGroup|IsDefault\n1|100|0\n2|100|1");
    Table("CharacterStoryStage", "Index|Group|NodeIndex\n1|200|1\n2|200|2");
    Login(R"({"CharacterInfos":{"1":{"DataIndex":101},"2":{"DataIndex":201,"Story":1}},"TitleInfos":[3,4]})");
    CharacterInfo& hero = *Player.Heroes->GetCharacterInfoByGroup(100);
    // The hero's own title counts both times: with it come 2 and 3 here, and only 3 among the
    // owned ones.
    EXPECT_EQ(Player.Heroes->GetAllTitles(hero).size(), 3u);
    EXPECT_EQ(Player.Heroes->GetHaveTitles(hero).size(), 2u);
    EXPECT_FALSE(Player.Heroes->AttachTitle(hero, 2));  // not owned
    EXPECT_FALSE(Player.Heroes->AttachTitle(hero, 4));  // another hero's
    EXPECT_TRUE(Player.Heroes->AttachTitle(hero, 3));

    // Neither no choice nor the unknown portrait 9 can be shown, so both fall back to the default
    // one, 2.
    for (const auto [chosen, shown] : {std::pair{0, 2}, {1, 1}, {9, 2}}) {
        Settings.Save({eLocalSettingType::ActorPortrait, 100}, chosen);
        EXPECT_EQ(Player.Heroes->GetCharacterPortrait(100)->Index, shown);
    }

    Player.Heroes->SetCurrentCharacterStoryGroup(300);
    EXPECT_EQ(Player.Heroes->GetCurrentCharacterStoryGroup(), 200);  // the first one has no story
    CharacterInfo& told = *Player.Heroes->GetCharacterInfoByGroup(200);
    // The story has nodes 1 and 2, and the hero has come as far as 1.
    EXPECT_FALSE(Player.Heroes->IsAllClearCharacterStory(told));
    told.Story = 2;
    EXPECT_TRUE(Player.Heroes->IsAllClearCharacterStory(told));
}
