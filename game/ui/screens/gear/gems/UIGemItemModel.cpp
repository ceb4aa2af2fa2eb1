/*
 * Prepares what the screen of a single gem shows and opens the crafting screen from it.
 * ShowAccount gathers the level, the weapon and whether crafting is offered into one CellInfo.
 */
#include "game/ui/screens/gear/gems/UIGemItemModel.h"

#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/screens/gear/gems/UIGemItemLevelUpModel.h"

// A preview gets a record of its own, made just for this screen and marked as info only. The
// record keeps a pointer to the data, so preview must outlive it.
UIGemItemModel::Showing::Showing(const GemData& preview) : Showing(std::make_shared<GemInfo>(), true) {
    Info->DataIndex = preview.Index;
    Info->Data = &preview;
}

void UIGemItemModel::ShowAccount(Showing& it) {
    const auto weapon = _player.Items->GetEquipInfo(it.Info->EquipUniqueIndex);
    it.GemCellInfo = CellInfo{it.Info->Level, weapon ? weapon->Data : nullptr,
                              !it.IsOnlyInfo && it.Info->Level < GemInfo::GetMaxLevel()};
}

void UIGemItemModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_LevelUp) _ui.Open<UIGemItemLevelUpModel>(it.Info);
}
