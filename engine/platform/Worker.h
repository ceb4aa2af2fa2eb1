#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/base/Task.h"

// How many works have been given away whose results are not yet on their way to a frame.
int WorksUnderWay();

namespace detail {
Task<> RunOnWorker(std::function<void()> work, Scope& scope);
}

// Reads or decodes something on another thread; the task goes on in a frame after that, with the result or the
// error. The work touches nothing but what it was given by value.
template <std::copy_constructible Work>
Task<std::invoke_result_t<Work>> OnWorker(Work work, Scope& scope) {
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    co_await detail::RunOnWorker([result, work = std::move(work)]() mutable { result->emplace(work()); }, scope);
    co_return std::move(**result);
}
