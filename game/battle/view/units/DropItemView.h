#pragma once

#include "engine/scene/Template.h"
#include "game/battle/core/bases/BattleUnitView.h"

// An item on the field. It lies still until somebody picks it up, and then flies to them.
class DropItemView final : public BattleUnitView {
public:
    static constexpr float FlightSeconds = 0.3f;

    Ref<Collider> MainColloder;                 // left out: the one beside it
    std::shared_ptr<const Template> ArrivalFx;  // plays on who gets it
    FIELDS_OF(BattleUnitView, MainColloder, ArrivalFx)

    Collider* GetMainCollider() const override { return MainColloder.Get(); }
    Guard LiftToTop() override;
    void FlyTo(BattleUnitInfo& getter, std::function<void()> arrived) override;

private:
    void SetupInner() override;
    void ShowArrival(const BattleUnitInfo& getter) const;

    ScopeSlot _flight;
};
