/*
 * Declares the card's view and the cell for one line of the collection. The view follows
 * UIProfileModel::Showing and animates the progress bar; the cell shows either a count with its
 * icon or a lock.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/profile/UIProfileModel.h"

struct UIProfileSlotCell final : SlotCell<UIProfileModel::CollectionRow> {
    Ref<UIText> TextName, TextInfo;
    Ref<SceneObject> ImageIcons;  // holds one for each kind of row
    // Active for rows that only keep a place free.
    Ref<SceneObject> Lock;
    FIELDS(TextName, TextInfo, ImageIcons, Lock)
    void Show(UIProfileModel::CollectionRow& row) override;
};

struct UIProfileView final : UIViewOf<UIProfileModel::Showing> {
    Ref<UIText> TextNickName, TextCreateTime, TextUserId, TextAcademyRank, TextSliderExpValue;
    Ref<UIImage> ImagePortrait, SliderExp;
    // The name button is active only while IsEnableChange holds.
    Ref<SceneObject> ButtonChangeNickName, Container, TutorialFocusArea1, TutorialFocusArea2;
    FIELDS_OF(UIView, TextNickName, TextCreateTime, TextUserId, TextAcademyRank, TextSliderExpValue, ImagePortrait,
              SliderExp, ButtonChangeNickName, Container, TutorialFocusArea1, TutorialFocusArea2)

private:
    void Initialize(UIProfileModel::Showing& it) override;
    // Expects a rate from 0 to 1, which the model caps at the top.
    void ShowRankRate(float rate, Scope& scope);
    // Keeps the bar's tween, which runs on after ShowRankRate has returned.
    TweenSlot _fills;
};
