/*
 * Declares the birthday popup. The view's lists and the model share the date in Showing, and only
 * the confirm event carries it further.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

class DropDown;

// Asks for the day of birth where the law sets limits to purchases by age.
class UIConfirmAgeModel final : public GameScreen<UIConfirmAgeModel> {
public:
    // The back key is ignored, so a player can't skip the question with it; the popup closes
    // itself once the day is accepted.
    static constexpr ScreenInfo Screen{.Id = "UIConfirmAge", .Dim = true, .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonConfirm)
    struct Showing : CallUIEvent {
        // A real date that also lies within the lists, so each list has an entry to begin with.
        int Year = 2000, Month = 1, Day = 1;
    };

    using GameScreen::GameScreen;

    Task<> On(Showing& it, eEventType event);
};

class UIConfirmAgeView final : public UIViewOf<UIConfirmAgeModel::Showing> {
public:
    Ref<DropDown> Dropdownyyyy, DropdownMM, Dropdowndd;
    FIELDS_OF(UIView, Dropdownyyyy, DropdownMM, Dropdowndd)

private:
    void Initialize(UIConfirmAgeModel::Showing& it) override;
};
