#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/screens/gacha/result/DrawnReward.h"

// All that a draw has brought, as a hand of cards.
class UIGachaResultFinalModel final : public ScreenModel<UIGachaResultFinalModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGachaResultFinal"};
    struct CellInfo {
        DrawnReward Reward;
        Vec2 RootPosition;  // where it comes to rest
    };
    struct Showing : CallUIEvent {
        explicit Showing(const DrawnRewards& rewards);
        Rows<CellInfo> CellInfos;
    };
    explicit UIGachaResultFinalModel(UIController& ui) : ScreenModel(ui) {}

    void WhenOpenView(Showing& it);
};
