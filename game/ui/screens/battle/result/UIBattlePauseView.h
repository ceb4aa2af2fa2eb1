#pragma once

#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

struct UIBattlePauseSkillSlotCell final : SlotCell<UIBattlePauseModel::SkillRow> {
    Ref<SceneObject> RectTActive, RectTEmpty;
    Ref<UIImage> ImageSkillIcon;
    Ref<UIGradeSlotCell> GradeSlotCell;
    FIELDS(RectTActive, RectTEmpty, ImageSkillIcon, GradeSlotCell)
    void Show(UIBattlePauseModel::SkillRow& row) override;
};

struct UIBattlePauseSlotCell final : Component {
    Ref<FigureSlot> Figure;
    Ref<UIImage> ActorPortrait;
    Ref<SceneObject> ContainerActive, ContainerSupport;
    FIELDS(Figure, ActorPortrait, ContainerActive, ContainerSupport)
    void Setup(UIBattlePauseModel::HeroRow& row, Scope& scope);
};

struct UIBattlePauseView final : UIViewOf<UIBattlePauseModel::Showing> {
    Ref<SceneObject> Container;
    Ref<UIDamageShares> DamageShares;
    FIELDS_OF(UIView, Container, DamageShares)

private:
    void Initialize(UIBattlePauseModel::Showing& it) override;
};
