/*
 * Runs the lobby's squad menu on top of Squads, opened in edit mode and with a bench order that
 * the device remembers. A chosen order passes through SetupSortType, which keeps SortType and its
 * label in step, before it is saved and the bench rebuilt.
 */
#include "game/ui/screens/stages/squad/UIFormationModel.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"

namespace {

// A number that is no order counts as the first.
void SetupSortType(UIFormationModel::Showing& it, eSortType type) {
    // The cast turns a negative number into a huge one, so a single comparison rejects both -1 and
    // 4 while 0 to 3 pass.
    const bool isOrder = size_t(type) < std::size(BenchOrders);
    it.SortType = isOrder ? type : eSortType::LevelUp;
    const eHeroOrder order = BenchOrders[int(*it.SortType)];
    it.FormationSortInfo = UIFormationModel::SortInfo{TextTable::Get(GetTextKey(order)), IsUp(order)};
}

}  // namespace

void UIFormationModel::WhenOpenView(Showing& it) {
    // Order and edit mode are set before Edit, since the rows are built from both.
    SetupSortType(it, _settings.GetValue(eLocalSettingType::FormationSortOption, eSortType::LevelUp));
    it.IsEditMode = true;
    _squads.Edit(it, _currentDeckIndex);
}

Task<> UIFormationModel::On(Showing& it, eEventType event) {
    // The ends need no check here: Show refuses a key that has no deck, so a step beyond them
    // changes nothing.
    if (event == eEventType::LeftDeck) _squads.ShowDeck(it, it.Decks.Key() - 1);
    if (event == eEventType::RightDeck) _squads.ShowDeck(it, it.Decks.Key() + 1);
    if (event == eEventType::ToggleSort) co_await ChooseOrderAsync(it);
}

Task<> UIFormationModel::ChooseOrderAsync(Showing& it) {
    const auto order = co_await ChooseHeroOrderAsync(_ui, BenchOrders[int(*it.SortType)], it.Life, BenchOrders);
    if (!order) co_return;
    // The position in BenchOrders is the number to keep: the third order gives 2.
    SetupSortType(it, eSortType(std::ranges::find(BenchOrders, *order) - BenchOrders));
    _settings.Save(eLocalSettingType::FormationSortOption, int32_t(*it.SortType));
    _squads.Refresh(it);
}

// The key goes on to the lobby's frame, which offers to leave the game.
bool UIFormationModel::OnEscape(Showing& it) {
    it.Life.Start(_squads.SaveAsync(it));
    return false;
}

Task<bool> UIFormationModel::OnReqClose(Showing& it) {
    // Waits until nothing blocks the screen instead of refusing at once; a failed save still keeps
    // it open.
    co_await Until([&it] { return !it.BlockReasons.Any(); }, it.Life);
    co_return co_await _squads.SaveAsync(it);
}
