/*
 * Trades gold and spare weapons of the same family for a higher grade. The slots are the state
 * that all steps share: null is an empty one, a tap fills what is empty from a picker, and a press
 * clears one. Changes to them go through Replace or Refresh, which lead to a new check of
 * CanGradeUp. The button relies on that check, asks about better materials, sends the request and
 * plays the workshop before the result.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpModel.h"

#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialModel.h"

namespace {

// Leaves out empty slots, so its size tells how many weapons are placed, not how many slots there
// are.
std::vector<uint32_t> PlacedIn(Rows<Weapon>& slots) {
    std::vector<uint32_t> placed;
    for (const Weapon& slot : slots)
        if (slot) placed.push_back(slot->UniqueIndex);
    return placed;
}

}  // namespace

void UIEquipItemGradeUpModel::WhenOpenView(Showing& it) {
    it.MaterialItemCellInfos.Subscribe([this, &it](eRows) { CheckCanGradeUp(it); }, it.Life);
    it.MaterialItemCellInfos.WhenTapped = [this, &it](Weapon&) { it.Life.Start(ChooseMaterialsAsync(it)); };
    it.MaterialItemCellInfos.WhenPressed = [&it](Weapon& slot, std::string_view) {
        // The slot is a plain pointer, and setting it tells nobody; Refresh does, and so the check
        // runs again.
        slot = nullptr;
        it.MaterialItemCellInfos.Refresh();
    };
}

void UIEquipItemGradeUpModel::CheckCanGradeUp(Showing& it) const {
    const EquipData& row = *it.Info->Data;
    it.GoldHeld = _player.Items->GetItemCount(ItemTable::GOLD_INDEX);
    // A weapon of grade number 1 needs both of its 2 slots filled, and the gold. At the last grade
    // there are no slots while the count needed is still above 0, so this stays false.
    it.CanGradeUp = PlacedIn(it.MaterialItemCellInfos).size() == GradeUpMaterialCount(row) &&
                    it.GoldHeld >= row.GradeUpGoldCount;
}

// For the weapon's present grade. What was placed stays as long as the player has it.
void UIEquipItemGradeUpModel::ShowAccount(Showing& it) {
    std::vector<Weapon> slots;
    // Each weapon is looked up again by its index rather than kept by its old pointer, so the
    // slots follow the player's present gear.
    for (const Weapon& slot : it.MaterialItemCellInfos)
        slots.push_back(slot ? _player.Items->GetEquipInfo(slot->UniqueIndex) : nullptr);
    // New slots are added empty at the end. When the grade number goes from 1 to 2, two slots
    // become three.
    slots.resize(IsMaxGrade(*it.Info->Data) ? 0 : GradeUpMaterialCount(*it.Info->Data));
    it.MaterialItemCellInfos.Replace(std::move(slots));
}

Task<> UIEquipItemGradeUpModel::ChooseMaterialsAsync(Showing& it) {
    Rows<Weapon>& slots = it.MaterialItemCellInfos;
    // Those already placed are kept off the list, so that one weapon can't fill two slots.
    const std::vector<uint32_t> placed = PlacedIn(slots);
    const std::vector<Weapon> materials = GradeUpMaterials(_player, *it.Info, placed);
    if (materials.empty())
        co_return _boxes.Tell("UI_EquipView_Weapon_Upgrade_Title",
                              "UI_EquipView_Weapon_Upgrade_Material_Setting_Fail");
    // The picker is told how many slots are still free: of 3 with 1 filled, 2.
    const std::vector<Weapon> chosen = co_await _ui.OpenAsync<UIEquipItemGradeUpSelectMaterialModel>(
        it.Life, materials, slots.size() - placed.size());
    auto next = chosen.begin();
    // Goes over the slots as they are after the wait and keeps those that are filled. One weapon B
    // chosen for {A, empty, empty} gives {A, B, empty}; choosing none changes nothing.
    for (Weapon& slot : slots)
        if (!slot && next != chosen.end()) slot = *next++;
    slots.Refresh();
}

Task<> UIEquipItemGradeUpModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_GradeUp || !it.CanGradeUp) co_return;
    // No check for null is needed: CanGradeUp means that as many weapons are placed as there are
    // slots.
    const auto isBetter = [&it](const Weapon& material) { return material->Data->Grade > it.Info->Data->Grade; };
    if (std::ranges::any_of(it.MaterialItemCellInfos, isBetter)) {
        const eAnswer answer = co_await _boxes.AskAsync("UI_Equip_Upgrade_Warning_Title",
                                                        "UI_Equip_Upgrade_Warning_Content", it.Life);
        if (answer != eAnswer::Ok) co_return;
    }
    co_await GradeUpAsync(it);
}

Task<> UIEquipItemGradeUpModel::GradeUpAsync(Showing& it) {
    const std::vector<uint32_t> materials = PlacedIn(it.MaterialItemCellInfos);
    // If the request fails, neither the scene nor the result is played, and the popup stays as it
    // is.
    if (!co_await RequestAsync(it, _server, CS_EquipGradeUp{.UId = it.Info->UniqueIndex, .Materials = materials}))
        co_return;
    // The lambda can capture by reference because this coroutine waits until PlayAsync is done
    // with it.
    co_await UIWorkshop::PlayAsync(it, it.Info->Data, "Show",
                                   [&] { _ui.Open<UIEquipItemGradeUpResultModel>(it.Info); });
}
