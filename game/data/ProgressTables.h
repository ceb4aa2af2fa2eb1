/*
 * Describes the table rows for what a player works through: missions, attendance, the character
 * book and collection, comics and tutorials. Most of them carry their rewards as ItemInfo. FIELDS
 * names the members that are columns, so a member left out of it, such as a linked row, has to be
 * set by other code. Two rows also have a WhenColumnsRead: a mission drops its empty rewards
 * there, and a tutorial reports a save bit that is too high.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ActorTypes.h"
#include "game/data/ItemInfo.h"
#include "game/data/base/GroupTable.h"

// Declared only, as the rows below hold no more than pointers to them. Code that follows such a
// pointer has to include the full type.
struct CardData;
struct SkillData;

// Values without a number of their own count on from the one before, so one put in between would
// shift those after it. This holds for the other enums here too.
ENUM(eAchievementType, int32_t, Normal = 0, BattlePass, Olympiad, GameEvent, CostumeStage)
ENUM(eAchievementResetType, int32_t, None = 0, Normal, Daily, Weekly)

ENUM(eAchievementMissionType, int32_t, None = 0, CharacterLevel, CharacterEnchant, CharacterBattleCount = 4,
     UsedStamina, ClearStoryStage, ClearFarmingStage, AchievementDailyPoint, AchievementWeeklyPoint,
     OlympiadDailyClear, OlympiadScore, OlympiadPhaseClear, GachaCount, BuyPointShopItem, WeaponLevelUpCount,
     WeaponGradeUpCount, CardLevelUpCount, CardGradeUpCount, GemLevelUp, ClearAbilityTest, AbilityTestGradeElite,
     ClassLevel, AcademyLevel, CharacterSkillLevelUp, AttendanceCount, IntensiveMajorLevel,
     IntensiveMajorEnchantTryCount, CurriculumLevelUpCount, CharacterAllLevel, NormalCharacterGachaCount,
     PickupCharacterGachaCount, NormalEquipGachaCount, PickupEquipGachaCount, ClearFarmingStageType1,
     ClearFarmingStageType2, ClearFarmingStageType3, CharacterSpecialWeaponLv, IsClearSpecificStoryStage,
     IsCheckGradeAbilityTest, IsCheckAnyWeaponLevel, IsCheckAnyCardLevel, IsCheckAnyCharacterLevel,
     IsCheckAnyCharacterPassLevel, IsCheckCurriculumBattleLevelUpCount, IsCheckCurriculumSupportLevelUpCount,
     IsCheckCurriculumBattleOpenCount, IsCheckCurriculumSupportOpenCount, IsCheckAnyIntensiveMajorLevel,
     IntensiveMajorGetRewardCount, IsCheckCharacterStoryNode, IsCheckBuyShopItemCount, IsCheckStoryStageBestScore,
     IsClearTutorial, IsCheckNickName, IsCheckStoryStagePassGeted, ClearCostumeStage, CostumeMergeCount,
     CostumeChangeOptionCount, CostumeGradeUpCount, AdViewCount, Client_OnTimeOpenStageRankingView = 101,
     Client_OnTimeClearAllAbilityTest, Client_OnTimeChangeDeckInfo, Client_OnTimeChangeProfile,
     Client_OnTimeAnyEquip, Client_OnTimeChangeLobbyCharacter, Client_OnTimeClearLastAchievementDaily,
     Client_OnTimeClearOlympiadPhase, Client_OnTimeOpenNoticeView)

// Whether a screen can lead the player to where the mission is done.
bool IsGotoAble(eAchievementMissionType type);

// A mission. Missions of a Group follow one another by GroupIndex.
struct AchievementData {
    int32_t Index = 0;
    int32_t Group = 0;
    int32_t GroupIndex = 0;
    eAchievementType AchievementType = eAchievementType::Normal;
    eAchievementMissionType MissionType = eAchievementMissionType::None;
    int32_t TypeValue = 0;
    int32_t TypeValue2 = 0;
    int32_t GoalValue = 0;
    std::string Name;
    std::string Explain;
    int32_t Score = 0;
    std::vector<ItemInfo> RewardInfos;
    eAchievementResetType ResetType = eAchievementResetType::Normal;
    bool IsAccumulate = false;
    std::string AccumulateFlavor;

    // After this the position of a reward no longer tells its place in the source, because the
    // gaps are closed.
    void WhenColumnsRead() { DropEmptyItems(RewardInfos); }

    FIELDS(Index, Group, GroupIndex, AchievementType, MissionType, TypeValue, TypeValue2, GoalValue, Name, Explain,
           Score, RewardInfos, ResetType, IsAccumulate, AccumulateFlavor)
};
// Grouped, unlike the other tables here, so that the missions of one Group can be fetched
// together.
class AchievementTable : public GroupTable<AchievementData> {};
// The groups of the costume house: for everybody, and for owners of a student ID.
inline constexpr int32_t CostumeMissions = 7001, StudentCostumeMissions = 7011;

// There is no None here: 0 is Day14, which is also what a row has by default.
ENUM(eAttendanceType, int32_t, Day14 = 0, Day7Newbie, Day7Welcome, Day5_1, Day5_2, Day5_3, Day5_4, Day5_5)

struct AttendanceData {
    int32_t Index = 0;
    eAttendanceType AttendanceType = eAttendanceType::Day14;
    // The position is the day, so the list must keep its gaps. Nothing here drops empty entries as
    // AchievementData does, since that would move every later reward to an earlier day.
    std::vector<ItemInfo> RewardInfos;    // day by day
    std::vector<ItemInfo> ExRewardInfos;  // with the student card
    ItemInfo BonusRewardInfo;             // for all days
    std::string MainIllust;
    std::string MainIllust2;
    std::string Name;

    FIELDS(Index, AttendanceType, RewardInfos, ExRewardInfos, BonusRewardInfo, MainIllust, MainIllust2, Name)
};
class AttendanceTable : public BaseTable<AttendanceData> {};

ENUM(eCharacterBookType, int32_t, None = 0, Student, Teacher, Boss)

// An entry of the book, complete when cards of all its groups are owned.
struct CharacterBookData {
    int32_t Index = 0;
    eCharacterBookType CharacterBookType = eCharacterBookType::None;
    std::string Name;
    std::string Explain;
    std::vector<int32_t> CardGroups;
    ItemInfo RewardInfo;

    FIELDS(Index, CharacterBookType, Name, Explain, CardGroups, RewardInfo)
};
class CharacterBookTable : public BaseTable<CharacterBookData> {};

// Numbered differently from eCharacterBookType: Teacher is 1 here and 2 there, Boss 2 here and 3
// there. A value of one must not be cast to the other.
ENUM(eCharacterCollcitionType, int32_t, None = 0, Teacher, Boss)

struct CharacterCollectionData {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    eCharacterCollcitionType Type = eCharacterCollcitionType::None;
    eActorElement Element = eActorElement::Fire;
    int32_t Card = 0;
    int32_t Skill = 0;

    // Neither link is in FIELDS, so both are null until other code sets them from Card and Skill.
    // They point to rows that this one does not own.
    const CardData* LinkCardData = nullptr;
    const SkillData* LinkSkillData = nullptr;

    FIELDS(Index, Name, Explain, Type, Element, Card, Skill)
};
class CharacterCollectionTable : public BaseTable<CharacterCollectionData> {};

ENUM(eComicsType, int32_t, None = 0, MainStory, ActorStory)
ENUM(eComicsOpenType, int32_t, None = 0, MainStoryClear, BuyComics)

struct ComicsData {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    eComicsType ComicsType = eComicsType::None;
    int32_t ComicsTypeValue = 0;
    // Decides how ComicsOpenValue is read: as a stage with MainStoryClear, as a price with
    // BuyComics.
    eComicsOpenType ComicsOpenType = eComicsOpenType::None;
    int32_t ComicsOpenValue = 0;  // the stage to clear, or the price in tokens
    std::string Address;
    ItemInfo RewardInfo;
    int32_t ReqDataIndex = 0;  // the comic to open first

    FIELDS(Index, Name, Explain, ComicsType, ComicsTypeValue, ComicsOpenType, ComicsOpenValue, Address, RewardInfo,
           ReqDataIndex)
};
class ComicsTable : public BaseTable<ComicsData> {};

// Index is the type of the tutorial.
struct TutorialData {
    // Where it is kept that the tutorial is done: the account's progress number, the device, or above these an
    // entry of the account's marks, in which SaveIndex is the bit.
    static constexpr int32_t SlotProgress = 0, SlotDevice = -1, LastSaveIndex = 23;

    int32_t Index = 0;
    std::string Name;
    // A tutorial is kept on the device unless its row says otherwise. Note that 0 is no empty
    // value here but the account's progress number.
    int32_t SaveSlot = SlotDevice;
    // Matters only when SaveSlot is above 0: slot 2 with index 5 means bit 5 of the marks' entry
    // for slot 2. Bits 0 to 23 are allowed, which makes room for 24 tutorials an entry. Two
    // tutorials with the same slot and bit would count as done together.
    int32_t SaveIndex = -1;
    std::vector<ItemInfo> RewardInfos;

    // True for -1 alone; both the progress number and the marks belong to the account.
    bool IsKeptOnDevice() const { return SaveSlot == SlotDevice; }
    // Returns what is wrong with the row, or an empty text when the bit is in range. Only the
    // upper end is checked, so the default of -1 passes for tutorials that use no bit.
    std::string WhenColumnsRead() const;

    FIELDS(Index, Name, SaveSlot, SaveIndex, RewardInfos)
};
class TutorialTable : public BaseTable<TutorialData> {};
