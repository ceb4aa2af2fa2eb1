/*
 * Declares the model of the gear screen and the state that its view follows. A Showing holds what
 * is on display for one hero: the worn slots, the tabs, the inventory and the texts of the bottom
 * menu. The model itself keeps only references to services, so its methods take the Showing they
 * work on, and changes reach the view through its reactive properties and rows.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/equip/Inventory.h"

class GearDetails;
class LocalSettingsController;
struct CostumeData;

// The tab of a hero that shows what the hero wears, over the inventory of one kind of gear. Putting on and growing
// happen in the popups that a tap opens.
class UICharacterInfoEquipModel final : public GameScreen<UICharacterInfoEquipModel> {
public:
    // Limits the choice by hand and by auto-select, and is the second number in the count shown.
    static constexpr size_t MostToDisassemble = 20;

    static constexpr ScreenInfo Screen{
        .Id = "UICharacterInfoEquip", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    // The model's On answers each of these; None does nothing.
    ENUM_IN_CLASS(eEventType, int32_t, None, Equip_Menu_Sort, Equip_Menu_Disassemble, Equip_Menu_DisassembleClose,
                  Equip_Menu_DisassembleConfirm, Equip_Menu_DisassembleAutoSelect, Card_Menu_AllConvert,
                  Button_PlusEquipInvenSize)
    enum class eEquipBottomMenuType { EquipNormal, GemNormal, CardNormal, Disassemble, Costume };

    // The hero's picture and the numbers beside it, put together by SetupEquipMainInfo and
    // replaced as a whole.
    struct EquipMainCellInfo {
        const ActorData* Hero = nullptr;
        std::string IllustDataAddress, UIHeroViewAddress;
        // In the order of Inventory::BattlePoints: weapon, cards, gems, head, back.
        std::array<int32_t, 5> BattlePoints{};
        std::vector<const CostumeData*> Costumes;
        using EqualByValue = void;
        // Heroes and costumes are compared by pointer, so the same data row counts as equal
        // without a look at its contents.
        bool operator==(const EquipMainCellInfo&) const = default;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup, eEquipTab startTab = eEquipTab::Weapon)
            : ActorGroup(actorGroup),
              EquipTab(startTab) {}
        // Fixed for the life of the Showing, though the hero can go missing when the account
        // changes; ShowAccount then closes the screen.
        const int32_t ActorGroup;
        ReactiveProperty<EquipMainCellInfo> EquipMainInfo;
        Rows<InventoryCellInfo> UsingEquipCellInfos, UsingEquipCardCellInfos, UsingCostumeCellInfos;

        // Must agree with the marked row of the tabs. ChangeEquipTabSlot changes both, so a new
        // tab should be set through it.
        ReactiveProperty<eEquipTab> EquipTab;
        Rows<TabRow> EquipTabCellInfos;
        // Holds free places as well as pieces, so code that walks it must expect cells without a
        // record.
        Rows<InventoryCellInfo> InventoryCellInfos;
        // A copy of the saved order, taken when the list is built. Setting it alone sorts nothing.
        eEquipSort EquipSortOption = eEquipSort::GradeUp;

        // Also tells whether weapons are being chosen: Disassemble changes what a tap on the
        // inventory does and keeps the list from being rebuilt.
        ReactiveProperty<eEquipBottomMenuType> EquipBottomMenuType{eEquipBottomMenuType::EquipNormal};
        ReactiveProperty<std::string> EquipMenuSubInfo, EquipInventoryCount, CostumeInventoryCount;
        ReactiveProperty<bool> IsVisibleButtonPlusEquipInvenSize{false};
    };

    // The settings and the details are held by reference and must outlive the model.
    UICharacterInfoEquipModel(ScreenServices& services, LocalSettingsController& settings, GearDetails& details)
        : GameScreen(services),
          _settings(settings),
          _details(details) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    void ChangeEquipTabSlot(Showing& it, eEquipTab tab);

private:
    Inventory InventoryOf(const Showing& it) const;
    void HearTaps(Showing& it);
    // Tells ShowAccount whether the marks may stay or the list has to be made anew.
    bool KeepsChoice(Showing& it) const;
    void SetupEquipMainInfo(Showing& it);
    // The one way to refill the inventory. It wipes marks and blocks and resets the menu, so it
    // also serves to leave disassembly.
    void SetupInvenEquipCellInfos(Showing& it, eRows how);
    void SetupBottomMenu(Showing& it);
    Task<> SortAsync(Showing& it);

    // What the menus at the lower edge do: EquipActions.cpp.
    void EnterDisassemble(Showing& it);
    void LeaveDisassemble(Showing& it);
    // Expects a cell with a weapon from the Showing's own inventory, as the mark is set on the
    // cell itself.
    void ToggleCheck(Showing& it, InventoryCellInfo& cell);
    void AutoSelect(Showing& it);
    // Sends only what is checked; with nothing checked the player is told so instead.
    Task<> DisassembleAsync(Showing& it);
    Task<> PlusInventorySizeAsync(Showing& it);
    Task<> ConvertAllCardsAsync(Showing& it);

    LocalSettingsController& _settings;
    GearDetails& _details;
};
