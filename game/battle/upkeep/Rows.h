#pragma once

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

// Gives: a mark of the build.
template <auto Field>
void Sets(const UpkeepEffect&, AbilityBuild& to) {
    to.*Field = true;
}

// One more step on a stack, which never passes its cap: from below, or from above where both are negative.
inline Decimal StackUp(Decimal stack, Decimal step, Decimal cap) {
    return step < 0 && cap < 0 ? std::max(stack + step, cap) : std::min(stack + step, cap);
}
