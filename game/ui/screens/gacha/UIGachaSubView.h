#pragma once

#include "engine/animation/Animator.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/gacha/UIGachaActorNameView.h"
#include "game/ui/screens/gacha/UIGachaModel.h"

// A banner's own picture, the template at its `Address`. This plain one has buttons that present heroes:
// {"call": "OnClickHero", "with": "10001"}.
class UIGachaSubView : public Component {
public:
    void Setup(UIGachaModel::Showing& it, bool isFirst);
    void OnClickHero(std::string_view group);
    virtual void OnClickPickUp() {}
    std::span<const Operation> Operations() const override;
    bool NeedsItsParts() const final { return true; }

protected:
    virtual void Show(UIGachaModel::Showing&, bool /*isFirst*/) {}
    bool TakesTaps() const { return _view && _view->TakesTaps(); }

private:
    Ref<UIView> _view;
};

// The featured hero, who makes an entrance the first time.
class UIGachaSubActorView final : public UIGachaSubView {
public:
    Ref<Animator> MainAnimator;
    std::string StartAnmStateName = "Appear", IdleAnmStateName = "Idle";
    Ref<UISetIllustData> Illustration;
    Ref<UIGachaActorNameView> GachaActorNameView;
    FIELDS(MainAnimator, StartAnmStateName, IdleAnmStateName, Illustration, GachaActorNameView)

private:
    void Show(UIGachaModel::Showing& it, bool isFirst) override;
    void OnClickPickUp() override;

    const ActorData* _hero = nullptr;
};

// The featured weapon.
class UIGachaSubWeaponView final : public UIGachaSubView {
public:
    Ref<UIImage> ImageEquipIcon, ImageActorIllust;
    Ref<UIText> TextName, TextExplain;
    FIELDS(ImageEquipIcon, ImageActorIllust, TextName, TextExplain)

private:
    void Show(UIGachaModel::Showing& it, bool isFirst) override;
    void OnClickPickUp() override;

    const EquipData* _weapon = nullptr;
};

// The own weapons of five heroes.
class UIGachaSubWeaponNormalView final : public UIGachaSubView {
public:
    struct CellInfo {
        const ActorData* Hero;
        const EquipData* Weapon;
    };
    Ref<SceneObject> SlotCells;
    FIELDS(SlotCells)

private:
    void Show(UIGachaModel::Showing& it, bool isFirst) override;

    Rows<CellInfo> _cellInfos;
};

struct UIGachaSubWeaponNormalSlotCell final : SlotCell<UIGachaSubWeaponNormalView::CellInfo> {
    Ref<UIImage> ImageActorPortrait, ImageWeapon;
    Ref<UIText> TextName;
    FIELDS(ImageActorPortrait, ImageWeapon, TextName)
    void Show(UIGachaSubWeaponNormalView::CellInfo& cell) override;
};

// The heroes of whom the special draw begins with the chosen one.
class UIGachaSubActorSpecialView final : public UIGachaSubView {
public:
    Ref<SceneObject> Container;
    Ref<UICountdown> RectTExpireTimeRoot;
    FIELDS(Container, RectTExpireTimeRoot)

private:
    void Show(UIGachaModel::Showing& it, bool isFirst) override;
};

class UIGachaSubActorSpecialSlotCell final : public SlotCell<UIGachaModel::ActorSpecialSubCellInfo> {
public:
    Ref<UIRect> Root;
    Ref<UIImage> ImageIllust;
    Ref<UIGachaActorNameView> GachaActorNameView;
    Ref<SceneObject> Select;
    FIELDS(Root, ImageIllust, GachaActorNameView, Select)

private:
    void Show(UIGachaModel::ActorSpecialSubCellInfo& cell) override;

    const ActorData* _named = nullptr;  // a change of the choice doesn't play the plate again
};
