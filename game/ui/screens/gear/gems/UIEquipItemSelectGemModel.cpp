/*
 * Runs the choice of a gem for one socket, from the colour tabs to the request. A tab fills the
 * list through GemsOf, a tap on a row sets Selected, and On sends the selected gem to the server.
 * Selected lives apart from the rows, so it outlasts a change of tab, and GemsOf marks the row
 * again when its colour comes back. ShowAccount rebuilds the list from the player's items and
 * drops a choice that no longer fits.
 */
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemModel.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

void UIEquipItemSelectGemModel::WhenOpenView(Showing& it) {
    it.TabInfos = std::vector<TabCellInfo>{{eGemColor::Red, "Orb_Sword"},
                                           {eGemColor::Blue, "Orb_Staff"},
                                           {eGemColor::Green, "Orb_Bow"},
                                           {eGemColor::Yellow, "Orb_Spear"},
                                           {eGemColor::Purple, "Orb_Gun"}};
    ShowTab(it, it.TabInfos[0]);
    it.TabInfos.WhenTapped = [this, &it](const TabCellInfo& tab) { ShowTab(it, tab); };
    it.GemCellInfos.WhenTapped = [&it](const CellInfo& row) {
        // A tap on the selected row takes the choice back. Both this line and the next read
        // IsSelect as it was before the tap, so the rows have to change last.
        it.Selected = row.IsSelect ? nullptr : row.Info;
        if (row.IsSelect)
            it.GemCellInfos.SelectNone();
        else
            it.GemCellInfos.Select(row);
    };
}

void UIEquipItemSelectGemModel::ShowTab(Showing& it, const TabCellInfo& tab) const {
    // When Select returns false, the title and the list stay as they are.
    if (!it.TabInfos.Select(tab)) return;
    // The text key is built from the name of the enum value, so renaming a colour also changes the
    // key.
    it.TextTitle = TextTable::Get(Format("UI_EquipView_Orb_{0}", EnumName(tab.GemColor)));
    it.GemCellInfos = GemsOf(it, tab.GemColor);
}

void UIEquipItemSelectGemModel::ShowAccount(Showing& it) {
    // GemsOf leaves out the gems of this weapon. Without this, a gem that has just gone in would
    // stay selected with no row to show it.
    if (it.Selected.Value() && it.Selected.Value()->EquipUniqueIndex == it.Weapon->UniqueIndex)
        it.Selected = nullptr;
    it.GemCellInfos.Replace(GemsOf(it, it.TabInfos.Selected()->GemColor));
}

// Without those that sit in this weapon.
std::vector<UIEquipItemSelectGemModel::CellInfo> UIEquipItemSelectGemModel::GemsOf(const Showing& it,
                                                                                   eGemColor color) const {
    std::vector<CellInfo> rows;
    for (const auto& [index, gem] : _player.Items->GetAllGemInfos())
        if (gem->Data->GemColor == color && gem->EquipUniqueIndex != it.Weapon->UniqueIndex)
            rows.push_back({gem, it.Weapon->Data, _player.Items->GetEquipInfo(gem->EquipUniqueIndex),
                            gem == it.Selected.Value()});
    return rows;
}

Task<> UIEquipItemSelectGemModel::On(Showing& it, eEventType event) {
    // This copy keeps the gem the player confirmed, even if Selected changes while the question is
    // open.
    const auto gem = it.Selected.Value();
    if (event != eEventType::Button_Equip || !gem) co_return;
    // An index of 0 means that the gem sits in no weapon. Any other would lose it, so the player
    // is asked first.
    if (gem->EquipUniqueIndex != 0) {
        const eAnswer answer =
            co_await _boxes.AskAsync("UI_EquipView_Orb_Change_Title", "UI_EquipView_Orb_Change_Content", it.Life);
        if (answer != eAnswer::Ok) co_return;
    }
    // Without a reply the screen stays open and the choice is kept.
    if (co_await RequestAsync(
            it, _server,
            CS_EquipGem{.UId = it.Weapon->UniqueIndex, .GemDataIndex = gem->DataIndex, .Slot = it.GemSlotIndex}))
        it.Close();
}
