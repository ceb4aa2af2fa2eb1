/*
 * Draws the lobby hero choice: class tabs, hero cards, the class name and the large figure. The
 * rows come from UIChangeLobbyModel::Showing, and the view follows their changes for as long as
 * it.Life lasts.
 */
#include "game/ui/screens/account/profile/UIChangeLobbyView.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"

void UIChangeLobbyTabSlotCell::Show(UIChangeLobbyModel::ClassRow& row) {
    RectTNormal->SetActive(!row.IsSelect);
    RectTActive->SetActive(row.IsSelect);
    ImageClassIcon->ShowIcon("ClassIconAtlas", row.Data->IconSprite);
}

// A row without Info has no player record to draw, so its card is set up from the table data
// instead.
void UIChangeLobbySlotCell::Show(UIChangeLobbyModel::HeroRow& row) {
    if (row.Info)
        Card->Setup(*row.Info);
    else
        Card->SetupNotHave(*row.Data);
    ImageBackground->Tint = row.Info ? ColorBackgroundNormal : ColorBackgroundDisable;
    RectTLobby->SetActive(row.IsLobby);
    RectTSelect->SetActive(row.IsSelect);
}

void UIChangeLobbyView::Initialize(UIChangeLobbyModel::Showing& it) {
    ShowRows(it.TabCellInfos, *TabContainer, it.Life);
    ShowRows(it.CellInfos, *MainContainer, it.Life, Appearing());
    it.TabCellInfos.Subscribe(
        [this, &it](eRows) {
            // With no tab selected the last class name stays.
            if (const auto* tab = it.TabCellInfos.Selected()) TextClass->SetKey(tab->Data->Name);
        },
        it.Life);
    // A tab without the lobby's hero opens with no selection, so the button stays off until an
    // owned hero is tapped.
    it.CellInfos.Subscribe([this, &it](eRows) { ButtonConfirm->Off = !it.CellInfos.Selected(); }, it.Life);
    it.Figure.Subscribe([this, &it](const std::string& address) { Figure->Show(address, it.Life); }, it.Life);
}
