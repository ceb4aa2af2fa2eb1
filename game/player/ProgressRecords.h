#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Numbers.h"

enum class eWeaponType : uint8_t;
struct AbilityTestData;
struct AbilityTestStageData;
struct AttendanceData;
struct BattlePassData;
struct ClassData;
struct CurriculumData;
struct StageData;

struct ClassInfo {
    int32_t Index = 0;
    int32_t Level = 1;
    const ClassData* Data = nullptr;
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
    std::vector<std::shared_ptr<AbilityTestStageInfo>> StageInfos;
    const AbilityTestData* Data = nullptr;
};

struct IntensiveMajorInfo {
    double StartTime = 0;
    int32_t Teacher = 0;
    std::map<eWeaponType, std::vector<int32_t>> Levels;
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
    double RecTime = 0;                                  // server time of the fetch
};
