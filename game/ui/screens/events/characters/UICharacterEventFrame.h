/*
 * Declares the component with the widgets that are the same on the heroes' event screens. An
 * event's view finds it beside itself and calls Show once from its Initialize, and then adds its
 * own rows and pages.
 */
#pragma once

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/screens/events/characters/CharacterEventModel.h"

// What the views of the heroes' events share; it stands beside each. The template "CharacterEventPage" has one.
struct UICharacterEventFrame final : Component {
    Ref<UIText> TextTitle;
    Ref<UICountdown> Countdown;
    Ref<UIReqItemSlotCell> ReqMaterialSlotCell;
    // The main page and its back button are switched together, while the red dot follows the
    // missions that can be claimed.
    Ref<SceneObject> MainRootObject, ButtonBack, MissionRedDot;
    Ref<SceneObject> MissionRootObject, ContainerMissionDaily, ContainerMissionAcc;
    Ref<Button> ButtonGetAllEventAchievement;
    FIELDS(TextTitle, Countdown, ReqMaterialSlotCell, MainRootObject, ButtonBack, MissionRedDot, MissionRootObject,
           ContainerMissionDaily, ContainerMissionAcc, ButtonGetAllEventAchievement)
    bool NeedsItsParts() const override { return true; }

    void Show(CharacterEventShowing& it);

private:
    void ShowMaterial(CharacterEventShowing& it);
    void ShowMissions(CharacterEventShowing& it);
};
