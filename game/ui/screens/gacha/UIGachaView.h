/*
 * Declares the gacha screen and the cells of its tab and bonus lists. The cells redraw themselves
 * from one row at a time, while the view listens to the Showing and hands each change to the
 * method for that part. Only the sub view is loaded asynchronously, through ShowBanner and then
 * ShowSubViewAsync.
 */
#pragma once

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/gacha/UIGachaModel.h"

// Show sets each of these parts on every call, shown or hidden, so nothing of an earlier tab is
// left when the cell gets another row.
struct UIGachaTabSlotCell final : SlotCell<UIGachaModel::TabCellInfo> {
    Ref<UIImage> ImageTab;
    Ref<UIState> State;
    Ref<SceneObject> RedDot, PickUp, ActorSpecial;
    Ref<UIText> TextActorSpecialTimer;
    FIELDS(ImageTab, State, RedDot, PickUp, ActorSpecial, TextActorSpecialTimer)
    void Show(UIGachaModel::TabCellInfo& tab) override;
};

struct UIGachaBonusRewardSlotCell final : SlotCell<UIGachaModel::BonusRewardCellInfo> {
    Ref<UIText> TextCount;
    Ref<UIRewardSlotCell> RewardSlotCell;
    FIELDS(TextCount, RewardSlotCell)
    void Show(UIGachaModel::BonusRewardCellInfo& cell) override;
};

class UIGachaView final : public UIViewOf<UIGachaModel::Showing> {
public:
    Ref<FigureSlot> SubViewRoot;  // for the banner's own template
    Ref<SceneObject> ItemContainer;
    Ref<ScrollList> ScrollView;
    Ref<UIText> TextTitle, TextBonus;
    Ref<UICountdown> RectTExpireTimeRoot;
    Ref<SceneObject> BonusRewardRoot, BonusRewardContainer;
    Ref<UIText> TextBonusRewardCount, TextButtonAdGacha, TextSpecialActor;
    Ref<SceneObject> ButtonGacha1, ButtonGacha10, ButtonAdGacha;
    // Takes the place of ButtonGacha1 and ButtonGacha10 on an ActorSpecial banner; the two kinds
    // are not active together.
    Ref<Button> ButtonSpecialActor;
    Ref<UIReqItemSlotCell> ReqItemSlotCellGacha1, ReqItemSlotCellGacha10;
    FIELDS_OF(UIView, SubViewRoot, ItemContainer, ScrollView, TextTitle, TextBonus, RectTExpireTimeRoot,
              BonusRewardRoot, BonusRewardContainer, TextBonusRewardCount, TextButtonAdGacha, TextSpecialActor,
              ButtonGacha1, ButtonGacha10, ButtonAdGacha, ButtonSpecialActor, ReqItemSlotCellGacha1,
              ReqItemSlotCellGacha10)

private:
    void Initialize(UIGachaModel::Showing& it) override;
    void CentreTabs(size_t count);
    void ShowBanner(UIGachaModel::Showing& it);
    // Needs a chosen banner, which it dereferences at once. ShowBanner clears the old sub view
    // before starting it.
    Task<> ShowSubViewAsync(UIGachaModel::Showing& it);
    void ShowInfo(const UIGachaModel::CellInfo& info);
};
