#pragma once

#include "game/player/GameEvents.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/events/EventSeason.h"

// A walk around a track of rewards. The server moves the piece; the die and the hops show how far.
class UIEventMarbleModel final : public GameScreen<UIEventMarbleModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventMarble", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Roll, Button_CloseBonus)

    struct MainCellInfo {
        int32_t CircularSlotIndex = 0;
        std::string BonusExplain;
        int32_t ReqItemCount = 0;
    };
    struct CellInfo {
        const ItemInfo* Info = nullptr;
    };
    struct Showing : EventShowing {
        const ItemData* ReqItemData = nullptr;
        ReactiveProperty<MainCellInfo> MainInfo;
        Rows<CellInfo> CellInfos;
        ReactiveProperty<std::optional<std::string>> BonusPopupInfo;  // while it is shown
        std::function<Task<>(int32_t face)> WhenDiceFx;
        std::function<Task<>(size_t square)> WhenMove;  // one hop
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

    static std::string GetBonusExplain(eEventMarbleBonusType bonus);
    // The die has each of its three numbers twice. No face shows a move that it can't throw.
    static int32_t FaceOf(int32_t move, eEventMarbleBonusType bonus);

private:
    Task<> RollAsync(Showing& it);
};
