/*
 * Draws the roster: a cell is filled from one row, and the texts and the filter mark follow the
 * Showing's properties by subscription.
 */
#include "game/ui/screens/heroes/roster/UIClassMainView.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"

void UIClassMainSlotCell::Show(UIClassMainModel::ActorCellInfo& row) {
    if (row.Info) {
        HeroCard->Setup(*row.Info, row.BattlePoint);
    } else {
        HeroCard->SetupNotHave(*row.Data);
        // Comes after SetupNotHave, so that this text stands whatever that call has put there.
        HeroCard->TextLevel->Set("Lv.-");
    }
    ImageClass->ShowIcon("ClassIconAtlas", row.Class->IconSprite);
    ButtonFavorite->Setup(row.IsFavorite ? eUIStateType::Active : eUIStateType::Disable);
    // The button is hidden for a hero that isn't owned, though a saved favorite mark still counts
    // in the order.
    ButtonFavorite->Object().SetActive(bool(row.Info));
    RedDot->SetActive(row.IsRedDot);
}

void UIClassMainView::Initialize(UIClassMainModel::Showing& it) {
    it.HaveText.Subscribe([this](const std::string& text) { TextHaveCount->Set(text); }, it.Life);
    it.SortOption.Subscribe([this](eHeroOrder order) { TextSort->SetKey(GetTextKey(order)); }, it.Life);
    it.IsFiltered.Subscribe([this](bool isFiltered) { Filtered->SetActive(isFiltered); }, it.Life);
    ShowRows(it.ActorCellInfos, *ScrollView, *EmptySlotCell, it.Life);
}

SceneObject* UIClassMainView::GetSlotCell(int32_t actorGroup) const {
    // The cast holds because this view is made for that type of Showing.
    auto& rows = static_cast<UIClassMainModel::Showing*>(Showing())->ActorCellInfos;
    return Cell("ScrollView", rows, [actorGroup](const auto& row) { return row.Data->Group == actorGroup; });
}
