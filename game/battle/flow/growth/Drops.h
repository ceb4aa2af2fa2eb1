#pragma once

#include "engine/base/Math.h"

class BattleController;
class BattleUnitInfo;
struct ItemData;

// The items that lie on the field.
class Drops {
public:
    explicit Drops(BattleController& battle) : _battle(battle) {}

    void SetStageStartDropItems();
    void DropItemByDie(const BattleUnitInfo& enemy);
    // It stays for so many seconds; with 0 or less, until it is picked up.
    void DropItem(const ItemData& item, Vec2 place, float upkeepTime = -1);

private:
    BattleController& _battle;
};
