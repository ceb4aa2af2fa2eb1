#pragma once

#include <limits>

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/UpkeepKind.h"

// What rows of kinds in all folders are made of.

// Gives: the first factor, added to a number of the build.
template <auto Field>
void Adds(const UpkeepEffect& it, AbilityBuild& to) {
    using Number = std::remove_reference_t<decltype(to.*Field)>;
    if constexpr (std::is_same_v<Number, float>)
        to.*Field += it.Data().EffectFactor.ToFloat();
    else if constexpr (std::is_integral_v<Number>)
        to.*Field += it.Data().EffectFactor.To();
    else
        to.*Field += it.Data().EffectFactor;
}

// Gives: the first factor, where none before it was larger.
template <auto Field>
void Largest(const UpkeepEffect& it, AbilityBuild& to) {
    to.*Field = std::max(to.*Field, it.Data().EffectFactor);
}

// Gives: a share of one term of the damage formula, worked out at every hit.
template <Factors HitFactors::* Term, Factors::Share Share>
void Shares(const UpkeepEffect& it, AbilityBuild& to) {
    (to.*Term).Add(it, Share);
}

// Gives: a mark of the build.
template <auto Field>
void Sets(const UpkeepEffect&, AbilityBuild& to) {
    to.*Field = true;
}

// For, Admits.
inline bool NoEnemy(const UpkeepEffect&, const BattleUnitInfo& unit) { return !unit.AsEnemy(); }

// Of a unit or of a hit.
template <bool Leads>
bool WhileLeading(const UpkeepEffect& it, const auto&) {
    const BattleHeroInfo* hero = it.Bearer().AsHero();
    return hero && hero->IsMainHero.Value() == Leads;
}

// OnlyOne: whatever its row says.
inline bool Always(const UpkeepEffect&, const EffectData&) { return true; }

// One more step on a stack, which never passes its cap: from below, or from above where both are negative. What
// another skill has stacked beyond that stays.
inline Decimal StackUp(Decimal stack, Decimal step, Decimal cap) {
    const Decimal next = step < 0 && cap < 0 ? std::max(stack + step, cap) : std::min(stack + step, cap);
    return step < 0 ? std::min(stack, next) : std::max(stack, next);
}

// An UpkeepTime for those that always see the end of the call that applies them.
inline constexpr float UntilNextFrame = std::numeric_limits<float>::min();

// First after the row's DueTime, then every PeriodTime.
inline void Tick(const EffectData& row, std::function<void()> tick, Scope& scope) {
    const auto begin = [period = row.PeriodTime, tick = std::move(tick), &scope] {
        Every(period, Clock::Game, [tick](int) { tick(); }, scope, FirstTick::AtOnce);
    };
    After(row.DueTime, Clock::Game, begin, scope);
}
