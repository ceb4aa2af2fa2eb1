/*
 * Declares the roulette view and its prize cells. The cells are children of RotateRoot and are
 * carried round by it, while each sets its own item upright again.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/events/roulette/UIEventRoulletModel.h"

// A prize, which stays upright while the wheel turns.
struct UIEventRoulletSlotCell final : SlotCell<UIEventRoulletModel::CellInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)

private:
    // The count already includes the doubling of a fever, so nothing is added here.
    void Show(UIEventRoulletModel::CellInfo& row) override { ItemSlotCell->Setup(row.Info); }
    // Has to be repeated as long as the wheel turns, since the parent's rotation would otherwise
    // tilt the item.
    void LateUpdate() override { ItemSlotCell->Object().SetRotation(Quat()); }
};

struct UIEventRoulletView final : UIViewOf<UIEventRoulletModel::Showing> {
    Ref<UIText> TextTitle, TextRemainCount, TextFever;
    Ref<UICountdown> Countdown;
    // RotateRoot both holds the prizes and is turned. Of the other two, one is on at a time, by
    // whether there is a fever.
    Ref<SceneObject> RotateRoot, NormalObjects, FeverObjects;
    Ref<UIImage> FeverMask;
    // The first of each pair plays while the wheel turns, the second when it stands.
    Ref<SceneObject> SpinParticle1, SpinParticle2, SpinFeverParticle1, SpinFeverParticle2;
    // Length of the turn only. The wait for the burst afterwards comes from its particle emitter.
    float Duration = 1;
    eEase Ease = eEase::OutQuad;
    FIELDS_OF(UIView, TextTitle, TextRemainCount, TextFever, Countdown, RotateRoot, NormalObjects, FeverObjects,
              FeverMask, SpinParticle1, SpinParticle2, SpinFeverParticle1, SpinFeverParticle2, Duration, Ease)

private:
    void Initialize(UIEventRoulletModel::Showing& it) override;
    void ShowPanel(const UIEventRoulletModel::CommonCellInfo& panel);
    Task<> RotateAsync(UIEventRoulletModel::Showing& it, size_t cell);
    void TurnTo(float degrees);

    // Where the next turn starts from.
    float _angle = 0;  // within one turn
};
