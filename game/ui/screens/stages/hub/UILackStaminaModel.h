#pragma once

#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

// Offers stamina for a drink from the bag, or for diamonds. How much each gives is the server's business.
class UILackStaminaModel final : public GameScreen<UILackStaminaModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UILackStamina", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct CellInfo {
        std::shared_ptr<ItemInfo> Info;  // with the player's count
        int32_t Price = 0;
        const char *Explain = "", *Shortage = "";  // keys of the text table
        bool IsSelect = false;
        bool IsLack() const { return Info->Count < Price; }
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;  // one is selected
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
