#pragma once

#include "game/battle/core/abilities/Abilities.h"
#include "game/battle/core/abilities/Factors.h"

// What effects make of any unit. Of several that are named here, the last one counts unless it says otherwise.
struct UnitStates {
    bool IsFreezing = false;
    bool IsCantMove = false;
    bool IsSuperArmor = false;
    bool IsTransformation = false;       // heroes only
    bool IsPriorityElementType = false;  // heroes only
    UpkeepEffect* Sleep = nullptr;       // enemies only, whom it holds still; the first one
    UpkeepEffect* DelayDie = nullptr;
};

// What effects make of a hero: sums, unless it says otherwise.
struct HeroStatus {
    int32_t SpecialSkillLevelUp = 0;
    int32_t PassiveSkillLevelUp = 0;
    int32_t PartyPassiveSkillLevelUp = 0;
    int32_t OnFieldSkillLevelUp = 0;

    // Shares by which cooldowns grow; -0.2 is a fifth shorter. The first two include the party's.
    float CorrectAllSkillPeriodTimeRate = 0;
    float CorrectBattleChangeCooltimeRate = 0;
    void AddCorrectSkillPeriodTimeRate(int32_t skillGroup, float rate) { _periods.push_back({skillGroup, rate}); }
    float CorrectSkillPeriodTimeRate(int32_t skillGroup) const;

    float FreezingTrigger = 0;  // the chance that a freezing hit freezes
    Decimal FreezingCriticalDamage;
    Decimal CorrectFreezingTimeRate;
    float CorrectStatusChanceValue = 0;

    Decimal EmberEnchant;     // the largest
    Decimal EmberBombFactor;  // the largest
    bool IsEmberBombAllCritical = false;

    Decimal LockOnDamage;
    Decimal AdditionalDamage;  // a second hit, as a share of the first
    Decimal HPRecoveryBonusRate;
    Decimal DecreaseShockDamageRate;
    Decimal AngelizationEnchantFactor1;  // the last
    Decimal AngelizationEnchantFactor2;

    int32_t MinMana = 0;
    bool IsBlockGetMana = false;
    bool IsConfusion = false;  // it walks the other way
    bool IsMERApplySkillEffectFullTargetCount = false;
    UpkeepEffect* Relife = nullptr;            // the last that has not been tried
    UpkeepEffect* CrocellNightMist = nullptr;  // the first

    // The key belongs to the effect that gives it.
    void AddGlobalFlagFactor(std::string_view key, float factor) { _flags.push_back({key, factor}); }
    float GetGlobalFlagFactor(std::string_view key) const;  // 1 + their sum

private:
    template <class Key>
    struct Share {
        Key Of;
        float Rate;
    };
    SmallList<Share<int32_t>, 12> _periods;
    SmallList<Share<std::string_view>, 2> _flags;
};

// What effects make of an enemy.
struct EnemyStatus {
    int32_t Ember = 0;                          // stacks
    const SkillData* EmberSkillData = nullptr;  // of the last of them
    BattleUnitInfo* EmberCaster = nullptr;      // stays when they are gone
    BattleUnitInfo* Aggro = nullptr;            // the first; elites and bosses ignore it
    Decimal AttackerGetManaBonusRate;
    float CorrectStatusChance = 0;  // added to the chance that freezing or sleep takes hold
};

// One rebuild of one unit. Each of its effects gives to this, in the order in which they came; then the unit takes
// what its kind knows. The field owner's Flat and Rate are given once more for each hero.
struct AbilityBuild : UnitStates, HeroStatus, EnemyStatus, HitFactors {
    explicit AbilityBuild(const BattleUnitInfo& unit) : Unit(unit) {}

    const BattleUnitInfo& Unit;  // with the numbers of its last rebuild

    // An ability becomes (what the unit has by itself + Flat) x (1 + Rate).
    Decimal& Flat(eAbilityType type) { return _flat[type]; }
    Decimal& Rate(eAbilityType type) { return _rate[type]; }

    Decimal AdditionalDamageByElementLv;  // a hero's AdditionalDamage for each of its element levels
    Decimal MinManaByMax;                 // a hero's MinMana as a share of its MaxMana: the largest

private:
    Abilities _flat, _rate;
};
