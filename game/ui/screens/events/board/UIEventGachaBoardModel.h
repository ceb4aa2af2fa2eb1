#pragma once

#include "game/player/GameEvents.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/events/EventSeason.h"

// Rounds of a board with covered slots. A pick names one; what the server has uncovered for it is revealed.
class UIEventGachaBoardModel final : public GameScreen<UIEventGachaBoardModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventGachaBoard", .Repeat = eRepeat::Single};

    struct MainCellInfo {
        int32_t RemainCount = 0;
        bool IsClearAllRound = false;
    };
    struct CellInfo {
        int32_t Slot = 0;
        eEventGachaBoardSpecialType SpecialType = eEventGachaBoardSpecialType::Normal;
        const ItemInfo* Info = nullptr;
        bool IsGeted = false;
    };
    struct BottomCellInfo {
        ItemInfo Info;
    };
    // What the view plays between two states of the board.
    struct IStage {
        virtual Task<> RevealAsync(std::vector<CellInfo> cells, Scope& scope) = 0;
        virtual Task<> ChangeRoundAsync(Scope& scope) = 0;  // ends with the board out of sight
        virtual void BeginRound() = 0;
        virtual Task<> FinishAsync(Scope& scope) = 0;

    protected:
        ~IStage() = default;
    };
    struct Showing : EventShowing {
        ReactiveProperty<MainCellInfo> MainInfo;
        Rows<CellInfo> CellInfos;
        Rows<BottomCellInfo> BottomInfos;
        IStage* Stage = nullptr;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    void OnClickSlotCell(Showing& it, const CellInfo& cell);
    Task<> PickAsync(Showing& it, EventGachaBoardInfo before, int32_t slot);
};
