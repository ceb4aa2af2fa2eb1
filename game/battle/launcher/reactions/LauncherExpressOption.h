#pragma once

#include "game/battle/launcher/tree/LauncherExpress.h"

// Code that a tree calls with LNRExecuteLauncherExpressOption, for what its nodes can't do: a component of the
// launcher's template.
class LauncherExpressOption : public Component {
public:
    void Bind(LauncherExpress& tree) {  // once, however many nodes name it
        if (!std::exchange(_isSetup, true)) Setup(tree);
    }
    virtual Task<bool> FireAsync(TreeRun run) = 0;

protected:
    virtual void Setup(LauncherExpress& tree) = 0;

private:
    bool _isSetup = false;
};
