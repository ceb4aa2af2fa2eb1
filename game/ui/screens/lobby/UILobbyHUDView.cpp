#include "game/ui/screens/lobby/UILobbyHUDView.h"

void UILobbyHUDView::Initialize(UILobbyHUDModel::Showing& it) {
    ShowRows(it.ItemCellInfos, *ItemContainer, it.Life);
    it.PortraitInfo.Subscribe(
        [this](const UILobbyHUDModel::PortraitCellInfo& info) {
            TextNickname->Set(info.NickName);
            TextAcademyRank->Set(info.AcademyRank);
            ImagePortrait->ShowIcon("TeacherPortraitAtlas", info.Portrait);
        },
        it.Life);
    it.IsQuest.Subscribe([this](bool isQuest) { RectTQuest->SetActive(isQuest); }, it.Life);

    LobbyNavigation& navigation = *it.Navigation;
    navigation.CurrentMenu.Subscribe([this](eLobbyMenu menu) { ShowMenu(menu); }, it.Life);
    navigation.BlockReasons.Count().Subscribe([this](int count) { Blocker->SetActive(count > 0); }, it.Life);
    navigation.IsHide.Subscribe(
        [this](bool isHide) {
            for (const Ref<Group>& bar : {CanvasGroupTop, CanvasGroupBottom}) {
                bar->Alpha = isHide ? 0 : 1;
                bar->TakesTaps = !isHide;
            }
        },
        it.Life);
}

void UILobbyHUDView::ShowMenu(eLobbyMenu current) {
    for (UILobbyHUDMenuSlotCell* cell : Object().GetAllBelow<UILobbyHUDMenuSlotCell>())
        cell->ActiveObject->SetActive(cell->MenuType == current);
}
