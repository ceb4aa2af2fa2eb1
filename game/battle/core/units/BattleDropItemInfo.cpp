/*
 * Runs the life of a dropped item, which ends by pickup or by time. IsGeted decides between the
 * two: once set, the timer no longer removes the item, even while it is flying.
 */
#include "game/battle/core/units/BattleDropItemInfo.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/data/ItemTable.h"

void BattleDropItemInfo::FirstBuild() {
    const auto expire = [this] {
        if (!IsGeted) Battle.RemoveDropItem(*this);
    };
    if (UpkeepTime > 0) After(UpkeepTime, Clock::Game, expire, Life);
}

BattleUnitView* BattleDropItemInfo::MakeView() { return Battle.Make<BattleUnitView>(DropItemData->Address); }

bool BattleDropItemInfo::ProcessGet(BattleUnitInfo& getter, std::function<void()> arrived) {
    if (IsGeted || IsDisposed()) return false;
    // Set before arrived can run, so a second pickup from within it is refused.
    IsGeted = true;
    if (View)
        View->FlyTo(getter, std::move(arrived));
    else
        arrived();
    return true;
}
