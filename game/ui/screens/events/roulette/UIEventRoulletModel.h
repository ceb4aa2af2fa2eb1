#pragma once

#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/events/EventSeason.h"

// A wheel of prizes, a token a spin. While the fever gauge is full, every prize is doubled.
class UIEventRoulletModel final : public GameScreen<UIEventRoulletModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventRoullet", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Go)

    struct CommonCellInfo {
        int32_t RemainCount = 0, FeverCurrent = 0, FeverMax = 0;

        bool IsFever() const { return FeverMax > 0 && FeverCurrent >= FeverMax; }
        using EqualByValue = void;  // a fever that goes on makes no sound
        bool operator==(const CommonCellInfo&) const = default;
    };
    struct CellInfo {
        int32_t Index = 0;  // of its row, by which a reply names it
        ItemInfo Info;      // as it would be won now
    };
    struct Showing : EventShowing {
        ReactiveProperty<CommonCellInfo> CommonInfo;
        Rows<CellInfo> CellInfos;
        std::function<Task<>(size_t cell)> WhenRotate;  // the view turns the wheel to it
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType);
};
