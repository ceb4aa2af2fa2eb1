#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Frame.h"

namespace detail {

// Who listens to one thing that tells. The walk is stable: a subscriber may subscribe, leave, clear its own group
// or publish again meanwhile. Who left hears nothing more, who joined hears the next time.
class Listeners {
public:
    struct Listener : ScopeItem {
        virtual ~Listener() = default;
        Listeners* Of = nullptr;

    private:
        void WhenScopeEnds() override;
    };

    Listeners() = default;
    Listeners(const Listeners&) = delete;
    ~Listeners();

    void Add(std::unique_ptr<Listener> listener, Scope& scope);
    bool Empty() const { return _list.empty(); }

    // Calls tell(listener) for each. With newestWins a round ends as soon as a newer one has been through.
    template <class Tell>
    void Each(bool newestWins, Tell&& tell) {
        if (_list.empty()) return;
        const Walk walk(*this, ++_round);
        const size_t count = _list.size();
        for (size_t i = 0; i < count && !(newestWins && walk.Overtaken()); i++) {
            Listener* listener = _list[i];
            if (!listener) continue;
            try {
                tell(*listener);
            } catch (...) {
                ReportError(std::current_exception());
            }
        }
    }

    // Calls tell(listener) for one that has just joined.
    template <class Tell>
    void One(Listener& listener, Tell&& tell) {
        const Walk walk(*this, _round);
        try {
            tell(listener);
        } catch (...) {
            ReportError(std::current_exception());
        }
    }

private:
    struct Walk {
        Walk(Listeners& of, int round) : Of(of), Round(round) { of._walks++; }
        ~Walk() {
            if (--Of._walks == 0 && Of._holes) Of.CloseHoles();
        }
        bool Overtaken() const { return Of._round != Round; }
        Listeners& Of;
        int Round;
    };
    void Remove(Listener* listener);
    void CloseHoles();

    std::vector<Listener*> _list;
    std::vector<std::unique_ptr<Listener>> _left;  // freed after the walk that they left during
    int _round = 0, _walks = 0;
    bool _holes = false;
};

template <class... Args>
struct ListenerTo final : Listeners::Listener {
    explicit ListenerTo(std::function<void(Args...)> call) : Call(std::move(call)) {}
    std::function<void(Args...)> Call;
};

// Numbers and texts are equal by value, shared records by identity; a class of values says so with
// `using EqualByValue = void`. Anything else always counts as new.
template <class T>
concept TellsEquality = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_pointer_v<T> ||
                        std::same_as<T, std::string> || requires(const T& a) {
                            typename T::element_type;
                            { a == a } -> std::convertible_to<bool>;
                        } || requires { typename T::EqualByValue; };

}  // namespace detail

// Tells an event and keeps nothing. Subscribers hear it inside the call, in the order of subscription. Who has a
// const one can listen, and nothing else.
template <class... Args>
class ReactiveCommand {
public:
    void Subscribe(std::function<void(const Args&...)> call, Scope& scope) const {
        _listeners.Add(std::make_unique<detail::ListenerTo<const Args&...>>(std::move(call)), scope);
    }
    void Execute(const Args&... args) {
        _listeners.Each(false, [&](auto& listener) {
            static_cast<detail::ListenerTo<const Args&...>&>(listener).Call(args...);
        });
    }
    bool HasListeners() const { return !_listeners.Empty(); }

private:
    mutable detail::Listeners _listeners;
};

// A value that tells: a new subscriber hears the present one at once, later every change. Made without a value it
// is silent until the first one comes.
template <class T>
class ReactiveProperty {
public:
    ReactiveProperty() = default;
    explicit ReactiveProperty(T value) : _value(std::move(value)), _hasValue(true) {}

    const T& Value() const { return _value; }
    operator const T&() const { return _value; }  // NOLINT: reads like the value
    const T* operator->() const { return &_value; }
    bool HasValue() const { return _hasValue; }

    ReactiveProperty& operator=(T value) {
        Set(std::move(value));
        return *this;
    }
    void Set(T value) {
        if constexpr (detail::TellsEquality<T>)
            if (_hasValue && _value == value) return;
        _value = std::move(value);
        Notify();
    }
    // Tells the present value all the same.
    void Notify() {
        _hasValue = true;
        if (_listeners.Empty()) return;
        _listeners.Each(true, Telling());
    }

    void Subscribe(std::function<void(const T&)> call, Scope& scope) const {
        if (scope.Ended()) return;
        auto added = std::make_unique<detail::ListenerTo<const T&>>(std::move(call));
        auto& listener = *added;
        _listeners.Add(std::move(added), scope);
        if (_hasValue) _listeners.One(listener, Telling());
    }

private:
    // With a copy: a subscriber that sets the property keeps the argument that it was called with.
    auto Telling() const {
        return [value = _value](detail::Listeners::Listener& it) {
            static_cast<detail::ListenerTo<const T&>&>(it).Call(value);
        };
    }
    T _value{};
    bool _hasValue = false;
    mutable detail::Listeners _listeners;
};

namespace detail {

// The first value that a source tells. The subscriber alone owns the signal, so the wait is cancelled when the
// source goes.
template <class T, class Source>
Task<T> FirstOf(const Source& source, Scope& scope) {
    Scope listening(scope);
    auto signal = std::make_shared<Signal<T>>();
    const std::weak_ptr<Signal<T>> heard = signal;
    source.Subscribe([signal = std::move(signal)](const auto&... value) { signal->Set(value...); }, listening);
    Signal<T>* waited = heard.lock().get();
    if (!waited) throw Cancelled();
    co_return co_await waited->Wait(scope);
}

}  // namespace detail

// The next event after this call: begin the wait before doing what causes it. Cancelled when the command goes.
template <class T>
Task<T> Next(const ReactiveCommand<T>& command, Scope& scope) {
    return detail::FirstOf<T>(command, scope);
}
Task<> Next(const ReactiveCommand<>& command, Scope& scope);
