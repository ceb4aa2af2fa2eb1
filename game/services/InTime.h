#pragma once

#include "engine/base/Frame.h"

// For answers of outside services, which may stay away for good: the game must not wait with them. A service that
// answers later still does its work, but nobody hears of it. Time in the background doesn't count.

template <class T>
Task<T> InTime(Task<T> answer, T otherwise, Scope& scope, double seconds = 20) {
    if (!co_await Until([&answer] { return answer.Done(); }, seconds, scope)) co_return otherwise;
    co_return co_await std::move(answer);
}

// False when nothing was heard.
inline Task<bool> InTime(Task<> answer, Scope& scope, double seconds = 20) {
    if (!co_await Until([&answer] { return answer.Done(); }, seconds, scope)) co_return false;
    co_await std::move(answer);
    co_return true;
}
