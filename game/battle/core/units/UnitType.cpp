/*
 * Turns a unit's type into physics layers: the one it lies on and those its skills reach.
 */
#include "game/battle/core/units/UnitType.h"

#include "engine/scene/Template.h"

int UnitType2Layer(eUnitType type) {
    if (IsEnemySide(type)) return std::max(LayerNumber("Enemy"), 0);
    if (IsHeroSide(type)) return std::max(LayerNumber(type == eUnitType::Hero ? "Hero" : "HeroSummon"), 0);
    return 0;
}

LayerMask GetEnemyLayerMask(eUnitType owner) {
    if (IsHostile(owner, eUnitType::Enemy)) return {"Enemy", "EnemyBoss"};
    // Enemies and the field owner end here; drops reach nothing.
    if (IsHostile(owner, eUnitType::Hero)) return {"Hero", "HeroSummon"};
    return {};
}
