#pragma once

#include <optional>
#include <string>

#include "engine/base/Task.h"

// Who is signed in, as the game server wants it proved.
class ITokenSource {
public:
    virtual ~ITokenSource() = default;
    // A fresh ID token for each request. Nothing when nobody is signed in. Never write it to a log.
    virtual Task<std::optional<std::string>> GetUserToken() = 0;
};
