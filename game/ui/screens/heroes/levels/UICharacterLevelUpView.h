/*
 * Declares the level-up view and the cell for one material. The view fills its parts from the
 * model's showing; the cell draws one row and shakes when the view passes on the model's wish.
 */
#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"

struct UICharacterLevelUpSlotCell final : SlotCell<StudyMaterial> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> SelectObject;
    Ref<UIText> TextSelectCount;  // how many are left
    FIELDS(ItemSlotCell, SelectObject, TextSelectCount)

    void Show(StudyMaterial& row) override;
    // Separate from Show, which also runs for changes that are no tap, such as a move of the
    // slider.
    void PlaySelectFx();

private:
    // Holds the running shake past the call that starts it; the next one is assigned over it.
    TweenSlot _shakes;
};

struct UICharacterLevelUpView final : UIViewOf<UICharacterLevelUpModel::Showing> {
    Ref<UIHeroCard> Learner;
    Ref<UIText> TextCurrentLevel, TextNextLevel;
    // Both are filled from 0 to 1 of a level. FillCurrent drops to 0 once the result is another
    // level.
    Ref<UIImage> FillCurrent, FillResult;
    Ref<SceneObject> SlotCells;
    Ref<UISlider> SliderExp;
    // The left one names the selected material, the right one shows its count and maximum, such as
    // 3/20.
    Ref<UIText> TextSliderL, TextSliderR;
    Ref<UIReqItemSlotCell> ReqItemGold;
    Ref<Button> ButtonLevelUp;
    Ref<SceneObject> RectTTutorialFocusArea;
    FIELDS_OF(UIView, Learner, TextCurrentLevel, TextNextLevel, FillCurrent, FillResult, SlotCells, SliderExp,
              TextSliderL, TextSliderR, ReqItemGold, ButtonLevelUp, RectTTutorialFocusArea)

private:
    void Initialize(UICharacterLevelUpModel::Showing& it) override;
    void ShowPreview(const UICharacterLevelUpModel::CellInfo& preview);
};
