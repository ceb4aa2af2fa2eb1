/*
 * Declares the view of the studies menu and its slot cell, which turns the two flags of a row into
 * a red dot and a lock.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/UIComplexButton.h"
#include "game/ui/screens/academy/hub/UIRudevavevModel.h"

struct UIRudevavevSlotCell final : SlotCell<UIRudevavevModel::CellInfo> {
    // Every Show sets both, so a slot needs both.
    Ref<SceneObject> RedDot;
    Ref<UIUnlockFxPlayer> Lock;
    FIELDS(RedDot, Lock)
    void Show(UIRudevavevModel::CellInfo& row) override;
};

struct UIRudevavevView final : UIViewOf<UIRudevavevModel::Showing> {
    Ref<SceneObject> SlotCells;
    Ref<TweenMono> StartTween;
    Ref<UIComplexButton> ButtonCurriculum;  // its tutorial unlocks and presses it
    FIELDS_OF(UIView, SlotCells, StartTween, ButtonCurriculum)
    void Initialize(UIRudevavevModel::Showing& it) override;
};
