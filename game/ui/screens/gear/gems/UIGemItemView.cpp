/*
 * Draws a single gem. The icon and the name come from its data and are set once, while the rest is
 * drawn again with each new CellInfo.
 */
#include "game/ui/screens/gear/gems/UIGemItemView.h"

#include "engine/base/Services.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIGemItemView::Initialize(UIGemItemModel::Showing& it) {
    GemSlotCell->Setup(it.Info->Data);
    TextName->SetKey(it.Info->Data->Name);
    it.GemCellInfo.Subscribe([this, &it](const UIGemItemModel::CellInfo& cell) { ShowGem(*it.Info, cell); },
                             it.Life);
}

// Level and weapon come from the cell, but the battle points are read from the gem itself.
void UIGemItemView::ShowGem(const GemInfo& gem, const UIGemItemModel::CellInfo& cell) {
    TextLevel->Set(LevelText(cell.Level));
    TextBP->Set(PowerText(gem.GetBattlePoint()));
    // The effect depends on the weapon that the gem sits in. A free gem passes null here, and the
    // weapon's icon below is hidden.
    TextOption->Set(Service<ExplainGetter>().Get(gem.Data->In(cell.OwnerEquipItem), cell.Level));
    RectTEquipItem->SetActive(cell.OwnerEquipItem);
    if (cell.OwnerEquipItem) ImageEquipItem->ShowIcon("EquipIconAtlas", cell.OwnerEquipItem->IconSprite);
    ButtonLevelUp->SetActive(cell.IsVisibleButtonLevelUp);
}
