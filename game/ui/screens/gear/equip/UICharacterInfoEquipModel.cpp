/*
 * Runs the gear screen of one hero. Opening it builds the tab rows and the tap handlers, and
 * ShowAccount fills the worn slots and the inventory from the player's data. A new tab or sort
 * order ends in SetupInvenEquipCellInfos, which reads the saved order, lists and sorts the cells
 * and resets the bottom menu. What is on show lives in the Showing, and the tab rows must stand in
 * the order of eEquipTab, since row index and tab are converted into each other.
 */
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"

#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/screens/gear/GearDetails.h"

namespace {

using eBottomMenu = UICharacterInfoEquipModel::eEquipBottomMenuType;

// What differs between the tabs, so that the methods below need no case for each kind of gear.
struct EquipTabKind {
    const char* Name;
    eBottomMenu Menu;
    eLocalSettingType SortSetting;
    std::vector<eEquipSort> Sorts;  // the first one until the player chooses
};

// The tab's number is the index, so the rows must follow the order of eEquipTab. The table is
// static, which keeps the returned reference valid while SortAsync waits for the popup. Both
// costume tabs share one setting, so an order chosen for the head also holds for the back.
const EquipTabKind& KindOfTab(eEquipTab tab) {
    using enum eEquipSort;
    using enum eLocalSettingType;
    // clang-format off
    static const EquipTabKind kinds[] = {
        {"UI_Text_Equip", eBottomMenu::EquipNormal, InventorySortOptionWeapon, {GradeUp, GradeDown, BattlePointUp, BattlePointDown, NameUp, NameDown}},
        {"UI_Text_Card", eBottomMenu::CardNormal, InventorySortOptionCard, {GradeUp, GradeDown, BattlePointUp, BattlePointDown, Recommend}},
        {"UI_Text_Gem", eBottomMenu::GemNormal, InventorySortOptionGem, {BattlePointUp, BattlePointDown}},
        {"UI_EquipView_Tab_Head", eBottomMenu::Costume, InventorySortOptionCostume, {GradeUp, GradeDown}},
        {"UI_EquipView_Tab_Back", eBottomMenu::Costume, InventorySortOptionCostume, {GradeUp, GradeDown}}};
    // clang-format on
    return kinds[size_t(tab)];
}

// The looks must follow the order of eEquipSort, whose numbers start at 7: BattlePointUp is 9 and
// so takes entry 2. The option carries the enum's own number, which comes back as the popup's
// answer.
SortOption SortOptionOf(eEquipSort order, eEquipSort current) {
    static constexpr std::pair<const char*, bool> looks[] = {
        {"UI_Formation_Sorting_Grade_High", true},  {"UI_Formation_Sorting_Grade_Low", false},
        {"UI_Formation_Sorting_Power_High", true},  {"UI_Formation_Sorting_Power_Low", false},
        {"UI_Formation_Sorting_Recommends", false}, {"UI_Formation_Sorting_Name_FromA", true},
        {"UI_Formation_Sorting_Name_FromZ", true}};
    const auto [name, isUp] = looks[size_t(order) - size_t(eEquipSort::GradeUp)];
    return {int32_t(order), TextTable::Get(name), isUp, order == current};
}

}  // namespace

void UICharacterInfoEquipModel::WhenOpenView(Showing& it) {
    // Nothing is built for a hero the player does not have.
    if (!_player.Heroes->GetCharacterInfoByGroup(it.ActorGroup)) return it.Close();
    std::vector<TabRow> tabs;
    // One row for each tab in the order of the enum, so the index of a row is the number of its
    // tab. The tab asked for at the start is the one marked.
    for (auto tab = eEquipTab::Weapon; tab <= eEquipTab::Costume2; tab = eEquipTab(int32_t(tab) + 1))
        tabs.push_back({KindOfTab(tab).Name, tab == it.EquipTab});
    it.EquipTabCellInfos = std::move(tabs);
    HearTaps(it);
}

