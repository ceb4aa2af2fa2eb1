/*
 * Draws the title rows and a plate with the name of the chosen one. The plate is refreshed
 * whenever Titles reports a change, so a tap handled by the model comes back here through the
 * subscription.
 */
#include "game/ui/screens/lobby/popups/UIChangeTitleView.h"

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

void UIChangeTitleView::Initialize(UIChangeTitleModel::Showing& it) {
    ImageHero->ShowIcon("ActorSubIllustAtlas", it.SubIllustName);
    ShowRows(it.Titles, *Container, it.Life);
    it.Titles.Subscribe([this, &it](eRows) { ShowOnPlate(it); }, it.Life);
}

void UIChangeTitleView::ShowOnPlate(UIChangeTitleModel::Showing& it) {
    // Titles[0] below needs at least one row.
    if (!it.Titles.size()) return;
    const auto* chosen = it.Titles.Selected();
    ButtonConfirm->Off = !chosen;
    // With nothing selected the plate falls back to the first row's name, while the confirm button
    // is off.
    TextChosen->SetKey((chosen ? *chosen : it.Titles[0]).Data->Name);
}
