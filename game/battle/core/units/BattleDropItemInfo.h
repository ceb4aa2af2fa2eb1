#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

struct ItemData;

// An item that lies on the field until somebody picks it up or its time is over.
class BattleDropItemInfo : public BattleUnitInfo {
public:
    using BattleUnitInfo::BattleUnitInfo;

    // Set before FirstBuild.
    const ItemData* DropItemData = nullptr;
    float UpkeepTime = 0;  // seconds; 0 or less is until it is picked up

    bool IsGeted = false;
    // Its view flies it to the getter, then it has arrived. False, and nothing happens, for all but the first.
    bool ProcessGet(BattleUnitInfo& getter, std::function<void()> arrived);

    BattleDropItemInfo* AsDropItem() override { return this; }
    void FirstBuild() override;

protected:
    BattleUnitView* MakeView() override;
};
