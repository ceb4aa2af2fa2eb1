#pragma once

#include <map>

#include "game/player/PlayerDataManager.h"

enum class eAchievementMissionType : int32_t;
enum class eLocalSettingType : int32_t;
struct AchievementData;
struct Attendance28ServerInfo;
struct Attendance5ServerInfo;
struct Attendance7ServerInfo;
struct BattlePassInfo;
struct BattlePassServerInfo;
struct CharacterInfo;
struct PassClaims;

// How much of a mission is done. Missions that show no progress have no goal, and are never reached by it.
struct AchievementProgress {
    uint32_t Current = 0, Goal = 0;
    bool IsReached() const { return Goal > 0 && Current >= Goal; }
};

// Achievements, attendance and passes, whose missions look at the whole account.
class PlayerMissions {
public:
    explicit PlayerMissions(PlayerDataManager& player) : _player(player), _data(player.Data) {}

    static const AchievementData* GetAchievementData(int32_t achievement);
    // What counts toward the goal, for every kind of mission. Tests give 1 or 0.
    uint32_t GetAchievementCurrentValue(const AchievementData& row) const;
    uint32_t GetAchievementCurrentValue(int32_t achievement) const;
    AchievementProgress GetAchievementProgress(const AchievementData& row) const;
    AchievementProgress GetAchievementProgress(int32_t group) const;  // of the first one in it
    // Whether the reward was taken, and whether it can be.
    bool IsCompleteAchievement(const AchievementData& row) const;
    bool IsGetableAchievement(const AchievementData& row) const;

    // Some missions are done on the device: a mark of today, by the server's clock.
    void SetClientAchievementTime(eLocalSettingType key);

    // A hero's pass, which the game calls the total test: it rises with the hero's achievements.
    int32_t GetCharacterPassExp(const CharacterInfo& hero) const;
    int32_t GetCharacterPassLevel(const CharacterInfo& hero) const;
    static int32_t GetCharacterPassMaxLevel();
    int32_t GetCharacterTotalTestGrade(const CharacterInfo& hero) const;  // 0 to 6
    bool IsCharacterTotalTestGetable(const CharacterInfo& hero) const;

    // Whether it is the pass of the season that is on.
    bool IsBattlePassRunning(const BattlePassInfo& pass) const;
    // A pass that was never touched has nothing taken and nothing bought.
    PassClaims GetStoryStagePassInfo(int32_t pass) const;
    PassClaims GetAcademyPassInfo(int32_t pass) const;

    // What replies call.
    bool SetupCompleteAchievement(const AchievementData& row);  // false when a later one of its group is
    void SetupAchievementComplete(const std::map<int32_t, int32_t>& infos);
    // Counts an action as the server has counted it, so that no request is needed to show it.
    void AddAchievementValueByClientSide(eAchievementMissionType mission, uint32_t amount);
    void SetupAttendance28(const Attendance28ServerInfo& info);
    void SetupAttendance7(const Attendance7ServerInfo& info);
    void SetupAttendance5(const Attendance5ServerInfo& info);
    void SetupBattlePass(const BattlePassServerInfo& info);

private:
    bool IsMarkedSince(eLocalSettingType key, int32_t date) const;
    uint32_t SkillLevelsOf(const CharacterInfo& hero) const;

    PlayerDataManager& _player;
    PlayerData& _data;
};
