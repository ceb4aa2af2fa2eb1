#include "game/ui/screens/battle/result/UIBattlePauseView.h"

#include "game/data/SkillSources.h"
#include "game/ui/screens/battle/HeroPictures.h"

void UIBattlePauseSkillSlotCell::Show(UIBattlePauseModel::SkillRow& row) {
    RectTActive->SetActive(row.Skill);
    RectTEmpty->SetActive(!row.Skill);
    if (!row.Skill) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", row.Skill->IconSprite);
    const auto* picked = dynamic_cast<const BattleLevelUpSkillData*>(row.Skill);
    GradeSlotCell->Setup(CommonBattleController::MaxBattleSkillLevel, picked ? picked->BattleLevel : 1);
}

void UIBattlePauseSlotCell::Setup(UIBattlePauseModel::HeroRow& row, Scope& scope) {
    ShowFigure(*Figure, *ActorPortrait, *row.Hero, scope);
    ShowRows(row.Actives, *ContainerActive, scope, {.Step = 0.1f});
    ShowRows(row.Supports, *ContainerSupport, scope, {.Step = 0.1f});
}

void UIBattlePauseView::Initialize(UIBattlePauseModel::Showing& it) {
    BindCells<UIBattlePauseSlotCell>(it.Party, *Container,
                                     [&it](auto& cell, auto& row) { cell.Setup(row, it.Life); });
    DamageShares->Setup(it.Shares, it.Life);
}
