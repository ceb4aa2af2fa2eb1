#pragma once

#include "game/data/ContentsType.h"

class CallUIEvent;

// Leads to the places of the game, for popups that stand below the lobby.
class ILobbyNavigation {
public:
    virtual ~ILobbyNavigation() = default;
    // Back to the lobby, and from there to the content.
    virtual void Goto(eContentsType content) = 0;
};

// A popup's way to where something is earned, such as farming: it closes and leads there. While the content is
// locked it stays, and the player is told.
void LeaveFor(eContentsType content, CallUIEvent& it);
