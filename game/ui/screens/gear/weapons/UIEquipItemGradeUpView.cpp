/*
 * Draws the offer of a higher grade and, in a view of its own, the grade reached. The offer view
 * fills its material places from the rows and runs ShowOffer again when they report a change. The
 * result view is drawn once, from the weapon it was opened with.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpView.h"

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIEquipItemGradeUpSlotCell::Show(Weapon& weapon) {
    UiState->Setup(weapon ? eUIStateType::Active : eUIStateType::Disable);
    // The weapon is null in an unfilled place, so its data can't be read there; the state alone
    // shows that it is empty.
    if (weapon) ItemSlotCell->Setup(weapon->Data, LevelText(weapon->Level));
}

void UIEquipItemGradeUpView::Initialize(UIEquipItemGradeUpModel::Showing& it) {
    ShowRows(it.MaterialItemCellInfos, *MaterialItemCells, it.Life);
    it.MaterialItemCellInfos.Subscribe([this, &it](eRows) { ShowOffer(it); }, it.Life);
}

void UIEquipItemGradeUpView::ShowOffer(const UIEquipItemGradeUpModel::Showing& it) {
    const EquipData& row = *it.Info->Data;
    const EquipData* next = IsMaxGrade(row) ? nullptr : GradeBeside(row, 1);
    // At the highest grade there is no next row. The weapon's own row then stands in, so that the
    // grade text, tint and option still have something to show.
    const EquipData& result = next ? *next : row;
    MainItemCell->Setup(&row, LevelText(it.Info->Level));
    TextResult->SetKey(GetTextKey(result.Grade));
    ImageResult->Tint = GetColor(result.Grade);
    // Combines this weapon with the row of the offered grade, so the player reads the option as it
    // would become.
    TextOption->Set(WeaponOptionText(*it.Info, result));
    UIStateMaxGrade->Setup(next == nullptr);
    ReqGoldCell->SetupPrice(Service<ItemTable>().Find(ItemTable::GOLD_INDEX), it.GoldHeld, row.GradeUpGoldCount);
    ButtonGradeUpActive->Off = !it.CanGradeUp;
}

void UIEquipItemGradeUpResultView::Initialize(UIEquipItemGradeUpResultModel::Showing& it) {
    const EquipData& row = *it.Info->Data;
    ItemSlotCell->Setup(&row);
    TextResultGrade->SetKey(GetTextKey(row.Grade));
    ImageResultGrade->Tint = GetColor(row.Grade);
    TextAfterOption->Set(WeaponOptionText(*it.Info, row));
    // Null is passed for a weapon that has no SpecialSkillData2.
    SpecialSkill->Setup(it.Info->SpecialSkillData2 ? it.Info.get() : nullptr);
}