void UICharacterInfoEquipModel::ShowAccount(Showing& it) {
    // Another account may come while it is open, and lack this hero.
    if (!_player.Heroes->GetCharacterInfoByGroup(it.ActorGroup)) return it.Close();
    SetupEquipMainInfo(it);
    // Rebuilding would wipe the marks, so the inventory is left alone while a choice is still
    // good. The worn slots above are refreshed either way.
    if (!KeepsChoice(it)) SetupInvenEquipCellInfos(it, eRows::Refreshed);
}

// What is to be taken apart stays marked as long as the player has all these weapons.
bool UICharacterInfoEquipModel::KeepsChoice(Showing& it) const {
    // Looked up by index in the account, because the cell's shared pointer would keep a removed
    // weapon's record alive. Free places never count as gone. One missing weapon, checked or not,
    // is enough to end the choice.
    const auto isGone = [this](const InventoryCellInfo& cell) {
        const auto weapon = cell.As<EquipInfo>();
        return weapon && !_player.Items->GetEquipInfo(weapon->UniqueIndex);
    };
    return it.EquipBottomMenuType == eBottomMenu::Disassemble &&
           std::ranges::none_of(it.InventoryCellInfos, isGone);
}

// Needs a hero the player has. The result holds references to the player's data and to the hero's
// record, so it is to be used at once and not stored.
Inventory UICharacterInfoEquipModel::InventoryOf(const Showing& it) const {
    return {_player, *_player.Heroes->GetCharacterInfoByGroup(it.ActorGroup)};
}

void UICharacterInfoEquipModel::HearTaps(Showing& it) {
    it.EquipTabCellInfos.WhenTapped = [this, &it](const TabRow& tab) {
        // The position of the tapped row is the tab itself.
        ChangeEquipTabSlot(it, eEquipTab(it.EquipTabCellInfos.IndexOf(tab)));
    };
    it.InventoryCellInfos.WhenTapped = [this, &it](InventoryCellInfo& cell) {
        // In the grid a free place does nothing, unlike one among the slots. This also keeps free
        // places from being checked.
        if (cell.IsNull()) return;
        if (it.EquipBottomMenuType == eBottomMenu::Disassemble)
            ToggleCheck(it, cell);
        else
            _details.Open(it.ActorGroup, cell);
    };
    // A free slot leads to what could fill it.
    const auto tapSlot = [this, &it](const InventoryCellInfo& slot, eEquipTab tab) {
        if (slot.IsNull())
            ChangeEquipTabSlot(it, tab);
        else
            _details.Open(it.ActorGroup, slot);
    };
    // The helper is a local, so each handler takes a copy of it; a reference would be dangling by
    // the time of a tap.
    it.UsingEquipCellInfos.WhenTapped = [tapSlot](const auto& slot) { tapSlot(slot, eEquipTab::Weapon); };
    it.UsingEquipCardCellInfos.WhenTapped = [tapSlot](const auto& slot) { tapSlot(slot, eEquipTab::Card); };
    it.UsingCostumeCellInfos.WhenTapped = [tapSlot, &it](const auto& slot) {
        // Head and back are told apart by the address of the tapped slot, so it has to arrive by
        // reference. A copy would never match the first cell, and every free slot would lead to
        // the back.
        tapSlot(slot, &slot == &it.UsingCostumeCellInfos[0] ? eEquipTab::Costume1 : eEquipTab::Costume2);
    };
}

void UICharacterInfoEquipModel::SetupEquipMainInfo(Showing& it) {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    const Inventory inventory = InventoryOf(it);
    // The slots are replaced first, because the costumes for the main picture are read from them
    // further down.
    it.UsingEquipCellInfos.Replace(inventory.WeaponSlots());
    it.UsingEquipCardCellInfos.Replace(inventory.CardSlots());
    it.UsingCostumeCellInfos.Replace(inventory.CostumeSlots());

    EquipMainCellInfo main{hero->Data, hero->GetIllustDataAddress(), hero->GetAddressUI(),
                           inventory.BattlePoints()};
    // Only filled slots add a costume, so the list may hold none, one or two.
    for (const InventoryCellInfo& slot : it.UsingCostumeCellInfos)
        if (const auto costume = slot.As<CostumeInfo>()) main.Costumes.push_back(costume->Data);
    // Built in full and then assigned once, so nobody sees a half-filled state.
    it.EquipMainInfo = std::move(main);
}

