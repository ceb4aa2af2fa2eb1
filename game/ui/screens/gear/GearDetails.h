#pragma once

#include "engine/base/Scope.h"

class UIController;
class UITooltipModel;
struct InventoryCellInfo;
struct Thing;

// Knows which popup shows which kind of gear: for the equip screen, and for the tooltip's buttons.
class GearDetails {
public:
    GearDetails(UIController& ui, UITooltipModel& tooltips);

    // A piece that the player owns, for the hero of that group.
    void Open(int32_t actorGroup, const InventoryCellInfo& cell);
    void OpenPreview(const Thing& thing);

private:
    void OpenToUse(const Thing& thing);

    UIController& _ui;
    Scope _life;
};
