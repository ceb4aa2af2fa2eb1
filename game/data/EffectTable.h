#pragma once

#include <cstdint>
#include <string>

#include "engine/base/math/Decimal.h"
#include "game/data/SkillKinds.h"
#include "game/data/base/BaseTable.h"

struct ClassData;
struct CurriculumData;
struct EquipData;
struct IntensiveMajorData;

// One thing that a skill does to a unit: a hit, a heal, a change for some time. What the factors mean depends on
// the type.
struct EffectData {
    int32_t Index = 0;  // 0 for those made while playing
    eSkillEffectType EffectType{};
    Decimal EffectFactor;
    Decimal EffectFactor2;
    Decimal EffectFactor3;
    float UpkeepTime = 0;  // seconds that it lasts
    float PeriodTime = 0;  // seconds between two of its acts
    float DueTime = 0;     // seconds before the first
    std::string Address;
    int32_t AddressPoolCount = 0;
    std::string FXAddress;
    std::string FXPosition;  // a named point of the body
    bool IsFXLoop = false;   // all effects with this visual share one on a unit
    std::string AddressHit;
    int32_t AddressHitPoolCount = 0;
    Vec2 HitPosition{0.5f, 0.5f};
    std::string Sfx;
    std::string Explain;
    std::string DiffExplain;

    // Copies of an effect, grown with the level of what grants it. Equipment starts to grow at level 2, as gems
    // and cards do; the courses of the academy at level 1.
    static EffectData ToBuildEffectData(const EffectData& origin, int level, Decimal levelFactor1,
                                        Decimal levelFactor2);
    static EffectData ToBuildEffectData(const EffectData& origin, const EquipData& equip, int level);
    static EffectData ToBuildEffectData(const EffectData& origin, const CurriculumData& curriculum, int level);
    static EffectData ToBuildEffectData(const EffectData& origin, const ClassData& attended, int level);
    static EffectData ToBuildEffectData(const EffectData& origin, const IntensiveMajorData& major, int level);
    // With all factors multiplied.
    static EffectData ToBuildEffectData(const EffectData& origin, Decimal multiFactor);
    static EffectData ToEquipBaseEffect(const EffectData& origin, Decimal factor1, Decimal factor2,
                                        Decimal factor3);

    // The single hit of an effect that goes on hurting.
    static EffectData ToNormalDamageData(const EffectData& origin);
    static EffectData GetFreezingData(float upkeepTime);
    static EffectData GetSuperArmorData(float upkeepTime);
    static EffectData GetLockOnData(Decimal factor1, Decimal factor2, float upkeepTime, const EffectData& from);
    static EffectData GetEmberData(Decimal factor1, float upkeepTime, const EffectData& from);
    static EffectData GetAdditionalDamage(Decimal damage);

    FIELDS(Index, EffectType, EffectFactor, EffectFactor2, EffectFactor3, UpkeepTime, PeriodTime, DueTime, Address,
           AddressPoolCount, FXAddress, FXPosition, IsFXLoop, AddressHit, AddressHitPoolCount, HitPosition, Sfx,
           Explain, DiffExplain)
};
class EffectTable : public BaseTable<EffectData> {};
