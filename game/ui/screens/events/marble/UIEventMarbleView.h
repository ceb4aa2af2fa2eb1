/*
 * Declares the board's view and the cell for one square. The piece and the squares share one
 * coordinate origin, so a hop is a tween of CharacterRoot to the position of a cell. The numbers
 * after the references tune the throw and the hop, and are listed as fields along with them.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/events/marble/UIDie.h"
#include "game/ui/screens/events/marble/UIEventMarbleModel.h"

struct UIEventMarbleSlotCell final : SlotCell<UIEventMarbleModel::CellInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(UIEventMarbleModel::CellInfo& row) override { ItemSlotCell->Setup(*row.Info); }
    void PlayTouch();  // it gives way under the piece
};

struct UIEventMarbleView final : UIViewOf<UIEventMarbleModel::Showing> {
    Ref<UIText> TextTitle, TextBonus, TextPopupBonus;
    Ref<UICountdown> Countdown;
    // Square() finds a cell by its position among these, so reordering them reroutes the walk.
    Ref<SceneObject> SlotCells;  // the squares, in the order of the walk
    Ref<UIRect> CharacterRoot;   // counts its place from the same point as they do
    Ref<FigureSlot> HeroView;
    Ref<Button> ButtonRoll;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<SceneObject> NoDice, BonusPopupRoot;
    Ref<UIDie> Cube;
    // Per hop: with these values a move of 3 squares takes about 0.9 seconds.
    float JumpPower = 50, JumpDuration = 0.3f;
    Vec2 DicePos;
    int32_t DiceNum = 1;
    // The duration also times the spin, so the two can't drift apart.
    float DiceJumpPower = 10, DiceJumpDuration = 1;
    eEase DiceJumpEase = eEase::OutBounce;
    FIELDS_OF(UIView, TextTitle, TextBonus, TextPopupBonus, Countdown, SlotCells, CharacterRoot, HeroView,
              ButtonRoll, ReqItemSlotCell, NoDice, BonusPopupRoot, Cube, JumpPower, JumpDuration, DicePos, DiceNum,
              DiceJumpPower, DiceJumpDuration, DiceJumpEase)

private:
    void Initialize(UIEventMarbleModel::Showing& it) override;
    void ShowHeader(const UIEventMarbleModel::MainCellInfo& info, const ItemData* dice);
    // Null for an index past the cells; callers must check.
    UIEventMarbleSlotCell* Square(size_t square) const;
    Task<> ThrowAsync(int32_t face, Scope& scope);
    Task<> HopAsync(size_t square, Scope& scope);
};
