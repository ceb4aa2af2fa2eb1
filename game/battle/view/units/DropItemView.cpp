/*
 * Flies a dropped item to the unit that picks it up, then reports its arrival. FlyTo switches the
 * collider off and starts a frame callback, which moves the item along the line from its start to
 * the getter's present place. At the end an optional effect is shown, the flight is ended and the
 * caller's function runs.
 */
#include "game/battle/view/units/DropItemView.h"

#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/FXPlayer.h"

void DropItemView::SetupInner() {
    Object().Layer = LayerNumber("Drop");
    if (!MainColloder) MainColloder = Get<Collider>();
}

Guard DropItemView::LiftToTop() {
    const Ref<SortingGroup> group = Get<SortingGroup>();
    // Holds the group and not the view, so the guard can still run when the view is gone.
    const auto sortInto = [group](eSortingLayer layer) {
        if (group) group->SortingLayer = layer;
    };
    sortInto(eSortingLayer::WorldTop);
    return Guard([sortInto] { sortInto(eSortingLayer::DropItem); });
}

void DropItemView::FlyTo(BattleUnitInfo& getter, std::function<void()> arrived) {
    if (MainColloder) MainColloder->SetEnabled(false);
    const Vec2 from = Object().Position().XY();
    // At the feet of who gets it nobody would see it, as what was in a lunch box.
    constexpr float hiddenDistance = 0.4f;
    const bool isHidden = (getter.Position() - from).Length() < hiddenDistance;
    const Vec2 lift = isHidden ? getter.GetExtraPosition("HeadUp") - getter.Position() : Vec2{};
    const double start = FrameLoop::Current().Now(Clock::Game);
    const auto fly = [this, &getter, from, lift, start, arrived = std::move(arrived)] {
        // If the getter is disposed, the flight stops at once without an effect, but the caller is
        // still told.
        if (!getter.IsDisposed()) {
            const float share =
                std::min(float(FrameLoop::Current().Now(Clock::Game) - start) / FlightSeconds, 1.f);
            // Measured from the fixed start, this ends at the getter even if it moves: after 0.15
            // seconds the item is halfway to where the getter stands then.
            Object().SetPosition(from + (getter.Position() - from) * share + lift);
            if (!HasCome(start + FlightSeconds, Clock::Game)) return;
            ShowArrival(getter);
        }
        const auto tell = arrived;  // the end of the flight lets this function go
        _flight.End();
        tell();
    };
    EachFrame(Phase::Update, fly, _flight.Renew(Life()));
}

void DropItemView::ShowArrival(const BattleUnitInfo& getter) const {
    auto* fx = ArrivalFx ? getter.Battle.Make<FXPlayer>(*ArrivalFx) : nullptr;
    if (!fx) return;
    fx->Object().SetPosition(getter.PositionCenter());
    fx->Play(Clock::Real);  // what it brings may stop time
}
