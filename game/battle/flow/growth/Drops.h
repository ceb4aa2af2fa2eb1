#pragma once

#include <cstdint>

#include "engine/base/math/Math.h"

class BattleController;
class BattleDropItemInfo;
class BattleUnitInfo;
struct ItemData;

// The items that lie on the field: where they come from, and what they do for who picks them up.
class Drops {
public:
    explicit Drops(BattleController& battle) : _battle(battle) {}

    void SetStageStartDropItems();
    void DropItemByDie(const BattleUnitInfo& enemy);
    // It stays for so many seconds; with 0 or less, until it is picked up. Nothing once the last boss is dead.
    BattleDropItemInfo* DropItem(const ItemData& item, Vec2 place, float upkeepTime = -1);
    // One prize of a random box, if it has any.
    void DropFromBox(int32_t boxGroup, Vec2 place, float upkeepTime = -1);

    // It flies to the picker and acts when it arrives. False when somebody else was first.
    bool PickUp(BattleUnitInfo& picker, BattleDropItemInfo& item);
    void Attract(BattleUnitInfo& picker, float radius);  // picks up all that lie nearer than that

private:
    void Arrive(BattleUnitInfo& picker, BattleDropItemInfo& item);
    void Apply(BattleUnitInfo& picker, const ItemData& item);

    BattleController& _battle;
};
