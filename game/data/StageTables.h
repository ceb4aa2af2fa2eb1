#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/data/base/GroupTable.h"
#include "game/data/base/TailedRow.h"

// What a battle needs to know of any stage, whichever table it comes from.
struct CommonStageData {
    virtual ~CommonStageData() = default;

    int32_t Index = 0;
    std::string BGM;
    int32_t StartDropItemCount = 0;  // lie around the main hero when the battle starts
    std::vector<int32_t> StageSkillGroups;
    // Random boxes that drops are drawn from.
    int32_t DropBoxGroupStart = 31;
    int32_t DropBoxGroupNormal = 10;
    int32_t DropBoxGroupElite = 20;

    FIELDS(Index, BGM, StartDropItemCount, StageSkillGroups, DropBoxGroupStart, DropBoxGroupNormal,
           DropBoxGroupElite)
};

ENUM(eStageType, int32_t, Normal = 0, BossRush, Defense, Destroy, Costume)

ENUM(eStageMissionType, int32_t, None = 0, UseSpecialSkillCount, CombineTeacherCount, FillAllSkillSlot, SquadLevel,
     ChangeMainHeroCount, ChangeMainHeroQTECount, MaxLvSkillSlotCount, NoDie, BossKillTime, JoinBattleHero,
     SoloBattle, JoinBattleHeroElementCount, JoinBattleHeroWeaponTypeCount, JoinBattleHeroClassCount,
     DefenseBattleRemainHPRate)

class ActorTable;
class ClassTable;

struct StageMissionData {
    eStageMissionType MissionType = eStageMissionType::None;
    int32_t Value1 = 0;  // how many, or which hero, element, weapon type or class
    int32_t Value2 = 0;  // how many of those

    // As the player reads it.
    std::string GetName(const ActorTable& actors, const ClassTable& classes) const;

    FIELDS(MissionType, Value1, Value2)
};

struct StageFixRewardInfo {
    int32_t Score = 0;
    bool IsClear = false;
    std::vector<ItemInfo> Rewards;

    FIELDS(Score, IsClear, Rewards)
};

// A hero that a stage brings along, in place of the player's own.
struct StageFixActorData {
    int32_t Group = 0;
    int32_t Grade = 6;
    int32_t Level = 0;

    FIELDS(Group, Grade, Level)
};

struct StageWeakPointData {
    std::string Icon;
    std::string Explain;

    FIELDS(Icon, Explain)
};

struct StageDefenseData {
    float Time = 0;           // seconds to hold out
    int32_t ObjectIndex = 0;  // the actor to defend
    int32_t RewardPoint = 0;

    FIELDS(Time, ObjectIndex, RewardPoint)
};

struct StageData : CommonStageData {
    std::vector<int32_t> BattleWaves;
    ItemInfo ReqItemInfo;
    std::vector<StageFixRewardInfo> StageFixRewards;  // by rising score
    std::vector<ItemInfo> Rewards;
    std::string Address;
    std::vector<int32_t> LevelControls;
    int32_t RecommendBattlePoint = 0;
    int32_t PreTalk = 0;
    int32_t AfterTalk = 0;
    bool IsTutorial = false;
    bool IsCharacterStory = false;
    bool IsRanking = false;
    std::vector<StageMissionData> MissionDatas = std::vector<StageMissionData>(3);
    ItemInfo Mission1Reward;
    ItemInfo Mission2Reward;
    ItemInfo Mission3Reward;
    std::string Name;
    std::string BossName;
    std::vector<std::string> BossUIAddresses;
    std::vector<StageWeakPointData> WeakPointDatas;
    std::vector<std::string> Monsters;
    std::string TipTeacher;
    std::string TipExplain;
    std::vector<StageFixActorData> FixActorDatas;  // by deck slot; empty: the player's own heroes
    eStageType StageType = eStageType::Normal;
    StageDefenseData DefenseData;

    FIELDS_OF(CommonStageData, BattleWaves, ReqItemInfo, Column(StageFixRewards, "StageFixReward[1]"),
              Column(Rewards, "Reward[1]"), Address, LevelControls, RecommendBattlePoint, PreTalk, AfterTalk,
              IsTutorial, IsCharacterStory, IsRanking, Column(MissionDatas, "Mission[1]"), Mission1Reward,
              Mission2Reward, Mission3Reward, Name, BossName, Column(BossUIAddresses, "BossUIAddress"),
              Column(WeakPointDatas, "WeakPoint"), Monsters, TipTeacher, TipExplain,
              Column(FixActorDatas, "FixActors"), StageType, DefenseData)
};
class StageTable : public BaseTable<StageData> {};

