/*
 * Draws the picker from its Showing. Each cell renders one candidate, while ShowChoice redraws the
 * count, the confirm button and the info panel when the rows report a change.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialView.h"

#include "engine/base/Text.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIEquipItemGradeUpSelectMaterialSlotCell::Show(UIEquipItemGradeUpSelectMaterialModel::CellInfo& row) {
    ItemSlotCell->Setup(row.Info->Data, LevelText(row.Info->Level));
    Selected->SetActive(row.IsPicked);
    Focus->SetActive(row.IsSelect);
}

void UIEquipItemGradeUpSelectMaterialView::Initialize(UIEquipItemGradeUpSelectMaterialModel::Showing& it) {
    ShowRows(it.MaterialCellInfos, *ScrollView, it.Life, {.Together = ScrollView->Columns});
    it.MaterialCellInfos.Subscribe([this, &it](eRows) { ShowChoice(it); }, it.Life);
}

void UIEquipItemGradeUpSelectMaterialView::ShowChoice(UIEquipItemGradeUpSelectMaterialModel::Showing& it) {
    // One pick out of three reads "1/3".
    TextCount->Set(Format("{0}/{1}", it.Picked.size(), it.RemainCount));
    ButtonConfirm->Off = it.Picked.empty();
    const auto* row = it.MaterialCellInfos.Selected();
    SelectInfoRoot->SetActive(row);
    // Without a selected row the panel is hidden and there is no weapon to read. With one, exactly
    // one of the add and remove buttons shows.
    if (!row) return;
    WeaponSheet->Setup(*row->Info, *row->Info->Data);
    ButtonAdd->SetActive(!row->IsPicked);
    ButtonRemove->SetActive(row->IsPicked);
}
