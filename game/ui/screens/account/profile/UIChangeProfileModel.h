#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

struct ItemData;
struct TeacherData;

// Lets the player choose the teacher's face on the profile.
class UIChangeProfileModel final : public GameScreen<UIChangeProfileModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIChangeProfile", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct PortraitRow {
        const TeacherData* Data;
        int32_t PortraitIndex;  // as usual, after a win, after a loss
        const ItemData* PortraitItemData;
        bool IsEnable = false;
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<PortraitRow> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    PortraitRow RowOf(const TeacherData& teacher, int32_t variant) const;
    Task<> ConfirmAsync(Showing& it);
};
