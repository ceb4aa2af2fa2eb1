#pragma once

#include "engine/base/Frame.h"
#include "engine/base/Reactive.h"
#include "game/services/local/IServiceWindow.h"

class App;
class Assets;

// A plain window over everything, as it would come from the phone and not from the game.
class ServiceWindow : public IServiceWindow {
public:
    ServiceWindow(Assets& assets, App& app) : _assets(assets), _app(app) {}
    Task<bool> AskAsync(Question question) override;

    ReactiveProperty<bool> IsOpen{false};  // the back key is its own meanwhile

private:
    Assets& _assets;
    App& _app;
    Scope _life;
};
