/*
 * Draws the portrait grid and, beside it, the selected portrait with its teacher's name. Both take
 * their sprite from the teacher's row and the variant.
 */
#include "game/ui/screens/account/profile/UIChangeProfileView.h"

#include "game/data/TeacherTables.h"
#include "game/ui/screens/account/profile/PlayerFace.h"

void UIChangeProfileSlotCell::Show(UIChangeProfileModel::PortraitRow& row) {
    ImageBackground->Tint = row.IsEnable ? ColorBackgroundNormal : ColorBackgroundDisable;
    ShowPortrait(*ImagePortrait, row.Data->GetPortrait(row.PortraitIndex));
    // A locked portrait remains recognisable, but gets a grey picture, the disabled background and
    // the lock.
    ImagePortrait->Grey = !row.IsEnable;
    RectTLock->SetActive(!row.IsEnable);
    RectTSelect->SetActive(row.IsSelect);
}

void UIChangeProfileView::Initialize(UIChangeProfileModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, it.Life, {.Together = ScrollView->Columns});
    it.CellInfos.Subscribe([this, &it](eRows) { ShowChosen(it.CellInfos.Selected()); }, it.Life);
}

void UIChangeProfileView::ShowChosen(const UIChangeProfileModel::PortraitRow* row) {
    // Without a selection the picture and name stay as they are.
    if (!row) return;
    ShowPortrait(*ImageChosen, row->Data->GetPortrait(row->PortraitIndex));
    TextChosen->SetKey(row->Data->Name);
}
