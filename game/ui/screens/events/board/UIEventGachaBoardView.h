/*
 * Lays out the view of a gacha board with the cells for its slots and for its bottom row. The view
 * is also the IStage of its model, so the model can await what is played here, from the reveal of
 * cells to the change of round and the finish, before it goes on. The overrides are private and
 * are reached through the two bases.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Beside.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/events/board/UIEventGachaBoardModel.h"

// A slot of the board. The animator beside it has the clips of its reveals.
struct UIEventGachaBoardSlotCell final : SlotCell<UIEventGachaBoardModel::CellInfo>, Beside<Animator> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> Cover;
    FIELDS(ItemSlotCell, Cover)
    void Show(UIEventGachaBoardModel::CellInfo& row) override;
    // Gives the seconds that it takes.
    float Reveal(const UIEventGachaBoardModel::CellInfo& row);
};

struct UIEventGachaBoardBottomSlotCell final : SlotCell<UIEventGachaBoardModel::BottomCellInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(UIEventGachaBoardModel::BottomCellInfo& row) override { ItemSlotCell->Setup(row.Info); }
};

struct UIEventGachaBoardView final : UIViewOf<UIEventGachaBoardModel::Showing>, UIEventGachaBoardModel::IStage {
    Ref<UIText> TextTitle, TextGuide, TextRemainCount;
    Ref<UICountdown> Countdown;
    Ref<Group> CanvasGroupBoard;  // with the strip of its prizes
    Ref<Group> CanvasGroupFinish;
    Ref<Animator> CanvasGroupNextRound;
    Ref<SceneObject> Container;
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, TextTitle, TextGuide, TextRemainCount, Countdown, CanvasGroupBoard, CanvasGroupFinish,
              CanvasGroupNextRound, Container, ScrollView)

private:
    void Initialize(UIEventGachaBoardModel::Showing& it) override;
    // The cells come by value, so the reveal keeps its own while it is suspended, even if the rows
    // of the model are replaced meanwhile.
    Task<> RevealAsync(std::vector<UIEventGachaBoardModel::CellInfo> cells, Scope& scope) override;
    Task<> ChangeRoundAsync(Scope& scope) override;
    // Returns no task, unlike its neighbours, so a caller can't wait for anything that it starts.
    void BeginRound() override;
    Task<> FinishAsync(Scope& scope) override;
    void ShowFinish();
};