void UICharacterInfoEquipModel::ChangeEquipTabSlot(Showing& it, eEquipTab tab) {
    // When Select returns false, the tab and its list stay as they are.
    if (!it.EquipTabCellInfos.Select(it.EquipTabCellInfos[size_t(tab)])) return;
    // Set before the list is built, as the tab decides the order, the records and the menu.
    it.EquipTab = tab;
    SetupInvenEquipCellInfos(it, eRows::New);
}

// It also ends the choice of what to take apart.
void UICharacterInfoEquipModel::SetupInvenEquipCellInfos(Showing& it, eRows how) {
    const EquipTabKind& kind = KindOfTab(it.EquipTab);
    // The stored order is read at each rebuild, so a changed order must be saved before this is
    // called. Without a stored one the tab's first order is used.
    it.EquipSortOption = _settings.GetValue(kind.SortSetting, kind.Sorts.front());
    Inventory::Cells cells = InventoryOf(it).List(it.EquipTab);
    SortEquipCellInfos(it.EquipSortOption, cells);
    it.InventoryCellInfos.Set(std::move(cells), how);
    // Puts the tab's normal menu back, which is what ends disassembly.
    SetupBottomMenu(it);
}

void UICharacterInfoEquipModel::SetupBottomMenu(Showing& it) {
    const int32_t room = _player.Items->GetMaxEquipInventoryCount();
    it.EquipBottomMenuType = KindOfTab(it.EquipTab).Menu;
    // The button for more room goes away once the limit has reached its final size.
    it.IsVisibleButtonPlusEquipInvenSize = room < PlayerItems::GetFinalEquipInventoryCount();
    // All equipment counts against the room, also the worn weapons that the grid leaves out, so
    // this can be more than the pieces on show.
    it.EquipInventoryCount = Format("{0}/{1}", _player.Items->GetAllEquipInfos().size(), room);
    it.CostumeInventoryCount =
        Format("{0}/{1}", _player.Items->GetAllCostumeInfos().size(), PlayerItems::MAX_COSTUME_COUNT);
}

Task<> UICharacterInfoEquipModel::SortAsync(Showing& it) {
    const EquipTabKind& kind = KindOfTab(it.EquipTab);
    std::vector<SortOption> options;
    // The current order goes along with every option, so that the popup can mark it.
    for (const eEquipSort order : kind.Sorts) options.push_back(SortOptionOf(order, it.EquipSortOption));
    const int32_t chosen = co_await _ui.OpenAsync<UISortOptionModel>(it.Life, std::move(options));
    // A negative answer or the order already in use leaves the setting and the list untouched, and
    // so keeps the rows in place.
    if (chosen < 0 || eEquipSort(chosen) == it.EquipSortOption) co_return;
    // Saved before the rebuild, which takes the order from the settings and not from the answer.
    _settings.Save(kind.SortSetting, chosen);
    SetupInvenEquipCellInfos(it, eRows::New);
}

// Actions that ask the player or the server are awaited here, so the task ends only when they do.
// The others finish at once.
Task<> UICharacterInfoEquipModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::Equip_Menu_Sort: co_await SortAsync(it); break;
    case eEventType::Equip_Menu_Disassemble: EnterDisassemble(it); break;
    case eEventType::Equip_Menu_DisassembleClose: LeaveDisassemble(it); break;
    case eEventType::Equip_Menu_DisassembleConfirm: co_await DisassembleAsync(it); break;
    case eEventType::Equip_Menu_DisassembleAutoSelect: AutoSelect(it); break;
    case eEventType::Card_Menu_AllConvert: co_await ConvertAllCardsAsync(it); break;
    case eEventType::Button_PlusEquipInvenSize: co_await PlusInventorySizeAsync(it); break;
    }
}
