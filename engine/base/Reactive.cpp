/*
 * Lets listeners leave while their list is being walked: their places become null, and the list is
 * tidied when the last walk ends.
 */
#include "engine/base/Reactive.h"

#include <algorithm>

namespace detail {

void Listeners::Listener::WhenScopeEnds() { Of->Remove(this); }

Listeners::~Listeners() {
    assert(_walks == 0 && "what tells is destroyed by its own subscriber: give its owner to KeepUntilIdle");
    for (Listener* listener : _list) delete listener;
}

void Listeners::Add(std::unique_ptr<Listener> listener, Scope& scope) {
    if (scope.Ended()) return;
    listener->Of = this;
    scope.Add(*listener, ScopeOrder::Streams);
    _list.push_back(listener.release());
}

void Listeners::Remove(Listener* listener) {
    const auto place = std::ranges::find(_list, listener);
    std::unique_ptr<Listener> gone(listener);
    if (_walks == 0) {
        _list.erase(place);
        return;
    }
    *place = nullptr;
    _holes = true;
    // It may be the very listener whose call is running, so it has to outlive the walk.
    _left.push_back(std::move(gone));
}

void Listeners::CloseHoles() {
    std::erase(_list, nullptr);
    _holes = false;
    // Moved out first, so that a listener's destructor that leads back to Remove does not meet a
    // half-cleared _left.
    const auto left = std::move(_left);
}

}  // namespace detail

Task<> Next(const ReactiveCommand<>& command, Scope& scope) { co_await detail::FirstOf<Nothing>(command, scope); }
