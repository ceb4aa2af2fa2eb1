#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Reactive.h"

// Why something rests at the moment. Each reason is a guard; the same text may be held several times.
class Reasons {
public:
    Guard Hold(std::string reason) {
        _state->List.push_back(reason);
        _state->Count = int(_state->List.size());
        return Guard([state = _state, reason = std::move(reason)] {
            state->List.erase(std::ranges::find(state->List, reason));
            state->Count = int(state->List.size());
        });
    }
    bool Any() const { return !_state->List.empty(); }
    bool Has(std::string_view reason) const {
        return std::ranges::find(_state->List, reason) != _state->List.end();
    }
    const std::vector<std::string>& List() const { return _state->List; }
    const ReactiveProperty<int>& Count() const { return _state->Count; }

private:
    struct State {
        std::vector<std::string> List;
        ReactiveProperty<int> Count{0};
    };
    std::shared_ptr<State> _state = std::make_shared<State>();  // guards may outlive the owner
};
