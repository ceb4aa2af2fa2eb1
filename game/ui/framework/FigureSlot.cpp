/*
 * Rents a figure from the asset pool, hangs it below this object and drives its animator. Each
 * ShowAsync renews one scope slot, which ends the former request and destroys its figure.
 */
#include "game/ui/framework/FigureSlot.h"

#include "engine/animation/Animator.h"
#include "engine/base/Services.h"
#include "game/core/AssetPool.h"

namespace {
constexpr double LongestWait = 10;
}

Task<bool> FigureSlot::ShowAsync(std::string address, Scope& scope) {
    Scope& shown = _shown.Renew(scope);
    shown.EndWith(Life());
    const auto rented =
        co_await ::Settle(Service<AssetPool>().RentObjectAsync(std::move(address), LongestWait, shown));
    // An ended caller is cancelled, while a failed or replaced request only gives false.
    if (scope.Ended()) throw Cancelled();
    if (!rented || !*rented.Value) co_return false;
    _figure = *rented.Value;
    // The figure is captured itself, since _figure may name a later one when this scope ends.
    shown.WhenEnds([figure = _figure] {
        if (figure) figure->Destroy();
    });
    _figure->SetParent(&Object());
    _figure->SetActive(true);
    if (Animator* moves = Moves()) moves->RealTime = true;
    // The new animator doesn't know what was asked before it came, so the remembered state is set
    // again.
    SetRun(_runs);
    co_return true;
}

Animator* FigureSlot::Moves() const { return _figure ? _figure->GetBelow<Animator>() : nullptr; }

void FigureSlot::SetRun(bool run) {
    _runs = run;
    if (Animator* moves = Moves()) moves->Set("IsRun", run);
}

void FigureSlot::SetAnimatorEnable(bool enabled) {
    if (Animator* moves = Moves()) moves->SetEnabled(enabled);
}
