#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/math/Decimal.h"
#include "game/data/ActorTypes.h"

class LobbyBattleController;
struct CharacterInfo;

// A hero's numbers at one moment.
struct HeroSnapshot {
    using Values = std::array<Decimal, size_t(eAbilityType::Last)>;

    int32_t Level = 0, BattlePoint = 0;
    eAttackType AttackType = eAttackType::Physics;
    Values Abilities;
    Values Base;  // without gear, cards and other bonuses
};
// A preview is built for the occasion, and so is a hero that the lobby lacks.
HeroSnapshot TakeSnapshot(LobbyBattleController& heroes, const std::shared_ptr<const CharacterInfo>& hero,
                          bool isDummy = false);

struct AbilityRow {
    eAbilityType AbilityType = eAbilityType::None;
    std::string Name, Value;
    std::string Gap;  // empty: none to speak of
};
// Each with what bonuses make of its base.
std::vector<AbilityRow> DetailRowsOf(const HeroSnapshot& hero);
// Each with what it has gained.
std::vector<AbilityRow> GainRowsOf(const HeroSnapshot& before, const HeroSnapshot& now);

// The icon of an ability in the SkillIconAtlas; "ERROR" for pace and mana, which have none.
std::string GetSprite(eAbilityType type);
// A number as text, with a plus unless it has a minus.
std::string WithSign(const std::string& number);
