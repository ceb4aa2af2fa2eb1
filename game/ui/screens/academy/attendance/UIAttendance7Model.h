#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/academy/attendance/AttendanceDays.h"

// The first week of a new player, or of one who comes back.
class UIAttendance7Model final : public GameScreen<UIAttendance7Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAttendance7", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        ReactiveProperty<std::string> Title, IllustAddress;
        Rows<AttendanceDay> CellInfos, BonusCellInfo;  // of the second one, or none
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
};
