/*
 * A SpecialActorGroup other than 0 decides alone, whatever the weapon type; 0 leaves it to the
 * type.
 */
#include "game/player/WeaponFit.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"

bool Fits(const EquipData& weapon, const ActorData& hero) {
    return weapon.SpecialActorGroup ? weapon.SpecialActorGroup == hero.Group
                                    : weapon.WeaponType == hero.WeaponType;
}
