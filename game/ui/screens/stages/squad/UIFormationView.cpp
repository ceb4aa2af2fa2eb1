/*
 * Fills the squad screen, then keeps the deck name, arrows, power and sort order in step with the
 * model, through subscriptions that last as long as the showing's Life.
 */
#include "game/ui/screens/stages/squad/UIFormationView.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"

void UIFormationView::Initialize(UIFormationModel::Showing& it) {
    ShowSquad(it, *RectTDeckSlotContainer, *ScrollView, *ScrollEmptyObject);
    it.CurrentDeckIndex.Subscribe(
        [this, &it](int32_t key) {
            TextDeckName->Set(Format(TextTable::Get("UI_SquadID"), key + 1));
            PageBar->Setup(it.Decks.Count(), key);
            // Keys count from 0: with 3 decks, key 0 hides the left arrow and key 2 the right one.
            ButtonLeft->SetActive(key > 0);
            ButtonRight->SetActive(key < it.Decks.Count() - 1);
        },
        it.Life);
    it.BattlePoint.Subscribe(
        [this](int32_t power) {
            TextBattlePoint->Set(TextTable::Get("UI_SquadPower") + ": " + GetCommaText(power));
        },
        it.Life);
    it.FormationSortInfo.Subscribe(
        [this](const UIFormationModel::SortInfo& order) {
            RectTSortText->Set(order.TextSort);
            RectTSortArrow->FlipY = !order.IsUp;
        },
        it.Life);
}
