#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// The grade that a weapon has reached.
class UIEquipItemGradeUpResultModel final : public ScreenModel<UIEquipItemGradeUpResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEquipItemGradeUpResult"};
    struct Showing : CallUIEvent {
        explicit Showing(Weapon weapon) : Info(std::move(weapon)) {}
        const Weapon Info;
    };

    explicit UIEquipItemGradeUpResultModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};

// Raises a weapon to its next grade, for gold and other weapons of its family.
class UIEquipItemGradeUpModel final : public GameScreen<UIEquipItemGradeUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEquipItemGradeUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GradeUp)

    struct Showing : CallUIEvent {
        explicit Showing(Weapon weapon) : Info(std::move(weapon)) {}
        const Weapon Info;
        // One for each weapon that is needed, empty until the player fills it. They also tell of all else here.
        Rows<Weapon> MaterialItemCellInfos;
        int32_t GoldHeld = 0;
        bool CanGradeUp = false;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void CheckCanGradeUp(Showing& it) const;
    Task<> ChooseMaterialsAsync(Showing& it);
    Task<> GradeUpAsync(Showing& it);
};
