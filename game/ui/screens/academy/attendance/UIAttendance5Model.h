#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/academy/attendance/AttendanceDays.h"

class LobbyNavigation;

// Five days with the teacher whom the player chooses for the week. A student ID opens a second track.
class UIAttendance5Model final : public GameScreen<UIAttendance5Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAttendance5", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_SelectTeacher, ButtonGotoShop)

    struct TopCellInfo {
        const AttendanceData* Data = nullptr;
        bool IsSelect = false, IsSelectable = false;
    };
    struct SelectCellInfo {
        const AttendanceData* Data = nullptr;  // none: the choice is still open
        DateTime WeekEnds;
    };
    struct Showing : CallUIEvent {
        Rows<TopCellInfo> TopCellInfos;
        ReactiveProperty<SelectCellInfo> SelectInfo;
        // Of the teacher who is chosen or looked at:
        Rows<AttendanceDay> MainCellInfos, MainExCellInfos, BonusCellInfo;
        ReactiveProperty<std::string> BonusPortrait;
        ReactiveProperty<bool> IsActiveStudentIDPackage{false};
    };

    UIAttendance5Model(ScreenServices& services, LobbyNavigation& navigation)
        : GameScreen(services),
          _navigation(navigation) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void SetupRewards(Showing& it);
    void LookAt(Showing& it, const TopCellInfo& teacher);
    Task<> SelectTeacherAsync(Showing& it);

    LobbyNavigation& _navigation;
};
