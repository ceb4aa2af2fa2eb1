/*
 * Draws the cards with the name of the chosen one, and the three groups of filter choices, from
 * the rows in the showings.
 */
#include "game/ui/screens/gear/items/UIRandomCardSelectView.h"

#include "game/data/GearTables.h"
#include "game/data/TextTable.h"

void UIRandomCardSelectSlotCell::Show(UIRandomCardSelectModel::CellInfo& row) {
    CardSlotCell->Setup(*row.Data);
    Select->SetActive(row.IsSelect);
    NotHave->SetActive(!row.IsGeted);
}

void UIRandomCardSelectView::Initialize(UIRandomCardSelectModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, *EmptySlotCell, it.Life, {.Together = ScrollView->Columns});
    // The selection is looked up at each notice, so the view keeps no pointer to a row that may be
    // replaced.
    it.CellInfos.Subscribe([this, &it](eRows) { ShowChoice(it.CellInfos.Selected()); }, it.Life);
    // The picker gets no button here: ShowChoice sets ButtonConfirm by the selection, and both
    // would write the same flag.
    CountPicker->Setup(it.Count, it.Life);
}

void UIRandomCardSelectView::ShowChoice(const UIRandomCardSelectModel::CellInfo* chosen) {
    const std::string name = chosen ? TextTable::Get(chosen->Data->Name) : "-";
    TextName->Set(TextTable::Get("UI_Cardbook_SelectCard") + ": " + name);
    ButtonConfirm->Off = !chosen;
    ButtonPreview->Off = !chosen;
}

void UIRandomCardSelectFilterView::Initialize(UIRandomCardSelectFilterModel::Showing& it) {
    ShowRows(it.CardType, *CardTypes, it.Life);
    ShowRows(it.Get, *Gets, it.Life);
    ShowRows(it.FullGrade, *FullGrades, it.Life);
}
