#pragma once

#include "game/ui/framework/stack/UIModel.h"

// For samples of what lies behind a tap, or what the sample account can't bring about: changes a screen as soon as
// it has filled itself. Its opening alone doesn't say so, since the view may still have to load.
template <class Showing>
void OnceFilled(const std::shared_ptr<Showing>& it, std::type_identity_t<std::function<void(Showing&)>> change) {
    it->Life.Start([](Showing& it, auto change) -> Task<> {
        co_await it.Model().UI().WaitForOpenAsync(it.shared_from_this(), it.Life);
        change(it);
    }(*it, std::move(change)));
}
