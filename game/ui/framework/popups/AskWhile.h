#pragma once

#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/UIController.h"

// Asks about an offer that may end before the player answers: the question closes with it, and with whoever asks.
// True when the player agrees and the offer still stands.
//
//     const auto stands = [this, banner] { return _gacha.IsOffered(*banner); };
//     if (!co_await AskWhileAsync<UIMessageBoxModel>(_ui, it.Life, stands, box)) co_return;
template <class Question, class... Args>
Task<bool> AskWhileAsync(UIController& ui, Scope& scope, std::function<bool()> stands, Args... args) {
    if (!stands()) co_return false;
    const auto question = ui.Open<Question>(std::move(args)...);
    question->Life.Start(CloseWhenAsync(*question, [stands] { return !stands(); }));
    co_await WhileOpenAsync(question, scope);
    if (question->Answer != eAnswer::Ok) co_return false;
    co_return stands();
}
