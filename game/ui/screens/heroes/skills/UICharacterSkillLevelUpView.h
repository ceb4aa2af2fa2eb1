/*
 * Binds the widgets of the skill popup to its model's Showing. Initialize runs the setup and
 * subscribes, ShowSlider follows the number of levels to add, and ShowChoice redraws what depends
 * on the level aimed at.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

struct UICharacterSkillLevelUpView final : UIViewOf<UICharacterSkillLevelUpModel::Showing> {
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextSkillTitle, TextSkillName, TextSkillExplain, TextLevel, TextNextLevel;
    Ref<SceneObject> ImageLevelArrow, Goto;
    Ref<SceneObject> Group0Root;
    Ref<ParticlePlayer> FxStartSkill;
    Ref<UIState> StateStartSkill;
    // One of these three is shown.
    Ref<SceneObject> GroupSlider, GroupConfirmMaxLevel, GroupConfirm;
    Ref<UISlider> LevelUpSlider;
    Ref<UIText> TextSliderCount;
    Ref<UIReqItemSlotCell> LevelUpMaterialSlotCell;
    Ref<Button> ButtonLevelUp;
    Ref<SceneObject> RectTTutorialFocusArea, RectTTutorialFocusArea2;
    // Each Ref above is named here a second time, so a widget that is added, renamed or removed
    // has to change in both places.
    FIELDS_OF(UIView, ImageIcon, TextSkillTitle, TextSkillName, TextSkillExplain, TextLevel, TextNextLevel,
              ImageLevelArrow, Goto, Group0Root, FxStartSkill, StateStartSkill, GroupSlider, GroupConfirmMaxLevel,
              GroupConfirm, LevelUpSlider, TextSliderCount, LevelUpMaterialSlotCell, ButtonLevelUp,
              RectTTutorialFocusArea, RectTTutorialFocusArea2)

private:
    void Initialize(UICharacterSkillLevelUpModel::Showing& it) override;
    void ShowSlider(UICharacterSkillLevelUpModel::Showing& it);
    // Whether this is only a look at the skill comes separately, since CellInfo doesn't carry it.
    void ShowChoice(const UICharacterSkillLevelUpModel::CellInfo& choice, bool isDummy);
};
