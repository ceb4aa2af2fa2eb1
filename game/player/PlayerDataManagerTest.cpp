#include "game/player/PlayerDataManager.h"

#include "game/data/ActorTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/GearTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/player/Stamina.h"
#include "game/player/TestPlayer.h"

namespace {

constexpr auto Account = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,"Stamina":40,
    "CharacterInfos":{"100":{"DataIndex":101,"Exp":120,"EquipInfos":[7],"Cards":[50,0,0]}},
    "ItemInfos":{"1":{"Count":300},"999":{"Count":1}},
    "EquipInfos":{"7":{"DataIndex":1,"Level":3,"EquipActorGroup":100,"Gems":[70,0,0,0,9]},
                  "8":{"DataIndex":2,"Level":1}},
    "CardInfos":{"50":{"DataIndex":501,"Level":2}},
    "DeckInfos":{"0":[100,0,0,55],"-1":[1,2,3]},"TitleInfos":[],"IAPFirstBonus":2,
    "StageInfos":{"4":{"ClearCount":1},"5":{"ClearCount":1}}})";

class PlayerDataManagerTest : public TestPlayer {};

}  // namespace

TEST_F(PlayerDataManagerTest, TellsOfAReplyOnceWhenAllOfItIsThere) {
    std::string told;
    Player.WhenChangeItemInfo.Subscribe(
        [&](const auto& items) { told += " items" + std::to_string(items.size()); }, Life);
    Player.Stamina.Subscribe([&](int stamina) { told += " stamina" + std::to_string(stamina); }, Life);
    Player.WhenLogin.Subscribe(
        [&] {
            told += " login";
            EXPECT_EQ(Player.GetItemCount(1), 300);
            EXPECT_EQ(Player.GetCharacterInfoByGroup(100)->GetLevel(), 2);
            EXPECT_EQ(Player.GetEquipInfo(100, eEquipPart::Weapon)->UniqueIndex, 7u);
            EXPECT_TRUE(Player.IsGetedFirstIAPBonus());
        },
        Life);
    told.clear();
    Reply(ePacketType::Login, Account);
    EXPECT_EQ(told, " stamina40 items2 login");  // gold and stamina; no table knows item 999
    EXPECT_EQ(Player.PID(), 0);
    EXPECT_EQ(Player.GetDeckInfo(0)->ActorGroups[0], 100);
    EXPECT_EQ(Player.Data.DeckInfos.size(), 1u);
    EXPECT_EQ(Player.Data.StageInfos.size(), 1u);

    told.clear();
    Reply(ePacketType::ItemConsume, R"({"PID":1,"ItemInfos":{"1":{"Count":200}},
        "RewardInfos":[{"DataIndex":1,"Count":5},{"DataIndex":1,"Count":6},{"DataIndex":14,"Count":2}]})");
    EXPECT_EQ(told, " items2");
    EXPECT_EQ(Player.GetItemCount(1), 211);
    EXPECT_EQ(Player.GetItemCount(15), 2);  // a gem that was there already
}

TEST_F(PlayerDataManagerTest, KeepsObjectsOnARefreshAndNothingOfAnotherPlayer) {
    Reply(ePacketType::Login, Account);
    Reply(ePacketType::ComicsBuy, R"({"PID":1,"ComicsInfos":{"3":9}})");
    Reply(ePacketType::DormitoryGet, R"({"DormitoryItemInfos":{"4":1}})");
    const auto hero = Player.GetCharacterInfoByGroup(100);
    const auto equip = Player.GetEquipInfo(8);

    // Screens go on with the objects that they hold.
    Reply(ePacketType::AccountGet, R"({"PID":6,"CharacterInfos":{"100":{"DataIndex":106}},
        "EquipInfos":{"8":{"DataIndex":2,"Level":9}}})");
    EXPECT_EQ(Player.GetCharacterInfoByGroup(100), hero);
    EXPECT_EQ(hero->Data->Level, 6);
    EXPECT_EQ(equip->Level, 9);
    EXPECT_EQ(Player.GetEquipInfo(7), nullptr);
    EXPECT_EQ(Player.PID(), 6);
    EXPECT_TRUE(Player.Data.IsGetedDormitoryInfos);

    Reply(ePacketType::Login, "{}");
    EXPECT_FALSE(Player.Data.IsGetedDormitoryInfos);
    EXPECT_TRUE(Player.GetAllCharacterInfos().empty());
}

