#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Scope.h"

// Thrown out of a wait whose scope has ended. Let it pass: guards and locals clean up on the way.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

namespace detail {

// The one cancellation that all waits throw, so that it is known without being thrown again.
const std::exception_ptr& Cancellation();

struct TaskPromiseBase {
    std::coroutine_handle<> Continuation;
    std::exception_ptr Error;
    Link Started;  // among the tasks of the scope that has started it
    bool Detached = false;

    // A task runs inside the call that makes it, up to its first real wait.
    std::suspend_never initial_suspend() noexcept { return {}; }

    struct FinalAwaiter {
        bool await_ready() noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> me) noexcept {
            TaskPromiseBase& promise = me.promise();
            if (promise.Continuation) return promise.Continuation;
            if (promise.Detached) {
                if (promise.Error) ReportError(promise.Error);
                me.destroy();
            }
            return std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    FinalAwaiter final_suspend() noexcept { return {}; }
    void unhandled_exception() { Error = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskPromiseBase {
    std::optional<T> Value;
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& value) {
        Value.emplace(std::forward<U>(value));
    }
    T Take() { return std::move(*Value); }
};

template <>
struct TaskPromise<void> : TaskPromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void Take() {}
};

}  // namespace detail

// Work that may take several frames, written as straight code. Awaiting a finished one costs no frame.
//
// Arguments are taken by value, or by reference to what outlives the scope (the scope itself, the owner). Write
// tasks as functions: the captures of a lambda die at its first wait.
template <class T = void>
class [[nodiscard]] Task {
public:
    using promise_type = detail::TaskPromise<T>;

    explicit Task(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    Task(Task&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        if (this != &other) {
            Detach();
            _handle = std::exchange(other._handle, nullptr);
        }
        return *this;
    }
    // What is still on its way goes on without its owner.
    ~Task() { Detach(); }

    bool Done() const { return !_handle || _handle.done(); }

    void Detach() {
        if (!_handle) return;
        const auto handle = std::exchange(_handle, nullptr);
        if (!handle.done()) {
            handle.promise().Detached = true;
            return;
        }
        if (auto error = handle.promise().Error) ReportError(error);
        handle.destroy();
    }

    bool await_ready() const { return _handle.done(); }
    void await_suspend(std::coroutine_handle<> waiting) { _handle.promise().Continuation = waiting; }
    T await_resume() {
        struct Destroy {
            std::coroutine_handle<promise_type> Handle;
            ~Destroy() { Handle.destroy(); }
        } frame{std::exchange(_handle, nullptr)};
        if (frame.Handle.promise().Error) std::rethrow_exception(frame.Handle.promise().Error);
        return frame.Handle.promise().Take();
    }

private:
    friend class Scope;
    std::coroutine_handle<promise_type> _handle;
};

template <class T>
Task<T> detail::TaskPromise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}
inline Task<void> detail::TaskPromise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}

template <class T>
void Scope::Start(Task<T> task) {
    if (!task.Done()) _tasks.Append(task._handle.promise().Started);
    task.Detach();
}

// The result as a value: for callers to whom a cancelled or failed task is an ordinary answer.
template <class T>
struct Outcome {
    std::optional<T> Value;
    bool WasCancelled = false;
    std::exception_ptr Error;  // none when cancelled
    explicit operator bool() const { return Value.has_value(); }
};
struct Nothing {};

template <class T>
Task<Outcome<T>> Settle(Task<T> task) {
    Outcome<T> outcome;
    try {
        outcome.Value.emplace(co_await std::move(task));
    } catch (const Cancelled&) {
        outcome.WasCancelled = true;
    } catch (...) {
        outcome.Error = std::current_exception();
    }
    co_return outcome;
}
Task<Outcome<Nothing>> Settle(Task<void> task);

// Waits for every one, then reports the first error in the order of the list.
Task<> AllOf(std::vector<Task<>> tasks);
template <std::same_as<Task<>>... Tasks>
Task<> AllOf(Tasks... tasks) {
    std::vector<Task<>> list;
    (list.push_back(std::move(tasks)), ...);
    return AllOf(std::move(list));
}

// Starts each inside a life of its own; the first that finishes gives its number, the others are ended.
Task<int> AnyOf(std::vector<std::function<Task<>(Scope&)>> starts, Scope& scope);
