/*
 * Fills the cell of one title from its row: a title the player lacks shows its explanation and a
 * lock, at half opacity.
 */
#include "game/ui/screens/lobby/UIChangeTitleView.h"

#include "game/data/TeacherTables.h"

void UIChangeTitleSlotCell::Show(UIChangeTitleModel::TitleRow& row) {
    TextName->SetKey(row.Data->Name);
    TextExplain->SetKey(row.Data->Explain);
    TextExplain->Object().SetActive(!row.IsHave);
    TextEffectName->Set(row.EffectName);
    TextEffectValue->Set(row.EffectValue);
    Equiped->SetActive(row.IsSelect);
    Lock->SetActive(!row.IsHave);
    State->Alpha = row.IsHave ? 1 : 0.5f;
}
