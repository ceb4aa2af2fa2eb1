#pragma once

#include <string>

#include "engine/base/Task.h"

// What the services of a phone show over the game: an account to choose, a price to confirm, an ad.
class IServiceWindow {
public:
    struct Question {
        std::string Title, Text;
        std::string Confirm, Cancel;
        int Seconds = 0;  // of a film that plays before it can be confirmed
    };
    virtual ~IServiceWindow() = default;
    virtual Task<bool> AskAsync(Question question) = 0;
};
