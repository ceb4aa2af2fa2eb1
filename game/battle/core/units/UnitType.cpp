#include "game/battle/core/units/UnitType.h"

#include "engine/scene/Template.h"

namespace {

LayerMask MaskOfLayer(std::string_view name) {
    const int layer = LayerNumber(name);
    return LayerMask(layer < 0 ? 0u : 1u << layer);
}

}  // namespace

int UnitType2Layer(eUnitType type) {
    if (IsEnemySide(type)) return std::max(LayerNumber("Enemy"), 0);
    if (IsHeroSide(type)) return std::max(LayerNumber(type == eUnitType::Hero ? "Hero" : "HeroSummon"), 0);
    return 0;
}

LayerMask GetEnemyLayerMask(eUnitType owner) {
    if (IsHostile(owner, eUnitType::Enemy)) return MaskOfLayer("Enemy") | MaskOfLayer("EnemyBoss");
    if (IsHostile(owner, eUnitType::Hero)) return MaskOfLayer("Hero") | MaskOfLayer("HeroSummon");
    return {};
}
