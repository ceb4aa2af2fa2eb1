/*
 * Declares the view of the squad screen: references to its parts, and the Initialize that binds
 * them to a showing of the model.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/stages/squad/SquadCells.h"
#include "game/ui/screens/stages/squad/UIFormationModel.h"

struct UIFormationView final : UIViewOf<UIFormationModel::Showing> {
    Ref<UIText> TextDeckName, TextBattlePoint, RectTSortText;
    Ref<UIImage> RectTSortArrow;
    Ref<UIPageBar> PageBar;
    Ref<SceneObject> ButtonLeft, ButtonRight, RectTDeckSlotContainer, ScrollEmptyObject, RectTTutorialFocusArea;
    Ref<ScrollList> ScrollView;
    /* Names each reference declared above; one that is added or renamed there must be changed here
       too. */
    FIELDS_OF(UIView, TextDeckName, TextBattlePoint, RectTSortText, RectTSortArrow, PageBar, ButtonLeft,
              ButtonRight, RectTDeckSlotContainer, ScrollEmptyObject, RectTTutorialFocusArea, ScrollView)

private:
    void Initialize(UIFormationModel::Showing& it) override;
};
