#pragma once

#include <string>

#include "engine/base/Task.h"

// What the services of a phone show over the game: an account to choose, a price to confirm, an ad.
class IServiceWindow {
public:
    struct Question {
        std::string Title, Text;
        std::string Confirm, Cancel;
        int Seconds = 0;  // before it can be confirmed; they run down in place of "{0}" in the text
    };
    virtual ~IServiceWindow() = default;
    virtual Task<bool> AskAsync(Question question) = 0;
};
