#pragma once

#include <span>
#include <string_view>

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"
#include "game/data/SkillKinds.h"

struct EffectData;

// One type of effects that act at once, as effect rows name it:
//
//     static constexpr InstantKind kinds[] = {{"GetMana", Helps<GetMana>}, {"ShakeCamera", ShakeCamera}};
//     AddInstantKinds(kinds);
struct InstantKind {
    std::string_view Name;
    void (*Process)(const SkillContext& it, const BattleTarget& target, const EffectData& row);  // from it.Owner
    bool TellsItself = false;  // that it was applied; or the lasting effect that it gives does
};

// The table must last.
void AddInstantKinds(std::span<const InstantKind> kinds);
const InstantKind* FindInstantKind(eSkillEffectType type);  // nothing for one that lasts, or has none
