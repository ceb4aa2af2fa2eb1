/*
 * Draws a hero's portraits as cells and the selected one once more on its own. Both follow the
 * rows.
 */
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeView.h"

#include "game/data/ActorTables.h"

void UICharacterPortraitChangeSlotCell::Show(UICharacterPortraitChangeModel::CellInfo& row) {
    // A locked portrait differs in back colour, grey and lock, yet the cell still shows its
    // picture.
    ImagePortraitBack->Tint = row.IsActive ? ColorPortraitBackNormal : ColorPortraitBackDisable;
    ImagePortrait->ShowIcon("ActorPortraitAtlas", row.Data->IconSprite);
    ImagePortrait->Grey = !row.IsActive;
    LockObject->SetActive(!row.IsActive);
    SelectObject->SetActive(row.IsSelect);
}

void UICharacterPortraitChangeView::Initialize(UICharacterPortraitChangeModel::Showing& it) {
    ShowRows(it.CellInfos, *SlotCells, it.Life);
    // The kind of change does not matter, as the selection is read afresh each time.
    it.CellInfos.Subscribe([this, &it](eRows) { ShowChosen(it.CellInfos.Selected()); }, it.Life);
}

void UICharacterPortraitChangeView::ShowChosen(const UICharacterPortraitChangeModel::CellInfo* row) {
    // Comes before the early return, so that the button is off without a selection too.
    ButtonChange->Off = !row || !row->IsActive;
    if (!row) return;
    ImageChosen->ShowIcon("ActorPortraitAtlas", row->Data->IconSprite);
    ImageChosen->Grey = !row->IsActive;
    TextChosen->SetKey(row->Data->Name);
}
