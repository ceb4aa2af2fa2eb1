#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeView.h"

#include "game/data/ActorTables.h"

void UICharacterPortraitChangeSlotCell::Show(UICharacterPortraitChangeModel::CellInfo& row) {
    ImagePortraitBack->Tint = row.IsActive ? ColorPortraitBackNormal : ColorPortraitBackDisable;
    ImagePortrait->ShowIcon("ActorPortraitAtlas", row.Data->IconSprite);
    ImagePortrait->Grey = !row.IsActive;
    TextName->SetKey(row.Data->Name);
    LockObject->SetActive(!row.IsActive);
    SelectObject->SetActive(row.IsSelect);
}

void UICharacterPortraitChangeView::Initialize(UICharacterPortraitChangeModel::Showing& it) {
    ShowRows(it.CellInfos, *SlotCells, it.Life);
    it.CellInfos.Subscribe([this, &it](eRows) { ButtonChange->Off = !it.IsEnableButtonChange(); }, it.Life);
}
