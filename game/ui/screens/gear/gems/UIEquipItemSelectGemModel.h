/*
 * Declares the model of the gem choice and the data that its view shows. Showing carries the
 * weapon and the socket, fixed at opening, next to the lists, the title and the selection, which
 * change while the screen is open. The rows are built anew for each colour, whereas the selection
 * is shared by all tabs.
 */
#pragma once

#include "game/data/GearTables.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

// Lets the player choose the gem for an empty socket, colour by colour.
class UIEquipItemSelectGemModel final : public GameScreen<UIEquipItemSelectGemModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEquipItemSelectGem", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Equip)

    struct TabCellInfo {
        eGemColor GemColor;
        // Name of a sprite in the gem atlas. The pointer is not owned; the tabs use string
        // literals.
        const char* Icon;
        bool IsSelect = false;
    };
    struct CellInfo {
        std::shared_ptr<GemInfo> Info;
        const EquipData* Weapon = nullptr;         // which it would go into
        // Null for a free gem, and the view then hides the weapon's icon.
        std::shared_ptr<EquipInfo> GemOwnerEquip;  // another weapon, which it sits in
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Showing(std::shared_ptr<EquipInfo> weapon, int32_t gemSlotIndex)
            : Weapon(std::move(weapon)),
              GemSlotIndex(gemSlotIndex) {}
        const std::shared_ptr<EquipInfo> Weapon;
        // Goes to the server unchanged as the slot of the request.
        const int32_t GemSlotIndex;
        Rows<TabCellInfo> TabInfos;
        Rows<CellInfo> GemCellInfos;
        ReactiveProperty<std::string> TextTitle;
        ReactiveProperty<std::shared_ptr<GemInfo>> Selected{nullptr};  // it stays when the tab changes
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void ShowTab(Showing& it, const TabCellInfo& tab) const;
    // Each call builds a new list, with IsSelect taken from Selected.
    std::vector<CellInfo> GemsOf(const Showing& it, eGemColor color) const;
};
