/*
 * Registers the lobby's currency list and title views, together with their slot cells, as
 * component kinds under their type names.
 */
#include "game/ui/screens/lobby/LobbyComponents.h"

#include "game/ui/screens/lobby/UIChangeTitleView.h"
#include "game/ui/screens/lobby/UICurrencyListView.h"

void AddLobbyComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UICurrencyListView>("UICurrencyListView"),
        KindOf<UICurrencyListSlotCell>("UICurrencyListSlotCell"),
        KindOf<UIChangeTitleView>("UIChangeTitleView"),
        KindOf<UIChangeTitleSlotCell>("UIChangeTitleSlotCell"),
    };
    AddComponentKinds(kinds);
}
