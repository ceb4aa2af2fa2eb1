/*
 * Makes the framework's own components known by name, so that templates can name them. A table
 * pairs each class with its string and is handed over in one call, and a tween node goes to a
 * registry of its own. The function has the form that ScreenFamily::AddComponents expects. Classes
 * such as PopIn or TweenUIRotate are used by no screen's code, so their entry here is what ties
 * them to the game.
 */
#include "game/ui/framework/FrameworkComponents.h"

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/cells/UITabSlotCell.h"
#include "game/ui/framework/cells/UIValueSlotCell.h"
#include "game/ui/framework/check/OnPurpose.h"
#include "game/ui/framework/heroes/Costume.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/heroes/UIHeroView.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/popups/UICommonRewardView.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmView.h"
#include "game/ui/framework/popups/UIMessageBoxView.h"
#include "game/ui/framework/popups/UIReqItemMessageView.h"
#include "game/ui/framework/popups/UISortOptionView.h"
#include "game/ui/framework/popups/UITooltipView.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Display.h"
#include "game/ui/framework/widgets/Fitters.h"
#include "game/ui/framework/widgets/Gauges.h"
#include "game/ui/framework/widgets/PlayOptions.h"
#include "game/ui/framework/widgets/TweenPlaySfx.h"
#include "game/ui/framework/widgets/UIComplexButton.h"
#include "game/ui/framework/widgets/Widgets.h"

// A new component of the framework needs two things here: the include of its header and an entry
// in the table. Concrete classes are listed, not their bases: SlotCellBase is abstract and
// couldn't be created, and ShowRows finds a cell through its SlotCell<Row> base whatever its own
// name is.
void AddFrameworkComponents() {
    // The string is the name that counts for templates, and nothing compares it with the class
    // beside it. Whoever renames a class must change the string and the templates together, or
    // leave both alone. Being static, the table outlives the call; being constexpr, it needs no
    // setup at run time, and an entry that isn't a constant expression stops the build.
    static constexpr ComponentKind kinds[] = {
        KindOf<UITransitionView>("UITransitionView"),
        KindOf<UIBlackBoardView>("UIBlackBoardView"),
        KindOf<UIIndecatorView>("UIIndecatorView"),
        KindOf<UIMouseClickView>("UIMouseClickView"),
        KindOf<UIAlarmView>("UIAlarmView"),
        KindOf<UIPlainView>("UIPlainView"),
        KindOf<UIIAPPurchaseConfirmView>("UIIAPPurchaseConfirmView"),
        KindOf<BoxPanel>("BoxPanel"),
        KindOf<UIMessageBoxView>("UIMessageBoxView"),
        KindOf<UIReqItemMessageView>("UIReqItemMessageView"),
        KindOf<UITooltipView>("UITooltipView"),
        KindOf<UITooltipSourceSlotCell>("UITooltipSourceSlotCell"),
        KindOf<UISortOptionView>("UISortOptionView"),
        KindOf<UISortOptionSlotCell>("UISortOptionSlotCell"),
        KindOf<UICommonRewardView>("UICommonRewardView"),
        KindOf<UICommonRewardSlotCell>("UICommonRewardSlotCell"),
        KindOf<UIItemSlotCell>("UIItemSlotCell"),
        KindOf<UIReqItemSlotCell>("UIReqItemSlotCell"),
        KindOf<UIElementSlotCell>("UIElementSlotCell"),
        KindOf<UIAttackTypeSlotCell>("UIAttackTypeSlotCell"),
        KindOf<UIGradeSlotCell>("UIGradeSlotCell"),
        KindOf<UISpecialWeaponTemplateSlotCell>("UISpecialWeaponTemplateSlotCell"),
        KindOf<UIHeroCard>("UIHeroCard"),
        KindOf<UIRewardSlotCell>("UIRewardSlotCell"),
        KindOf<UIPassSlotCell>("UIPassSlotCell"),
        KindOf<UIValueSlotCell>("UIValueSlotCell"),
        KindOf<UIMissionSlotCell>("UIMissionSlotCell"),
        KindOf<UIState>("UIState"),
        KindOf<UIStateButton>("UIStateButton"),
        KindOf<UIComplexButton>("UIComplexButton"),
        KindOf<UIUnlockFxPlayer>("UIUnlockFxPlayer"),
        KindOf<UITabSlotCell>("UITabSlotCell"),
        KindOf<UIReddotReactor>("UIReddotReactor"),
        KindOf<UISlider>("UISlider"),
        KindOf<UIPlayOptions>("UIPlayOptions"),
        KindOf<UIPageBar>("UIPageBar"),
        KindOf<UIMultiSlider>("UIMultiSlider"),
        KindOf<UISliderRecoveryFx>("UISliderRecoveryFx"),
        KindOf<UICountdown>("UICountdown"),
        KindOf<UIHeroView>("UIHeroView"),
        KindOf<Costume>("Costume"),
        KindOf<FigureSlot>("FigureSlot"),
        KindOf<ActorIllustData>("ActorIllustData"),
        KindOf<UISetIllustData>("UISetIllustData"),
        KindOf<DIllustData>("DIllustData"),
        KindOf<DImage>("DImage"),
        KindOf<SImage>("SImage"),
        KindOf<SText>("SText"),
        KindOf<LinkText>("LinkText"),
        KindOf<ScrollText>("ScrollText"),
        KindOf<UIAnchorScaler>("UIAnchorScaler"),
        KindOf<UIScaleFitter>("UIScaleFitter"),
        KindOf<UISizeFitter>("UISizeFitter"),
        KindOf<UICoverFitter>("UICoverFitter"),
        KindOf<UIParticleSizeFitter>("UIParticleSizeFitter"),
        KindOf<TweenUIMoveByClone>("TweenUIMoveByClone"),
        KindOf<TweenUIRotate>("TweenUIRotate"),
        KindOf<OnPurpose>("OnPurpose"),
        KindOf<PopIn>("PopIn"),
    };
    AddComponentKinds(kinds);
    // TweenPlaySfx is a TweenNode, a part of a tween and not a component on an object. It is
    // therefore added to the kinds of TweenNode, and an entry in the table above wouldn't do.
    TweenNode::Kinds().Add({Entry<TweenPlaySfx, TweenNode>("TweenPlaySfx")});
}
