/*
 * Declares the view of the card popup, which only displays: it reads the showing and asks the card
 * rules what to offer, and changes neither. Initialize sets up the drawing, and the three Show
 * methods each fill their own part of the scene.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

struct UICardItemView final : UIViewOf<UICardItemModel::Showing> {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIImage> ImageGrade;
    Ref<UIText> TextGrade, TextLevel, TextName, TextType, TextBP;
    Ref<SceneObject> ContainerOptions, Recommend, ButtonLayout, ButtonLevelUpActive, ButtonExceed;
    Ref<UIState> UIState_EquipButton, UIState_ConvertButton;
    FIELDS_OF(UIView, CardSlotCell, ImageGrade, TextGrade, TextLevel, TextName, TextType, TextBP, ContainerOptions,
              Recommend, ButtonLayout, ButtonLevelUpActive, ButtonExceed, UIState_EquipButton,
              UIState_ConvertButton)

private:
    void Initialize(UICardItemModel::Showing& it) override;
    void ShowCard(const CardInfo& card);
    void ShowRecommended(const std::vector<const ActorData*>& heroes);
    /* The card decides which ways of growing are offered, the cell whether this hero can equip it. */
    void ShowButtons(const CardInfo& card, const UICardItemModel::CardItemCellInfo& cell);
};
