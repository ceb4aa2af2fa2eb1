/*
 * Declares the HUD's view and its menu buttons. The view has no field for the buttons: ShowMenu
 * finds them by component type among the objects below it.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyHUDModel.h"

// One of the buttons at the lower edge.
struct UILobbyHUDMenuSlotCell final : Component {
    // Compared with the current menu to switch ActiveObject, so a button needs its own value set
    // here.
    eLobbyMenu MenuType = eLobbyMenu::None;
    Ref<SceneObject> ActiveObject;
    Ref<Button> ButtonMain;
    FIELDS(MenuType, ActiveObject, ButtonMain)
};

struct UILobbyHUDView final : UIViewOf<UILobbyHUDModel::Showing> {
    Ref<Group> CanvasGroupTop, CanvasGroupBottom;
    Ref<UIImage> ImagePortrait;
    Ref<UIText> TextAcademyRank, TextNickname;
    Ref<SceneObject> ItemContainer, RectTQuest;
    FIELDS_OF(UIView, CanvasGroupTop, CanvasGroupBottom, ImagePortrait, TextAcademyRank, TextNickname,
              ItemContainer, RectTQuest)

private:
    void Initialize(UILobbyHUDModel::Showing& it) override;
    void ShowMenu(eLobbyMenu current);
};
