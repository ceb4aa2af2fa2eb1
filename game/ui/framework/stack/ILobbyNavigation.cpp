/*
 * Closes a popup and leads to the content, once its lock has let the player in.
 */
#include "game/ui/framework/stack/ILobbyNavigation.h"

#include "engine/base/Services.h"
#include "game/player/ContentLocks.h"
#include "game/ui/framework/stack/CallUIEvent.h"

void LeaveFor(eContentsType content, CallUIEvent& it) {
    if (!Service<ContentLocks>().TryEnter(content)) return;
    it.Close();
    Service<ILobbyNavigation>().Goto(content);
}
