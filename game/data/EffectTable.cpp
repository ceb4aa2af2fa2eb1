/*
 * Builds effects at play time out of table rows or plain numbers. The overloads for equipment,
 * curricula, classes and majors only pick the growth factors and the number of steps, then hand
 * over to the one that does the sums. Others replace the factors outright or assemble a new effect
 * from a few fields. Each returns a new value and leaves its origin untouched, and all carry Index
 * 0, the mark of an effect that is no table row.
 */
#include "game/data/EffectTable.h"

#include "game/data/AcademyTables.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"

EffectData EffectData::ToBuildEffectData(const EffectData& origin, int level, Decimal levelFactor1,
                                         Decimal levelFactor2) {
    // Levels below the first count as no growth, so an effect never shrinks under its origin's
    // factors through a negative level.
    const Decimal steps = std::max(level, 0);
    EffectData built = origin;
    built.Index = 0;
    // The first factor of a flat correction names the ability that it corrects.
    if (origin.EffectType != eSkillEffectType::CorrectAbilityUpkeepEffect)
        built.EffectFactor += steps * levelFactor1;
    // Growth is added, not multiplied: a factor of 0 with 0.2 a step is 2 after ten steps.
    // EffectFactor3 does not grow with the level.
    built.EffectFactor2 += steps * levelFactor2;
    return built;
}

EffectData EffectData::ToBuildEffectData(const EffectData& origin, const EquipData& equip, int level) {
    // Level 1 equipment has the plain effect, so level 11 means ten steps. The overloads below
    // pass the level as it is and grow from level 1 on.
    return ToBuildEffectData(origin, level - 1, equip.BaseEffectLevelFactor, equip.BaseEffectLevelFactor2);
}

EffectData EffectData::ToBuildEffectData(const EffectData& origin, const CurriculumData& curriculum, int level) {
    return ToBuildEffectData(origin, level, curriculum.BaseEffectLevelFactor, curriculum.BaseEffectLevelFactor2);
}

EffectData EffectData::ToBuildEffectData(const EffectData& origin, const ClassData& attended, int level) {
    return ToBuildEffectData(origin, level, attended.BaseEffectLevelFactor, attended.BaseEffectLevelFactor2);
}

EffectData EffectData::ToBuildEffectData(const EffectData& origin, const IntensiveMajorData& major, int level) {
    return ToBuildEffectData(origin, level, major.BaseEffectLevelFactor, major.BaseEffectLevelFactor2);
}

EffectData EffectData::ToBuildEffectData(const EffectData& origin, Decimal multiFactor) {
    return ToEquipBaseEffect(origin, origin.EffectFactor * multiFactor, origin.EffectFactor2 * multiFactor,
                             origin.EffectFactor3 * multiFactor);
}

// Sets the three factors as given and keeps the times, visuals and texts of the origin.
EffectData EffectData::ToEquipBaseEffect(const EffectData& origin, Decimal factor1, Decimal factor2,
                                         Decimal factor3) {
    EffectData built = origin;
    built.Index = 0;
    built.EffectFactor = factor1;
    built.EffectFactor2 = factor2;
    built.EffectFactor3 = factor3;
    return built;
}

EffectData EffectData::ToNormalDamageData(const EffectData& origin) {
    // What is not named here falls back to its default: no times, no lasting visual, no sound, and
    // zero for the second and third factors. Designated initialisers must follow the order of the
    // fields in EffectData.
    return {.EffectType = eSkillEffectType::NormalDamage,
            .EffectFactor = origin.EffectFactor,
            .Address = origin.Address,
            .AddressPoolCount = origin.AddressPoolCount,
            .AddressHit = origin.AddressHit,
            .AddressHitPoolCount = origin.AddressHitPoolCount,
            .HitPosition = origin.HitPosition};
}

EffectData EffectData::GetFreezingData(float upkeepTime) {
    // No factors are set; the type and its duration are all that describes the freeze.
    return {.EffectType = eSkillEffectType::FreezingUpkeepEffect,
            .UpkeepTime = upkeepTime,
            .FXAddress = "FX_CrowdControl_Freeze",
            .IsFXLoop = true};
}

EffectData EffectData::GetSuperArmorData(float upkeepTime) {
    return {.EffectType = eSkillEffectType::SuperArmorUpkeepEffect,
            .UpkeepTime = upkeepTime,
            .FXAddress = "FX_SuperArmor",
            .IsFXLoop = true};
}

EffectData EffectData::GetLockOnData(Decimal factor1, Decimal factor2, float upkeepTime, const EffectData& from) {
    // The visual comes from the effect that causes the mark, while factors and time come from the
    // caller.
    return {.EffectType = eSkillEffectType::LockOnUpkeepEffect,
            .EffectFactor = factor1,
            .EffectFactor2 = factor2,
            .UpkeepTime = upkeepTime,
            .FXAddress = from.FXAddress,
            .FXPosition = from.FXPosition,
            .IsFXLoop = from.IsFXLoop};
}

EffectData EffectData::GetEmberData(Decimal factor1, float upkeepTime, const EffectData& from) {
    return {.EffectType = eSkillEffectType::EmberUpkeepEffect,
            .EffectFactor = factor1,
            .UpkeepTime = upkeepTime,
            .FXAddress = from.FXAddress,
            .FXPosition = from.FXPosition,
            .IsFXLoop = from.IsFXLoop};
}

EffectData EffectData::GetAdditionalDamage(Decimal damage) {
    // Carries a bare amount of damage, without visual or duration.
    return {.EffectType = eSkillEffectType::AdditionalDamage, .EffectFactor = damage};
}
