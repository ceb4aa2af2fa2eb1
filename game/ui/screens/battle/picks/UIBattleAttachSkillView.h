/*
 * Declares the view of the level-up pick, whose parts are bound by name through FIELDS_OF and
 * filled once in Initialize.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"

struct UIBattleAttachSkillView final : UIViewOf<UIBattleAttachSkillModel::Showing> {
    Ref<UIText> TextTitle, TextReroll;
    Ref<SceneObject> Body, HeroSlotCellContainer, Container, ButtonReroll, RectTAutoRoot;
    FIELDS_OF(UIView, TextTitle, TextReroll, Body, HeroSlotCellContainer, Container, ButtonReroll, RectTAutoRoot)

private:
    void Initialize(UIBattleAttachSkillModel::Showing& it) override;
};