TEST_F(PlayerDataManagerTest, EquipmentAndWhoWearsItAgree) {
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
    for (const auto& step : steps) {
        EXPECT_TRUE(Player.EquipItem(step.Hero, step.Equip));
        EXPECT_EQ(Player.GetCharacterInfoByGroup(100)->GetEquipUniqueIndex(eEquipPart::Weapon), step.Weapon100);
        EXPECT_EQ(Player.GetCharacterInfoByGroup(200)->GetEquipUniqueIndex(eEquipPart::Weapon), step.Weapon200);
        EXPECT_EQ(Player.GetEquipInfo(1)->EquipActorGroup, step.Wearer1);
        EXPECT_EQ(Player.GetEquipInfo(2)->EquipActorGroup, step.Wearer2);
        EXPECT_TRUE(heroes.Has(step.Hero));
    }
    Player.RemoveEquipInfos({1, 3});  // both are worn
    EXPECT_EQ(Player.GetAllEquipInfos().size(), 3u);
    EXPECT_TRUE(Player.UnequipItem(1));
    Player.RemoveEquipInfos({1});
    EXPECT_EQ(Player.GetEquipInfo(1), nullptr);
    EXPECT_FALSE(Player.EquipItem(200, 1));
}

TEST_F(PlayerDataManagerTest, StaminaComesBackByTheServersClock) {
    const int64_t period = STAMINA_RECOVERY_MILLISECONDS;
    struct {
        int32_t Stamina;
        int64_t Elapsed;
        int32_t Then;
        int64_t Start, Remain;  // of the running period, and what is left of it
    } cases[] = {
        {98, 3 * period + 1000, 100, 3 * period, -1},
        {100, 2 * period, 100, 2 * period, -1},
        {120, 10, 120, 0, -1},
        {50, period, 51, period, period},
        {50, period - 1, 50, 0, 1},
        {50, -1000, 50, 0, period + 1000},
    };
    for (const auto& it : cases) {
        At({1'000'000'000 + it.Elapsed});
        Player.SetupStamina(it.Stamina, 1'000'000'000);
        EXPECT_EQ(Player.Stamina, it.Then) << it.Stamina;
        EXPECT_EQ(int64_t(Player.Data.StaminaRecoveryStartTime) - 1'000'000'000, it.Start) << it.Stamina;
        EXPECT_EQ(Player.StaminaRecoveryRemainTime, it.Remain) << it.Stamina;
    }
    // Nobody has to ask.
    Player.SetupStamina(10, 1'000'000'000);
    At({1'000'000'000});
    Clock.Now += 2 * 300 + 1;
    for (int frame = 0; frame < 11; frame++) Loop.Frame(0.1);
    EXPECT_EQ(Player.Stamina, 12);
    EXPECT_EQ(Player.GetItemCount(2), 12);
}

TEST_F(PlayerDataManagerTest, ShowsRewardsAsWhatThePlayerThenOwns) {
    Table("ActorPortrait", "Index\n7");
    Reply(ePacketType::Login, Account);
    const auto rewards = Player.ToRewardInfos({
        {1, 0, 0, 50},    // gold
        {17, 0, 0, 50},   // its bought share
        {12, 7, 0, 1},    // equipment that is owned
        {12, 99, 0, 1},   // and that isn't
        {10, 100, 0, 1},  // a hero
        {14, 71, 1, 3},   // a gem that was there already
        {19, 0, 0, 1},    // a picture for the profile
        {999, 0, 0, 1},
    });
    ASSERT_EQ(rewards.size(), 5u);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[0]).Count, 50);
    EXPECT_EQ(rewards[1], Player.GetEquipInfo(7));
    EXPECT_EQ(std::get<std::shared_ptr<IRewardInfo>>(dynamic_cast<ItemInfo&>(*rewards[2]).ExtraData),
              Player.GetCharacterInfoByGroup(100));
    const auto& gem = dynamic_cast<ItemInfoConvert&>(*rewards[3]);
    EXPECT_EQ(gem.Extra<GemData>()->Index, 71);
    EXPECT_EQ(gem.ConvertInfo.DataIndex, 15);
    EXPECT_EQ(gem.ConvertInfo.Count, 3);
    EXPECT_EQ(dynamic_cast<ItemInfo&>(*rewards[4]).Extra<ActorPortraitData>()->Index, 7);
}

TEST_F(PlayerDataManagerTest, KnowsHowFarEachMissionIs) {
    Table("Tutorial", "Index|SaveSlot|SaveIndex\n2|0\n3|0\n104|2|5\n1001|-1");
    Table("Curriculum", "Index|CurriculumType|MaxLevel\n1|Battle|9\n2|Support|9");
    Reply(ePacketType::Login, R"({"NickName":"Mina","ServerTime":1700000000000,
        "CharacterInfos":{"1":{"DataIndex":106,"Exp":300,"BattleCount":8,"Story":4}},
        "EquipInfos":{"1":{"DataIndex":1,"Level":12}},"SkillLevels":{"0":1},
        "ItemInfos":{"20":{"Count":150}},"Tutorial":2,"Tutorial2":[0,32],
        "AchievementDailyInfos":{"5":3},"AchievementWeeklyInfos":{"5":30},"AchievementAggregateInfos":{"5":300},
        "CurriculumInfos":{"1":{"Level":4},"2":{"Level":1}},
        "StageInfos":{"4":{"ClearCount":1,"BestScore":70}},
        "IntensiveMajorInfo":{"Levels":{"2":[1,2,3]}}})");
    Player.SetClientAchievementTime(eLocalSettingType::Client_OnTimeAnyEquip);  // 15 November 2023 in Korea
    Player.SetClientAchievementTime(eLocalSettingType::Client_OnTimeClearOlympiadPhase3);

    using enum eAchievementMissionType;
    using Reset = eAchievementResetType;
    struct {
        eAchievementMissionType Mission;
        int32_t Value, Value2;
        uint32_t Current;
        Reset ResetType = Reset::Normal;
    } cases[] = {
        {CharacterLevel, 100, 0, 3},
        {CharacterLevel, 200, 0, 1},
        {CharacterEnchant, 100, 0, 6},
        {CharacterBattleCount, 100, 0, 8},
        {CharacterSkillLevelUp, 100, 0, 9},
        {CharacterSpecialWeaponLv, 100, 0, 12},
        {IsCheckCharacterStoryNode, 100, 4, 1},
        {IsCheckCharacterStoryNode, 100, 5, 0},
        {UsedStamina, 0, 0, 3, Reset::Daily},
        {UsedStamina, 0, 0, 30, Reset::Weekly},
        {UsedStamina, 0, 0, 300, Reset::None},
        {AcademyLevel, 0, 0, 2},
        {CurriculumLevelUpCount, 0, 0, 5},
        {IsCheckCurriculumBattleLevelUpCount, 3, 0, 1},
        {IsCheckCurriculumSupportLevelUpCount, 1, 0, 0},
        {IsCheckCurriculumSupportOpenCount, 1, 0, 1},
        {IntensiveMajorLevel, 2, 0, 6},
        {IsCheckAnyIntensiveMajorLevel, 7, 0, 0},
        {IsClearSpecificStoryStage, 4, 0, 1},
        {IsCheckStoryStageBestScore, 4, 71, 0},
        {eAchievementMissionType::IsClearTutorial, 104, 2, 1},
        {eAchievementMissionType::IsClearTutorial, 104, 3, 0},
        {eAchievementMissionType::IsClearTutorial, 1001, 0, 0},
        {IsCheckNickName, 0, 0, 1},
        {Client_OnTimeAnyEquip, 20231115, 0, 1},
        {Client_OnTimeAnyEquip, 20231116, 0, 0},
        {Client_OnTimeChangeProfile, 20231115, 0, 0},
        {Client_OnTimeClearOlympiadPhase, 20231115, 2, 1},
        {Client_OnTimeClearOlympiadPhase, 20231115, 4, 0},
    };
    for (const auto& it : cases) {
        AchievementData row{.MissionType = it.Mission, .TypeValue = it.Value, .TypeValue2 = it.Value2};
        row.ResetType = it.ResetType;
        EXPECT_EQ(Player.GetAchievementCurrentValue(row), it.Current) << EnumName(it.Mission) << ' ' << it.Value;
    }
}

TEST_F(PlayerDataManagerTest, ResetsAndDailyRewardsFollowTheDayInKorea) {
    Table("Shop", R"(Index|ShopIndex|StoreType|PackageType|LimitCount|ResetTiming
        1|77|Google|StudentID|0|None
        2|78|Google|Normal|3|EndTime)");
    const DateTime noon = DateTime::Of(2024, 3, 3, 12);  // a Sunday; 21:00 in Korea
    const auto buy = [&](DateTime last) {
        Reply(ePacketType::Login, Format(R"({{"ServerTime":{0},"IAPShopPurchaseInfos":{{
            "77":{{"Count":1,"ExpireTime":{1},"Value1":{2}}},"78":{{"Count":9,"CountR":2}}}}}})",
                                         noon.Milliseconds, noon.Milliseconds + 1, last.Milliseconds));
    };
    buy(DateTime::Of(2024, 3, 2, 15));  // the first moment of this day in Korea
    EXPECT_EQ(Player.TryGetedStudentIDPackageDailyReward(), true);
    buy(DateTime::Of(2023, 3, 3, 12));  // a year ago
    EXPECT_EQ(Player.TryGetedStudentIDPackageDailyReward(), false);
    EXPECT_EQ(Player.GetIAPShopPurchaseCount(78), 2);
    Clock.Now += 1;
    EXPECT_EQ(Player.TryGetedStudentIDPackageDailyReward(), std::nullopt);  // it has run out

    using enum eShopResetTiming;
    struct {
        DateTime Now;
        eShopResetTiming Timing;
        DateTime Reset;
    } cases[] = {
        {noon, Daily, DateTime::Of(2024, 3, 3, 15)},
        {noon, Weekly, DateTime::Of(2024, 3, 3, 15)},
        {noon + 3 * OneHour, Weekly, DateTime::Of(2024, 3, 10, 15)},  // Monday has begun there
        {noon, None, DateTime::Smallest()},
    };
    for (const auto& it : cases) {
        At(it.Now);
        EXPECT_EQ(Player.GetShopTreasureExpireTime({.Index = 1, .LimitCount = 1, .ResetTiming = it.Timing}),
                  it.Reset);
    }
}

TEST_F(PlayerDataManagerTest, FurnitureComesBackWhereItStood) {
    Table("DormitoryItem", "Index|DormitoryItemType\n7|Wall\n12|Item\n1000|Item");
    const auto* lamp = Game.Get<DormitoryItemTable>().Find(12);
    const auto* wall = Game.Get<DormitoryItemTable>().Find(7);
    using Placed = DormitoryItemBatchInfo;
    EXPECT_EQ(Placed::ToServerData(lamp, {-3.5f, 20.5f}), 12'496'520);
    EXPECT_EQ(Placed::ToServerData(lamp, {499.5f, 700}), 12'999'999);  // no digit may spill over
    EXPECT_EQ(Placed::ToServerData(Game.Get<DormitoryItemTable>().Find(1000), {}), 0);
    EXPECT_EQ(Placed::ToServerData(lamp), 0);
    EXPECT_EQ(Placed::ToServerData(wall), 7'000'000);
    const Placed placed(12'496'520);
    EXPECT_EQ(placed.Data, lamp);
    EXPECT_EQ(placed.AnchoredPosition, Vec2(-4, 20));
    EXPECT_EQ(placed.GetServerData(), 12'496'520);
}
