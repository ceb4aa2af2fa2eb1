#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// Lets the player look at weapons and choose some of them. Gives those in the order they were added, or none.
class UIEquipItemGradeUpSelectMaterialModel final : public GameScreen<UIEquipItemGradeUpSelectMaterialModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIEquipItemGradeUpSelectMaterial", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Confirm, Button_Add, Button_Remove, Button_CloseInfo)

    struct CellInfo {
        Weapon Info;
        bool IsPicked = false;
        bool IsSelect = false;  // the info panel shows it
    };
    struct Showing : CallUIEvent {
        Showing(const std::vector<Weapon>& candidates, size_t remainCount);
        const size_t RemainCount;  // so many may be chosen
        Rows<CellInfo> MaterialCellInfos;
        std::vector<Weapon> Picked, Answer;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it) { it.MaterialCellInfos.Refresh(); }
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    void Pick(Showing& it, bool isPicked);
};
