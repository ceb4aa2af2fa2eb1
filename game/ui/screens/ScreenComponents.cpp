/*
 * Registers the views of the login screens and of the age check as component kinds, each under the
 * name given beside its type.
 */
#include "game/ui/screens/ScreenComponents.h"

#include "game/ui/screens/login/UIConfirmAgeModel.h"
#include "game/ui/screens/login/UILoginBackModel.h"
#include "game/ui/screens/login/UILoginView.h"

void AddScreenComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIConfirmAgeView>("UIConfirmAgeView"),
        KindOf<UILoginBackView>("UILoginBackView"),
        KindOf<UILoginView>("UILoginView"),
    };
    AddComponentKinds(kinds);
}
