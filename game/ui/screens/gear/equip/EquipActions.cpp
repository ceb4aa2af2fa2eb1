/*
 * Carries out the bottom menu's actions on the gear screen: taking weapons apart, buying inventory
 * room and converting surplus cards. The choice of weapons lives in the IsCheck marks of the
 * inventory cells and nowhere else, so the count, the limit and the request are all worked out
 * from them. Entering the mode blocks what may not go, toggling or auto-selecting sets marks, and
 * rebuilding the list wipes them.
 */
#include "engine/base/Text.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/net/requests/GearRequests.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/gear/cards/CardRules.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"
#include "game/ui/screens/gear/shared/GearRules.h"

namespace {

using EquipShowing = UICharacterInfoEquipModel::Showing;

// Reads each checked cell as a weapon without testing it. That holds because marks are set only in
// disassembly, which starts on the weapon tab alone, and a change of tab replaces the cells.
std::vector<uint32_t> CheckedWeapons(EquipShowing& it) {
    std::vector<uint32_t> checked;
    for (const InventoryCellInfo& cell : it.InventoryCellInfos)
        if (cell.IsCheck) checked.push_back(cell.As<EquipInfo>()->UniqueIndex);
    return checked;
}

bool IsChoiceFull(EquipShowing& it) {
    return CheckedWeapons(it).size() >= UICharacterInfoEquipModel::MostToDisassemble;
}

// Has to run after every change of marks, since both the count, such as "3/20", and the rows are
// brought up to date here.
void ShowChecks(EquipShowing& it) {
    it.EquipMenuSubInfo =
        Format("{0}/{1}", CheckedWeapons(it).size(), UICharacterInfoEquipModel::MostToDisassemble);
    it.InventoryCellInfos.Refresh();
}

// Nothing has gone into it, and it is nobody's own.
bool IsPlainWeapon(const EquipInfo& weapon) {
    return weapon.Level == 1 && weapon.Data->Grade == eEquipGrade::Normal && weapon.Data->SpecialActorGroup == 0;
}

}  // namespace

// --- Taking weapons apart ---

void UICharacterInfoEquipModel::EnterDisassemble(Showing& it) {
    if (it.EquipTab != eEquipTab::Weapon) return;
    // IsBlock meant "does not fit the hero" until now; here it comes to mean "may not be taken
    // apart". Free places hold no weapon and are left as they are.
    for (InventoryCellInfo& cell : it.InventoryCellInfos)
        if (const auto weapon = cell.As<EquipInfo>()) cell.IsBlock = !IsSpare(_player, *weapon);
    ShowChecks(it);
    it.EquipBottomMenuType = eEquipBottomMenuType::Disassemble;
}

// Rebuilding the list is enough: fresh cells carry no marks, their blocks again tell what fits,
// and the menu returns to that of the tab.
void UICharacterInfoEquipModel::LeaveDisassemble(Showing& it) { SetupInvenEquipCellInfos(it, eRows::Refreshed); }

void UICharacterInfoEquipModel::ToggleCheck(Showing& it, InventoryCellInfo& cell) {
    // Only adding is limited, so with 20 checked a tap can still take a mark away. This comes
    // before the test for blocked cells, so a blocked one also gets the message when the choice is
    // full.
    if (!cell.IsCheck && IsChoiceFull(it))
        return _boxes.Tell("UI_Weapon_Break_Title", "UI_Weapon_Break_Countover");
    if (cell.IsBlock) return;
    cell.IsCheck = !cell.IsCheck;
    ShowChecks(it);
}

// Adds to the marks already set, in the order of the list. With 18 checked and five more plain
// weapons that are not blocked, the first two of them are taken.
void UICharacterInfoEquipModel::AutoSelect(Showing& it) {
    if (it.EquipBottomMenuType != eEquipBottomMenuType::Disassemble) return;
    for (InventoryCellInfo& cell : it.InventoryCellInfos) {
        const auto weapon = cell.As<EquipInfo>();
        if (weapon && !cell.IsBlock && IsPlainWeapon(*weapon) && !IsChoiceFull(it)) cell.IsCheck = true;
    }
    ShowChecks(it);
}

// The list is made anew as the weapons go.
Task<> UICharacterInfoEquipModel::DisassembleAsync(Showing& it) {
    std::vector<uint32_t> weapons = CheckedWeapons(it);
    if (weapons.empty()) co_return _boxes.Tell("UI_Weapon_Break_Title", "UI_Weapon_Break_Noneselect");
    co_await ClaimAsync(it, _server, CS_EquipDisassemble{.UIds = std::move(weapons)});
}

// --- More room ---

Task<> UICharacterInfoEquipModel::PlusInventorySizeAsync(Showing& it) {
    constexpr const char* title = "UI_Invetory_Extention_Title";
    // Tested before the question, so a player who is short is told at once and nothing is sent.
    // Exactly the price is enough.
    if (_player.Items->GetItemCount(ItemTable::DIA_INDEX) < EquipInventoryPrice)
        co_return _boxes.Tell(title, "UI_Invetory_Extention_Fail");
    if (co_await _boxes.AskAsync(title, "UI_Invetory_Extention_Content", it.Life) != eAnswer::Ok) co_return;
    if (co_await RequestAsync(it, _server, CS_EquipInventorySize()))
        _boxes.Tell(title, "UI_Invetory_Extention_Complete");
}

// --- Copies of cards that no grade needs ---

Task<> UICharacterInfoEquipModel::ConvertAllCardsAsync(Showing& it) {
    constexpr const char* title = "UI_EquipView_Card_AllConvert_Title";
    if (co_await _boxes.AskAsync(title, "UI_EquipView_Card_AllConvert_Cotent", it.Life) != eAnswer::Ok) co_return;
    // Gathered after the answer, so the counts are those at the time of sending and not those from
    // when the question opened.
    std::vector<int32_t> groups;
    // A card below the highest grade keeps its copies, as it may still need them to grow. One at
    // the highest grade with a count of 0 has nothing to convert.
    for (const auto& [group, card] : _player.Items->GetAllCardInfos())
        if (IsMaxGrade(*card->Data) && card->Count > 0) groups.push_back(group);
    if (groups.empty()) co_return _boxes.Tell(title, "UI_EquipView_Card_AllConvert_Impossible");
    co_await ClaimAsync(it, _server, CS_CardConvertAll{.CardGroups = std::move(groups)});
}
