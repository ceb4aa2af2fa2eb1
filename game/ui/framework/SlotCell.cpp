/*
 * Gives every list cell its tap operation, the check whether taps count, and its fade on
 * appearing.
 */
#include "game/ui/framework/SlotCell.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/UIView.h"

std::span<const Operation> SlotCellBase::Operations() const {
    static constexpr Operation operations[] = {Do<&SlotCellBase::OnClickSlotCell>("OnClickSlotCell")};
    return operations;
}

bool SlotCellBase::TakesTaps() const {
    const UIView* view = Object().GetAbove<UIView>();
    // A cell outside any view takes taps.
    return !view || view->TakesTaps();
}

void SlotCellBase::Appear(std::optional<float> delay) {
    Group* group = Get<Group>();
    if (!group) return;
    // Cells are reused, perhaps in the middle of a fade, so the old tween is dropped and full
    // alpha restored before a new one begins.
    _appears = Tween();
    group->Alpha = 1;
    if (delay) _appears = TweenTo(AlphaOf(*group), 1, 0.3f).From(0).After(*delay).Play(Clock::Real, Life());
}
