/*
 * Registers the three login views under the names by which templates refer to them.
 */
#include "game/ui/screens/login/LoginComponents.h"

#include "engine/ui/DropDown.h"
#include "game/ui/screens/login/UIConfirmAgeModel.h"
#include "game/ui/screens/login/UILoginBackModel.h"
#include "game/ui/screens/login/UILoginView.h"

void AddLoginComponents() {
    // Static, so the table outlives the call, whatever AddComponentKinds keeps of it.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIConfirmAgeView>("UIConfirmAgeView"),
        KindOf<UILoginBackView>("UILoginBackView"),
        KindOf<UILoginView>("UILoginView"),
    };
    AddComponentKinds(kinds);
}
