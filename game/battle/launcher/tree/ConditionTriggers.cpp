/*
 * Answers from how things stand at the moment of asking. Condition turns the bool of Holds into a
 * count of 1 or 0, so a no ends the trigger list, and a yes leaves the larger count of an event
 * trigger before it as it was. Comparison adds one rule for comparing numbers, also missing ones,
 * on which the checks of levels, flags and health build. LNTForceCount asks nothing and replaces
 * the count instead. AddConditionTriggers enters the kinds in the table under the names that
 * templates use.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/launcher/tree/LNTrigger.h"
#include "game/battle/launcher/tree/LauncherExpress.h"
#include "game/core/CRandom.h"

ENUM(eCompareType, int32_t, Equal = 0, LessthanEqual, GreaterthanEqual, Diff)

namespace {

// Asks how things stand now, and never waits.
struct Condition : LNTrigger {
    TriggerCount Process(LauncherExpress& tree) final { return Holds(tree, tree.Context); }
    virtual bool Holds(const LauncherExpress& tree, const SkillContext& it) const = 0;
};

struct LNTRandomChance final : Condition {
    float ApplyChance = 0;  // 0 is always
    FIELDS_OF(LNTrigger, ApplyChance)

    bool Holds(const LauncherExpress&, const SkillContext&) const override {
        // A chance above 0 is drawn once in each pass through a list: while a later trigger waits,
        // TriggerWalk goes on from there and doesn't draw again. With 0.25 a draw of 0.2 passes
        // and one of 0.3 fails.
        return ApplyChance <= 0 || CRandom.Range(0.f, 1.f) <= ApplyChance;
    }
};

// Its count takes the place of what those before it have counted.
struct LNTForceCount final : LNTrigger {
    int32_t Count = 1;
    FIELDS_OF(LNTrigger, Count)

    TriggerCount Process(LauncherExpress&) override { return Count; }
    // Without this TriggerWalk would keep the larger count: after 3 hits a Count of 1 would still
    // give 3 runs.
    bool ForcesItsCount() const override { return true; }
};

struct LNTOwnerIsMainHero final : Condition {
    bool IsMainHero = true;
    FIELDS_OF(LNTrigger, IsMainHero)

    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        // An owner that is no hero fails whichever way IsMainHero is set.
        return it.Owner->AsHero() && it.Owner->AsHero()->IsMainHero == IsMainHero;
    }
};

struct LNTGlobalQTE final : Condition {
    bool Holds(const LauncherExpress&, const SkillContext& it) const override { return it.Battle->IsValidQTE(); }
};

// These two ask that the weapon is free.
struct LNTMainWeaponUsingState final : Condition {
    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        return !it.Owner->GetUseWeaponStatus();
    }
};

struct LNTExWeaponUsingState final : Condition {
    std::string ExtraWeaponAddress;
    FIELDS_OF(LNTrigger, ExtraWeaponAddress)

    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        const WeaponView* weapon = it.Owner->GetWeapon(ExtraWeaponAddress);
        // A weapon that the owner doesn't have counts as not free.
        return weapon && !weapon->IsUse;
    }
};

// --- Comparisons ---

struct Comparison : Condition {
    eCompareType CompareType = eCompareType::Equal;
    FIELDS_OF(LNTrigger, CompareType)

    // What is missing differs, and is nothing else.
    bool Compare(std::optional<double> value, double with) const {
        // An empty optional equals no number, so Equal fails and Diff passes. The other two test
        // it first, because the standard ranks an empty optional below every number and a bare <=
        // would pass.
        switch (CompareType) {
        case eCompareType::Equal: return value == with;
        case eCompareType::LessthanEqual: return value && *value <= with;
        case eCompareType::GreaterthanEqual: return value && *value >= with;
        case eCompareType::Diff: return value != with;
        }
        return false;
    }
};

struct LNTBattleSkillLevelCheck final : Comparison {
    int32_t Level = 0;
    FIELDS_OF(Comparison, Level)

    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        // A level of 0 passes no comparison, not even GreaterthanEqual with 0.
        return it.Skill->BattleLevel > 0 && Compare(it.Skill->BattleLevel, Level);
    }
};

template <bool IsGlobal>
struct FlagCheck final : Comparison {
    std::string Key;
    int32_t CheckValue = 0;
    FIELDS_OF(Comparison, Key, CheckValue)

    bool Holds(const LauncherExpress& tree, const SkillContext& it) const override {
        // A flag that the tree has never set, or has removed, is empty here: Equal with 0 fails on
        // it, and Diff passes.
        return Compare(IsGlobal ? it.Battle->GetFlag(Key) : tree.GetFlag(Key), CheckValue);
    }
};

struct LNTOwnerGradeCheck final : Comparison {
    int32_t CheckValue = 0;
    FIELDS_OF(Comparison, CheckValue)

    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        return Compare(it.Owner->Data->Level, CheckValue);
    }
};

struct LNTMainHeroRemainHPRateCheck final : Comparison {
    float CheckValue = 0;  // from 0 to 1
    FIELDS_OF(Comparison, CheckValue)

    bool Holds(const LauncherExpress&, const SkillContext& it) const override {
        const BattleUnitInfo* hero = it.Battle->HeroInfo;
        // Without a hero, or with a MaxHp of 0, even Diff fails, and nothing is divided by zero.
        // 30 of 120 gives 0.25, which passes LessthanEqual with 0.3.
        return hero && hero->MaxHp > 0 && Compare(double(hero->Hp) / double(hero->MaxHp), CheckValue);
    }
};

}  // namespace

void AddConditionTriggers(NameTable<LNTrigger>& kinds) {
    kinds.Add({
        Entry<LNTRandomChance, LNTrigger>("LNTRandomChance"),
        Entry<LNTForceCount, LNTrigger>("LNTForceCount"),
        Entry<LNTOwnerIsMainHero, LNTrigger>("LNTOwnerIsMainHero"),
        Entry<LNTGlobalQTE, LNTrigger>("LNTGlobalQTE"),
        Entry<LNTMainWeaponUsingState, LNTrigger>("LNTMainWeaponUsingState"),
        Entry<LNTExWeaponUsingState, LNTrigger>("LNTExWeaponUsingState"),
        Entry<LNTBattleSkillLevelCheck, LNTrigger>("LNTBattleSkillLevelCheck"),
        Entry<FlagCheck<false>, LNTrigger>("LNTFlagCheck"),
        Entry<FlagCheck<true>, LNTrigger>("LNTGlobalFlagCheck"),
        Entry<LNTOwnerGradeCheck, LNTrigger>("LNTOwnerGradeCheck"),
        Entry<LNTMainHeroRemainHPRateCheck, LNTrigger>("LNTMainHeroRemainHPRateCheck"),
    });
}
