#pragma once

#include <string>

#include "engine/base/Task.h"

// A message with one button, over everything that is open. The tasks end when the player has pressed it, and not
// before: when something else closes the box, such as a change of scene, it comes again.
class IConfirmBox {
public:
    virtual ~IConfirmBox() = default;
    virtual Task<> OpenConfirm(std::string title, std::string text) = 0;
    // Also over the busy indicator, while a request still waits.
    virtual Task<> OpenConfirmOverlay(std::string title, std::string text) = 0;
};
