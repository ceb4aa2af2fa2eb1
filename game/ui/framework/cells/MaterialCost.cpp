/*
 * Pairs the amount of an item that a step needs with what the player holds, and shows both.
 */
#include "game/ui/framework/cells/MaterialCost.h"

#include "engine/base/Services.h"
#include "engine/ui/Button.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"

MaterialCost CostIn(int32_t item, int32_t needed) {
    // Held is counted once, here; after the items change, a new cost is needed.
    return {item, Service<PlayerDataManager>().Items->GetItemCount(item), needed};
}

void ShowCost(const MaterialCost& cost, UIReqItemSlotCell& cell) {
    cell.Setup(Service<ItemTable>().Find(cost.Item), cost.Held, cost.Needed);
}

void ShowCost(const MaterialCost& cost, UIReqItemSlotCell& cell, Button& button) {
    ShowCost(cost, cell);
    button.Off = !cost.IsEnough();
}
