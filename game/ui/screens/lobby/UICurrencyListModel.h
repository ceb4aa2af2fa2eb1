/*
 * Declares the screen of the bag, whose model keeps just the player's data, while the tabs and
 * rows live in the Showing of one opening.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

class PlayerDataManager;
struct ItemInfo;

// Everything that lies in the player's bag.
class UICurrencyListModel final : public ScreenModel<UICurrencyListModel> {
public:
    static constexpr ScreenInfo Screen{.Id = ScreenId::UICurrencyList, .Dim = true};

    struct CurrencyRow {
        // Shared ownership keeps the item alive as long as its row.
        std::shared_ptr<ItemInfo> Info;
        bool IsRedDot = false;  // can be used from its tooltip
    };
    struct Showing : CallUIEvent {
        Rows<TabRow> Tabs;
        Rows<CurrencyRow> Currencies;
    };

    UICurrencyListModel(UIController& ui, PlayerDataManager& player) : ScreenModel(ui), _player(player) {}
    void WhenOpenView(Showing& it);

private:
    void List(Showing& it) const;
    PlayerDataManager& _player;
};
