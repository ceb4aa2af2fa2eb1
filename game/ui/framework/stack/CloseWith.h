#pragma once

#include "game/ui/framework/stack/UIModel.h"

// The screen closes, at the latest, when the scope ends.
inline void CloseWith(CallUIEvent& it, Scope& scope) {
    scope.WhenEnds([opening = it.weak_from_this()] {
        if (const auto open = opening.lock()) open->Close();
    });
}

// What leads elsewhere stays until the next screen is seen, so that the player never lands in between. When
// that one doesn't come, it stays altogether.
inline Task<> CloseForAsync(CallUIEvent& it, std::shared_ptr<CallUIEvent> next) {
    if (co_await it.Model().UI().WaitForOpenAsync(std::move(next), it.Life)) it.Close();
}

// Until the screen has closed. Nobody would hear its answer after the scope, so it closes with that.
inline Task<> WhileOpenAsync(std::shared_ptr<CallUIEvent> it, Scope& scope) {
    Scope shown(scope);
    CloseWith(*it, shown);
    co_await it->WhenEnded(scope);
}

// For a screen that is about something which may end meanwhile: it closes as soon as this is so.
inline Task<> CloseWhenAsync(CallUIEvent& it, std::function<bool()> isOver) {
    co_await Until(std::move(isOver), it.Life);
    it.Close();
}
