#pragma once

#include <stdexcept>

#include "engine/base/Task.h"

// What a task has given; it must be done.
template <class T>
T ResultOf(Task<T>& task) {
    if (!task.Done()) throw std::logic_error("the task is still on its way");
    return task.await_resume();
}
template <class T>
T ResultOf(Task<T>&& task) {
    return ResultOf(task);
}
