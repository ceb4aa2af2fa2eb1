/*
 * Declares the model of the long board, whose rows are rebuilt from the player's record on each
 * ShowAccount.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/academy/attendance/AttendanceDays.h"

// The long board, which goes round for ever.
class UIAttendance28Model final : public GameScreen<UIAttendance28Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAttendance28", .Dim = true, .Repeat = eRepeat::Single};
    // Holds what the view subscribes to; the model writes it.
    struct Showing : CallUIEvent {
        ReactiveProperty<std::string> TeacherPortrait;
        Rows<AttendanceDay> CellInfos;
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
};
