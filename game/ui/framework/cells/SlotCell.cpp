/*
 * Holds what list cells do whatever the type of their rows: answering named button calls, heeding
 * the view above them, fading in, and placing a list at its opening row.
 */
#include "game/ui/framework/cells/SlotCell.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/stack/UIView.h"

std::span<const Operation> SlotCellBase::Operations() const {
    static constexpr Operation operations[] = {Do<&SlotCellBase::OnClickSlotCell>("OnClickSlotCell"),
                                               Do<&SlotCellBase::OnClickCellButton>("OnClickCellButton")};
    return operations;
}

bool SlotCellBase::TakesTaps() const {
    const UIView* view = Object().GetAbove<UIView>();
    return !view || view->TakesTaps();
}

void SlotCellBase::Appear(std::optional<float> delay) {
    Group* group = Get<Group>();
    if (!group) return;
    // The slot is emptied before Alpha is set, so that a fade begun for an earlier row cannot
    // write over it.
    _appears = Tween();
    group->Alpha = 1;
    if (delay) _appears = TweenTo(AlphaOf(*group), 1, 0.3f).From(0).After(*delay).Play(Clock::Real, Life());
}

void StartAt(RecycledList& list, std::optional<size_t> focus) {
    // Only a ScrollList can centre the row.
    auto* rows = dynamic_cast<ScrollList*>(&list);
    if (rows && focus)
        rows->JumpTo(int(*focus), eEdge::Middle);
    else
        list.SetPosition(float(focus.value_or(0)));
}
