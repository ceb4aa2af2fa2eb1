#pragma once

#include "game/data/ContentsType.h"

// Leads to the places of the game, for popups that stand below the lobby.
class ILobbyNavigation {
public:
    virtual ~ILobbyNavigation() = default;
    // Back to the lobby, and from there to the content.
    virtual void Goto(eContentsType content) = 0;
};
