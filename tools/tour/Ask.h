#pragma once

#include "game/net/MainServerHandler.h"

// Whether the server has agreed to a request. No screen hears of a refusal.
template <class SC>
Task<bool> Ask(Task<SC> request) {
    const SC reply = co_await std::move(request);
    co_return !reply.Error;
}
