#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/widgets/Widgets.h"

// The look of a mission's row. Active: to be claimed; Disable: taken.
eUIStateType StateOf(eClaim claim);

// A reward of a pass, a calendar or a mission. The template "RewardSlotCell" is one.
struct UIRewardSlotCell final : Component {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> Getable, Geted, Lock;
    FIELDS(ItemSlotCell, Getable, Geted, Lock)

    // Hidden without a reward. A pass locks what is not reached, or not bought.
    void Setup(const ItemInfo* reward, eClaim claim, bool isLocked = false);
};

// The template "PassSlotCell" is one. Its rewards are heard as "Item1" and "Item2".
struct UIPassSlotCell : SlotCell<PassRow> {
    Ref<UIText> TextIndex;
    Ref<UIRewardSlotCell> Item1SlotCell, Item2SlotCell;
    Ref<SceneObject> GetedMark, GetedLineTop, GetedLineBottom;
    Ref<UIImage> ImageActorPortrait;
    Ref<FigureSlot> PostionUIHeroView;
    FIELDS(TextIndex, Item1SlotCell, Item2SlotCell, GetedMark, GetedLineTop, GetedLineBottom,
           Optional(ImageActorPortrait), Optional(PostionUIHeroView))

    void Show(PassRow& row) override;
};

// The template "MissionSlotCell" is one. Its go-to button is heard as "Goto".
struct UIMissionSlotCell final : SlotCell<MissionRow> {
    Ref<UIState> State;
    Ref<UIRewardSlotCell> RewardSlotCell;
    Ref<UIText> TextFlavor, TextExplain, TextProgress;
    Ref<SceneObject> ButtonGoto;
    FIELDS(State, RewardSlotCell, TextFlavor, TextExplain, TextProgress, ButtonGoto)

    void Show(MissionRow& row) override;
};
