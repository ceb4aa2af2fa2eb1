#pragma once

#include <thread>

#include "engine/base/Frame.h"

// Plays frames until the task is through, and gives what came of it. Unless the frames take seconds, time stands
// still meanwhile, however slow the disk or a server is.
template <class T>
auto Await(Task<T> task, double seconds = 0) {
    auto settled = Settle(std::move(task));
    while (!settled.Done()) {
        FrameLoop::Current().Frame(seconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return settled.await_resume();
}
