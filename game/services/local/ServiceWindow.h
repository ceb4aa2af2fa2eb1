#pragma once

#include "engine/base/Frame.h"
#include "game/services/local/IServiceWindow.h"

class Assets;

// A plain window over everything, as it would come from the phone and not from the game.
class ServiceWindow : public IServiceWindow {
public:
    explicit ServiceWindow(Assets& assets) : _assets(assets) {}
    Task<bool> AskAsync(Question question) override;

private:
    Assets& _assets;
    Scope _life;
};
