#pragma once

#include "game/battle/core/bases/UpkeepEffect.h"

// One type of lasting effects, as effect rows name it. All but the name may be left out:
//
//     static constexpr UpkeepKind kinds[] = {
//         {.Name = "CorrectAbilityRateOnlyOneUpkeepEffect", .Gives = Rate, .OnlyOne = SameAbility},
//         {.Name = "ShieldUpkeepEffect", .Make = New<ShieldUpkeepEffect>}};
//     AddUpkeepKinds(kinds);
struct UpkeepKind {
    std::string_view Name;
    // Its share of a rebuild. It changes nothing else and calls nobody.
    void (*Gives)(const UpkeepEffect& it, AbilityBuild& to) = nullptr;
    // Asked at every rebuild: whether it gives to this unit.
    bool (*For)(const UpkeepEffect& it, const BattleUnitInfo& unit) = nullptr;
    // Asked once: whether it begins on this bearer at all.
    bool (*Admits)(const UpkeepEffect& it, const BattleUnitInfo& bearer) = nullptr;
    // Whether one that the target has already takes the new row, and its time begins anew, in place of a second.
    bool (*OnlyOne)(const UpkeepEffect& it, const EffectData& row) = nullptr;
    // Its Value, at every application and before the rebuild.
    Decimal (*Prepare)(const UpkeepEffect& it) = nullptr;
    // For one that acts by itself.
    std::shared_ptr<UpkeepEffect> (*Make)() = nullptr;
};

template <std::derived_from<UpkeepEffect> T>
std::shared_ptr<UpkeepEffect> New() {
    return std::make_shared<T>();
}

// The table must last.
void AddUpkeepKinds(std::span<const UpkeepKind> kinds);
const UpkeepKind* FindUpkeepKind(eSkillEffectType type);  // nothing for one that has none
