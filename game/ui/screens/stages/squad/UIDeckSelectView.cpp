/*
 * Shows an opening of the deck chooser and keeps it current through subscriptions that end with
 * it.Life. What depends on a given squad is set once in Initialize, while tabs, edit mode and
 * power follow their properties.
 */
#include "game/ui/screens/stages/squad/UIDeckSelectView.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/stages/squad/BattleEntry.h"

void UIDeckSelectView::Initialize(UIDeckSelectModel::Showing& it) {
    const bool isGiven = bool(it.DummyInfo);
    DeckDummy->SetActive(isGiven);
    ContainerDeckSelect->SetActive(!isGiven);
    ButtonEdit->SetActive(!isGiven);
    Teacher->Show("UIHero_Adelia", it.Life);
    TextExplain->Set(TextTable::Get(SquadExplainOf(it.Stage)));
    ShowSquad(it, *MainSlotCells, *ScrollView, *ScrollEmptyObject);

    it.CurrentDeckIndex.Subscribe(
        [this](int32_t key) {
            // Tabs are matched by position: key 1 lights the second and turns the others off.
            for (int32_t tab = 0; UIState * state : ContainerDeckSelect->GetAllBelow<UIState>())
                state->Setup(tab++ == key);
        },
        it.Life);
    it.IsEditMode.Subscribe(
        [this, isGiven](bool isEditMode) {
            EditModeRoot->SetActive(isEditMode);
            ButtonGroupRootObject->SetActive(!isEditMode);
            TextTopExplain->SetActive(!isEditMode && !isGiven);
        },
        it.Life);
    // Only BattlePoint triggers the redraw, so RecommendBattlePoint has to be in place beforehand,
    // as WhenOpenView sees to.
    it.BattlePoint.Subscribe([this, &it](int32_t) { ShowPower(it); }, it.Life);
}

void UIDeckSelectView::ShowPower(const UIDeckSelectModel::Showing& it) {
    TextBattlePoint->Set(GetCommaText(it.BattlePoint.Value()));
    TextBattlePoint->Tint = it.IsLack() ? LackBattlePointColor : NormalBattlePointColor;
    LackIconObject->SetActive(it.IsLack());
    TextRecommend->Set(Format(TextTable::Get("UI_Deck_Recommend"), it.RecommendBattlePoint));
    // A recommendation of 0 means there is none, so the line is hidden.
    TextRecommend->Object().SetActive(it.RecommendBattlePoint > 0);
}
