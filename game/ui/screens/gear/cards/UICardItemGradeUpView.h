/*
 * Lays out the grade-up popup, its result, and the graded card that the exceed popup uses as well.
 */
#pragma once

#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

// A card above the name of its grade. The template "GradedCard" is one.
struct UIGradedCard final : Component {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIImage> ImageGrade;
    Ref<UIText> TextGrade;
    FIELDS(CardSlotCell, ImageGrade, TextGrade)
    void Setup(const CardData& card);
};

// Compares the card with its next grade and lists the price. Initialize only subscribes; ShowOffer
// does the drawing, again for each new offer.
struct UICardItemGradeUpView final : UIViewOf<UICardItemGradeUpModel::Showing> {
    // CurrentGrade is filled for each offer, NextGrade just when there is a next row.
    Ref<UIGradedCard> CurrentGrade, NextGrade;
    Ref<SceneObject> ImageArrow;
    // Set to true when the offer has no next grade.
    Ref<UIState> UIState_MaxGrade;
    Ref<UIText> TextCardCount, TextExplainNextGrade, TextReqGradeUpCardCount;
    Ref<UIReqItemSlotCell> ReqGoldSlotCell;
    // Switched off while copies or gold fall short.
    Ref<Button> ButtonGradeUpActive;
    FIELDS_OF(UIView, CurrentGrade, NextGrade, ImageArrow, UIState_MaxGrade, TextCardCount, TextExplainNextGrade,
              TextReqGradeUpCardCount, ReqGoldSlotCell, ButtonGradeUpActive)

private:
    void Initialize(UICardItemGradeUpModel::Showing& it) override;
    void ShowOffer(const CardInfo& card, const UICardItemGradeUpModel::CellInfo& offer);
};

// Shows the grade just reached. Title and explanation arrive as text keys, so this view needn't
// know whether copies or exceeding brought the card here.
struct UICardItemGradeUpResultView final : UIViewOf<UICardItemGradeUpResultModel::Showing> {
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIImage> ImageResultGrade;
    Ref<UIText> TextTitle, TextResultGrade, TextResultExplain;
    // Parent of the option cells that ShowOptions binds.
    Ref<SceneObject> ContainerOptions;
    FIELDS_OF(UIView, CardSlotCell, ImageResultGrade, TextTitle, TextResultGrade, TextResultExplain,
              ContainerOptions)

private:
    void Initialize(UICardItemGradeUpResultModel::Showing& it) override;
};
