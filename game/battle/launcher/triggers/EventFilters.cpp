/*
 * Tests a battle event's units and damage against flags from a template. The type and grade
 * filters pass on one matching flag, the owner and damage filters need every flag asked for, and a
 * unit filter of 0 passes even without a unit.
 */
#include "game/battle/launcher/triggers/EventFilters.h"

#include "game/battle/core/CommonBattleController.h"

namespace {

template <class Flags>
bool Asks(Flags flags, Flags flag) {
    return int32_t(flags) & int32_t(flag);
}

}  // namespace

bool Fits(eUnitTypeFlag flags, const BattleUnitInfo* unit) {
    return flags == eUnitTypeFlag::None || (unit && IsContainFlag(flags, unit->UnitType));
}

bool Fits(eActorGradeFlag flags, const BattleUnitInfo* unit) {
    return flags == eActorGradeFlag::None || (unit && IsContainFlag(flags, unit->Data->ActorGrade));
}

bool Fits(eBattleEventOwnerTypeFlag flags, const BattleUnitInfo* unit, const SkillContext& it) {
    using enum eBattleEventOwnerTypeFlag;
    if (flags == None) return true;
    if (!unit) return false;
    // With 5, SkillOwner and MainHero together, the unit must be the owner and the owner must
    // lead.
    if (Asks(flags, SkillOwner) && unit != it.Owner) return false;
    if (Asks(flags, SkillOwnerTeam) && !IsEqualTeam(unit->UnitType, it.Owner->UnitType)) return false;
    return !Asks(flags, MainHero) || it.Owner == it.Battle->HeroInfo.Value();
}

bool Fits(eDamageFlag flags, DamageInfo damage) {
    return (!Asks(flags, eDamageFlag::Critical) || damage.IsCritical) &&
           (!Asks(flags, eDamageFlag::IgnoreShield) || damage.IsIgnoreShield);
}
