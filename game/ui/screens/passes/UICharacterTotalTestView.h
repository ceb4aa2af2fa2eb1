/*
 * Declares the view of the report card, with the widgets for the standing and one content for each
 * of the two tabs.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/passes/UICharacterTotalTestModel.h"

struct UICharacterTotalTestView final : UIViewOf<UICharacterTotalTestModel::Showing> {
    Ref<UIImage> ImagePortrait, SliderExp;
    Ref<UIText> TextGrade, TextLevel, TextExp;
    Ref<SceneObject> ContainerTab, TabConttents1;
    Ref<ScrollList> ScrollView1;
    Ref<Button> ButtonGetAllMission;
    /* The reward tab's content is a panel, so it is hidden through its Object(), unlike
       TabConttents1, which is a plain scene object. */
    Ref<UIPassPanel> TabConttents2;
    FIELDS_OF(UIView, ImagePortrait, SliderExp, TextGrade, TextLevel, TextExp, ContainerTab, TabConttents1,
              ScrollView1, ButtonGetAllMission, TabConttents2)

private:
    void Initialize(UICharacterTotalTestModel::Showing& it) override;
    void ShowReport(const UICharacterTotalTestModel::Standing& report);
};