ENUM(eBattleWaveWinCondition, int32_t, None = 0, AllDie, Time, BossDie)

struct BattleWaveData {
    int32_t Index = 0;
    std::string Name;
    int32_t EnemyRegenGroup = 0;
    float LimitTime = 0;  // seconds; below 1 there is none
    eBattleWaveWinCondition BattleWaveWinCondition = eBattleWaveWinCondition::None;
    float BattleWaveWinConditionValue1 = 0;
    int32_t Teacher = 0;
    int32_t CameraOrthoSize = 0;
    // Added to the rates of what the wave spawns.
    float MaxHPRateCorrectFactor = 0;
    float AttackRateCorrectFactor = 0;
    float MovePowerRateCorrectFactor = 0;
    float BossMaxHPRateCorrectFactor = 0;
    float BossAttackRateCorrectFactor = 0;
    float BossMovePowerRateCorrectFactor = 0;

    FIELDS(Index, Name, EnemyRegenGroup, LimitTime, BattleWaveWinCondition, BattleWaveWinConditionValue1, Teacher,
           CameraOrthoSize, MaxHPRateCorrectFactor, AttackRateCorrectFactor, MovePowerRateCorrectFactor,
           BossMaxHPRateCorrectFactor, BossAttackRateCorrectFactor, BossMovePowerRateCorrectFactor)
};
class BattleWaveTable : public BaseTable<BattleWaveData> {};

ENUM(eEnemyRegenType, int32_t, None = 0, HeroCircle, HeroAround, SpotRegen, Boss, MapBox, DefenseObjectCircle,
     DefenseObjectAround)

// When, where and how many units a spawner makes. Times are seconds, angles degrees clockwise from straight up.
struct SpotRegenData {
    float StartTime = 0;
    int32_t TotalRegenCount = 0;  // below 1: no end
    float DueTime = 0;            // until the first spawn; 0: it comes after PeriodTime
    float PeriodTime = 0;
    int32_t SpotIndex = 0;
    float RangeMin = 0;  // for a MapBox the rows and, below, the columns
    float RangeMax = 0;
    float AngleMin = 0;
    float AngleMax = 0;
    int32_t ActorIndex = 0;
    int32_t RegenCount = 1;  // units of one spawn

    FIELDS(StartTime, TotalRegenCount, DueTime, PeriodTime, SpotIndex, RangeMin, RangeMax, AngleMin, AngleMax,
           ActorIndex, RegenCount)
};

// One spawner. A wave starts those of its group.
struct EnemyRegenData : SpotRegenData {
    int32_t Index = 0;
    int32_t Group = 0;
    eEnemyRegenType EnemyRegenType = eEnemyRegenType::None;

    // Only these store the rest.
    bool IsSpawning() const {
        return EnemyRegenType != eEnemyRegenType::None && size_t(EnemyRegenType) < EnumCount<eEnemyRegenType>;
    }
    void ReadTail(ByteReader& from);
    void WriteTail(ByteWriter& to) const;

    FIELDS(Index, Group, EnemyRegenType, OnlyColumns(StartTime), OnlyColumns(TotalRegenCount),
           OnlyColumns(DueTime), OnlyColumns(PeriodTime), OnlyColumns(SpotIndex), OnlyColumns(RangeMin),
           OnlyColumns(RangeMax), OnlyColumns(AngleMin), OnlyColumns(AngleMax), OnlyColumns(ActorIndex),
           OnlyColumns(RegenCount))
};
class EnemyRegenTable : public GroupTable<EnemyRegenData> {};

ENUM(eStageLevelControlType, int32_t, None = 0, IncreaseNormalEmemyHpRate, IncreaseNormalEmemyMovePowerRate,
     IncreaseBossHpRate, IncreaseBossAttackRate, DecreaseGetManaRate, IncreaseEliteEmemyHpRate, LimitSupporter)

// Something that the player may make harder for a better score, in up to three steps.
struct StageLevelControlData {
    int32_t Index = 0;
    std::string Name;
    eStageLevelControlType LevelControlType = eStageLevelControlType::None;
    float Value1 = -1;
    float ScoreFactor1 = 0;
    float Value2 = -1;
    float ScoreFactor2 = 0;
    float Value3 = -1;
    float ScoreFactor3 = 0;
    std::string IconSprite;

    FIELDS(Index, Name, LevelControlType, Value1, ScoreFactor1, Value2, ScoreFactor2, Value3, ScoreFactor3,
           IconSprite)
};
class StageLevelControlTable : public BaseTable<StageLevelControlData> {};
