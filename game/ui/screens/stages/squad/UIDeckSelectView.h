/*
 * Declares the deck chooser's view: references to the parts of the scene, which Initialize sets up
 * for an opening, and ShowPower, which redraws the numbers whenever the squad's power changes.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/stages/squad/SquadCells.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

struct UIDeckSelectView final : UIViewOf<UIDeckSelectModel::Showing> {
    Ref<SceneObject> ContainerDeckSelect, DeckDummy, MainSlotCells, LackIconObject, TextTopExplain;
    Ref<SceneObject> ButtonGroupRootObject, ButtonEdit, ButtonBattleStart, EditModeRoot, ScrollEmptyObject;
    Ref<UIText> TextBattlePoint, TextRecommend, TextExplain;
    /* ShowPower tints the total with the second while IsLack holds, otherwise with the first. */
    Color NormalBattlePointColor, LackBattlePointColor;
    Ref<ScrollList> ScrollView;
    Ref<FigureSlot> Teacher;
    /* Names each field above once more, in the same order. */
    FIELDS_OF(UIView, ContainerDeckSelect, DeckDummy, MainSlotCells, LackIconObject, TextTopExplain,
              ButtonGroupRootObject, ButtonEdit, ButtonBattleStart, EditModeRoot, ScrollEmptyObject,
              TextBattlePoint, TextRecommend, TextExplain, NormalBattlePointColor, LackBattlePointColor,
              ScrollView, Teacher)

private:
    void Initialize(UIDeckSelectModel::Showing& it) override;
    void ShowPower(const UIDeckSelectModel::Showing& it);
};
