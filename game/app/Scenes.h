#pragma once

#include "engine/base/Scope.h"
#include "game/ui/framework/stack/IScenes.h"

// The road through the program: splash, login, lobby, battle. Each scene ends the one before, with all that
// belongs to it. Whatever fails on the way is told to the player, who can try again or leave.
class Scenes final : public IScenes {
public:
    void OpenSplash();
    void PrepareLobby() override;
    void OpenLobby(Guard cover) override;
    Task<> RestoreContentAsync(Scope& scope) override;
    void OpenBattle() override;
    void Close() {
        _scene.End();
        _ahead.End();
    }

private:
    Scope& Begin(const char* name);
    Task<void> SplashAsync(Scope& scene);
    Task<void> LobbyAsync(Guard cover, Scope& scene);

    ScopeSlot _scene;
    ScopeSlot _ahead;  // holds what is loaded for a scene until that has arrived
    Scope _life;
};
