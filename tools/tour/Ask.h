#pragma once

#include "game/net/MainServerHandler.h"

// Sends a request of the game, and tells whether the server has agreed. No screen hears of a refusal.
template <class Request, class... Values>
Task<bool> Ask(const Request& request, Values... values) {
    const auto reply = co_await request(std::move(values)...);
    co_return !reply.Error;
}
