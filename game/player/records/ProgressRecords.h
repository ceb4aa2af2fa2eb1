#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/fields/Enum.h"
#include "engine/base/math/Numbers.h"
#include "game/data/ActorTypes.h"
#include "game/player/records/ItemRecords.h"
#include "game/player/records/Records.h"

enum class eAchievementMissionType : int32_t;
struct AbilityTestData;
struct AbilityTestStageData;
struct AchievementData;
struct AttendanceData;
struct BattlePassData;
struct ClassData;
struct CurriculumData;
struct StageData;

struct ClassInfo {
    static constexpr int32_t MaxLevel = 10;

    int32_t Index = 0;
    int32_t Level = 1;
    const ClassData* Data = nullptr;

    // Of the next level; its material is the one that the row names.
    LevelUpCost GetLevelUpRequirements() const;
};

struct StageInfo {
    int32_t Index = 0;
    uint32_t ClearCount = 0;
    uint32_t BestScore = 0;
    uint8_t Fixed = 0;    // how many fixed rewards are taken, always in order
    int32_t Mission = 0;  // a bit for each mission that was cleared
    const StageData* Data = nullptr;

    bool IsClear() const { return ClearCount != 0; }
    bool IsClearMission(int32_t mission) const { return CheckBit(Mission, mission); }
    // A reward that the stage doesn't have counts as taken.
    bool IsFixRewardGeted(int32_t reward) const;
    bool IsFixRewardGetable(int32_t reward) const;
};

struct CurriculumInfo {
    int32_t SkillGroup = 0;  // the index of the curriculum's row
    int32_t Level = 0;       // 0 while it is closed
    const CurriculumData* Data = nullptr;
};

// Counters by mission type; the last achievement completed by group.
struct AchievementInfo {
    std::map<int32_t, int32_t> Completed;
    std::map<int32_t, uint32_t> DailyMissionInfos, WeeklyMissionInfos, AggregateMissionInfos;

    // What has been counted for the mission since the achievement's last reset.
    uint32_t GetCounter(const AchievementData& row) const;
    uint32_t GetDailyMissionInfoValue(eAchievementMissionType mission) const;
    uint32_t GetWeeklyMissionInfoValue(eAchievementMissionType mission) const;
    uint32_t GetAggregateMissionInfoValue(eAchievementMissionType mission) const;
    void Add(eAchievementMissionType mission, uint32_t amount);

    bool IsCompleted(const AchievementData& row) const;
    // The GroupIndex of the last one completed, 0 for none.
    int32_t GetGroupProgress(int32_t group) const { return ValueOf(Completed, group); }
    // Never goes back: false for an earlier one of the group.
    bool SetCompleted(const AchievementData& row);
};

struct Attendance28Info {
    int32_t DataIndex = 0;
    int32_t Geted = 0;        // days taken
    int64_t GetableTime = 0;  // server time from which the next day can be taken
    const AttendanceData* Data = nullptr;
};
struct Attendance7Info : Attendance28Info {};
struct Attendance5Info : Attendance28Info {
    int32_t Geted2 = 0;  // days taken on the second track
};

struct BattlePassInfo {
    int32_t Season = 0;
    int32_t Exp = 0;
    bool IsOpen2 = false, IsOpen3 = false;
    int32_t Getd1 = 0, Getd2 = 0, Getd3 = 0;
    const BattlePassData* Data = nullptr;

    int32_t GetLevel() const;
    float GetExpRate() const;
};

// What is taken of a pass with a free and a bought track, as the server marks it: one more than the number of
// rewards taken, always in order; 0 on the second track means that it isn't bought.
struct PassClaims {
    int32_t Mark1 = 0, Mark2 = 0;

    int32_t Taken1() const { return std::max(Mark1 - 1, 0); }
    int32_t Taken2() const { return std::max(Mark2 - 1, 0); }
    bool IsOpen2() const { return Mark2 > 0; }
    // Whether a reward that the player has reached is still to be taken on any of the tracks.
    bool IsLeft(int32_t reward) const { return reward >= Taken1() || (IsOpen2() && reward >= Taken2()); }
};

ENUM(eAbilityTestGrade, int32_t, None = 0, Rookie, Beginner, Veteran, Ace, Elite)

struct AbilityTestStageInfo {
    int32_t Index = 0;
    uint32_t BestScore = 0;
    bool Geted = false;
    const AbilityTestStageData* Data = nullptr;
};

struct AbilityTestInfo {
    int32_t Season = 0;
    eAbilityTestGrade CurrentGrade = eAbilityTestGrade::None;
    eAbilityTestGrade LastSeasonGrade = eAbilityTestGrade::None;
    bool IsLastSeasonGeted = false;
    Records<int32_t, AbilityTestStageInfo> StageInfos;
    const AbilityTestData* Data = nullptr;
};

// Masteries of the kinds of weapons, and the teacher who looks after them.
struct IntensiveMajorInfo {
    static constexpr size_t SlotCount = 8;
    static constexpr eWeaponType Weapons[] = {eWeaponType::Sword, eWeaponType::Spear, eWeaponType::Bow,
                                              eWeaponType::Gun, eWeaponType::Staff};

    double StartTime = 0;
    int32_t Teacher = 0;
    std::map<eWeaponType, std::vector<int32_t>> Levels;  // by slot

    // Of all slots of a kind of weapon, of one of them, and of everything.
    int32_t GetWeaponTotalLevel(eWeaponType weapon) const;
    int32_t GetLevel(eWeaponType weapon) const { return GetWeaponTotalLevel(weapon); }
    int32_t GetLevel(eWeaponType weapon, int32_t slot) const;
    int32_t GetTotalLevel() const;

    // Falls from 1 on the way to level 79, where it stays at 0.03.
    static float GetEnchantChance(int32_t level);
    float GetEnchantChance(eWeaponType weapon, int32_t slot) const {
        return GetEnchantChance(GetLevel(weapon, slot));
    }
    // Adds the levels won in each slot.
    void SetEnchant(eWeaponType weapon, const std::vector<int32_t>& success);
};

struct LeaderboardInfo {
    std::string UserId;
    std::string NickName;
    uint32_t Score = 0;
    int32_t Portrait = 0;
};
struct OlympiadDeckCharacterInfo {
    int32_t DataIndex = 0;
    int32_t Skin = 0;
};
struct OlympiadLeaderboardInfo : LeaderboardInfo {
    std::map<int32_t, OlympiadDeckCharacterInfo> DeckCharacterInfos;  // by slot
};
struct OlympiadLeaderboardWrapInfo {
    std::vector<OlympiadLeaderboardInfo> Infos;
    std::shared_ptr<OlympiadLeaderboardInfo> OwnerInfo;  // the player's own row, if there is one
    int64_t RecTime = 0;                                 // server time of the fetch
};
