/*
 * Binds the HUD's widgets to two sources: the Showing for the player's values and LobbyNavigation
 * for the menu, blocking and hiding. The subscriptions are tied to the Showing's Life, so they end
 * with the opening although the navigation lives on.
 */
#include "game/ui/screens/lobby/UILobbyHUDView.h"

#include "engine/base/Services.h"

void UILobbyHUDView::Initialize(UILobbyHUDModel::Showing& it) {
    ShowRows(it.ItemCellInfos, *ItemContainer, it.Life);
    it.NickName.Subscribe([this](const PlayerName& name) { TextNickname->Set(name.Shown); }, it.Life);
    it.Portrait.Subscribe([this](const std::string& sprite) { ShowPortrait(*ImagePortrait, sprite); }, it.Life);
    it.AcademyRank.Subscribe([this](const std::string& rank) { TextAcademyRank->Set(rank); }, it.Life);
    it.IsQuest.Subscribe([this](bool isQuest) { RectTQuest->SetActive(isQuest); }, it.Life);

    auto& navigation = Service<LobbyNavigation>();
    navigation.CurrentMenu.Subscribe([this](eLobbyMenu menu) { ShowMenu(menu); }, it.Life);
    // Counts reasons instead of keeping a flag: with two reasons, lifting one leaves the blocker
    // up.
    navigation.BlockReasons.Count().Subscribe([this](int count) { Blocker->SetActive(count > 0); }, it.Life);
    navigation.IsHide.Subscribe(
        [this](bool isHide) {
            for (const Ref<Group>& bar : {CanvasGroupTop, CanvasGroupBottom}) {
                // Transparency alone wouldn't stop taps, so both are switched together.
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
