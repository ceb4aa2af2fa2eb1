#pragma once

#include "engine/base/Task.h"

// The scenes that screens lead to.
class IScenes {
public:
    virtual ~IScenes() = default;
    // The account is there: what the lobby will show can be loaded while the player still looks at something else.
    virtual void PrepareLobby() = 0;
    // Under the cover, which it lifts when there is something to see. Every open screen has been closed.
    virtual void OpenLobby(Guard cover) = 0;
    // Under the cover: fetches what the system has taken from the cache in play. Whoever gives up on it leaves the
    // game.
    virtual Task<> RestoreContentAsync(Scope& scope) = 0;
    // An empty world and its camera, for a battle to fill. Every open screen has been closed.
    virtual void OpenBattle() = 0;
};
