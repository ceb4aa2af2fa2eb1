/*
 * Declares the tray's cell and the view of the event. The view stands beside the shared frame and
 * adds the grid and the progress text; each cell brings the tween that the view plays when its
 * tray is taken.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/scene/Beside.h"
#include "game/ui/screens/events/characters/UICharacterEventFrame.h"
#include "game/ui/screens/events/characters/UIEventVaviModel.h"

// A place of the grid. Its tray is gone once it has been taken.
struct UIEventVaviMainSlotCell final : SlotCell<UIEventVaviModel::MainCellInfo> {
    Ref<SceneObject> Tray, RedDotObject;
    Ref<UIItemSlotCell> RewardSlotCell;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    // Awaited through PlayGetFxAsync, so its length decides how long the tray stays after the
    // purchase.
    Ref<TweenMono> TweenPlayer;
    FIELDS(Tray, RedDotObject, RewardSlotCell, ReqItemSlotCell, TweenPlayer)
    void Show(UIEventVaviModel::MainCellInfo& row) override;
};

struct UIEventVaviView final : UIViewOf<UIEventVaviModel::Showing>, Beside<UICharacterEventFrame> {
    Ref<SceneObject> ContainerMainSlotCell;
    Ref<UIText> TextMainProgress;
    FIELDS_OF(UIView, ContainerMainSlotCell, TextMainProgress)

private:
    void Initialize(UIEventVaviModel::Showing& it) override;
    Task<> PlayGetFxAsync(int32_t slot, Scope& scope);
};
