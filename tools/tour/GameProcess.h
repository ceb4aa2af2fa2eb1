#pragma once

#include <functional>

// Each start of the game is a process of its own: only the device's folder, the server and what lies in shared
// memory remember the last one. False when it failed, which it has then told, or crashed.
bool RunApart(const std::function<void()>& start);

namespace detail {
void* MapShared(size_t size);
}

// Lies there until this process ends. The type points nowhere.
template <class T>
T& InSharedMemory() {
    return *new (detail::MapShared(sizeof(T))) T;
}
