#pragma once

#include <cstdint>
#include <string>

#include "game/data/StatBonuses.h"
#include "game/data/base/BaseTable.h"

// Teachers speak in battles, join them with a skill, lead majors and serve as profile pictures.
struct TeacherData {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    std::string Portrait;
    std::string PortraitEnd;
    std::string PortraitFail;
    std::string BattleWaveStartMent;
    std::string BattleWaveEndMent;
    bool IsIntensiveMajorTeacher = false;
    int32_t RequiredIntensiveMajorLevel = 0;
    float IncreaseIntensiveMajorRewardRate = 0;
    int32_t MaxIntensiveMajorTime = 0;  // hours
    bool IsUseProfile = false;
    int32_t CombineSkillGroup = 0;  // 0: joins no battle
    int32_t ActorGroup = 0;

    // 0 normal, 1 at the end of a battle, 2 after a lost one.
    std::string GetPortrait(int which) const;

    FIELDS(Index, Name, Explain, Portrait, PortraitEnd, PortraitFail, BattleWaveStartMent, BattleWaveEndMent,
           IsIntensiveMajorTeacher, RequiredIntensiveMajorLevel, IncreaseIntensiveMajorRewardRate,
           MaxIntensiveMajorTime, IsUseProfile, CombineSkillGroup, ActorGroup)
};
class TeacherTable : public BaseTable<TeacherData> {};

struct TitleData : StatBonuses {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    int32_t TargetActorGroup = 0;

    FIELDS(Index, Name, Explain, TargetActorGroup, MaxHp, MovePower, AttackPhysicsMin, AttackPhysicsMax,
           AttackMagicalMin, AttackMagicalMax, CriticalChance, CriticalDamage, Penetration, DefensePhysicsRate,
           DefenseMagicalRate, ElementLevel, MaxMana, GetMana)
};
class TitleTable : public BaseTable<TitleData> {};
