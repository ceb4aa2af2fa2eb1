#include "game/ui/screens/stages/squad/UIFormationModel.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

std::vector<SortOption> BenchOrders(eSortType chosen) {
    const auto option = [chosen](eSortType type, const char* key, bool isUp) {
        return SortOption{int32_t(type), TextTable::Get(key), isUp, type == chosen};
    };
    return {option(eSortType::LevelUp, "UI_Formation_Sorting_Level_High", true),
            option(eSortType::LevelDown, "UI_Formation_Sorting_Level_Low", false),
            option(eSortType::BattlePointUp, "UI_Formation_Sorting_Power_High", true),
            option(eSortType::BattlePointDown, "UI_Formation_Sorting_Power_Low", false)};
}

// A number that is no order counts as the first.
void SetupSortType(UIFormationModel::Showing& it, eSortType type) {
    const std::vector<SortOption> orders = BenchOrders(type);
    const auto chosen = std::ranges::find_if(orders, &SortOption::IsSelect);
    const SortOption& order = chosen != orders.end() ? *chosen : orders.front();
    it.SortType = eSortType(order.Type);
    it.FormationSortInfo = UIFormationModel::SortInfo{order.Name, order.IsUp};
}

}  // namespace

void UIFormationModel::WhenOpenView(Showing& it) {
    SetupSortType(it, _settings.GetValue(eLocalSettingType::FormationSortOption, eSortType::LevelUp));
    it.IsEditMode = true;
    _squads.Edit(it, _currentDeckIndex);
    _player.WhenChangeCostumeInfo.Subscribe([this, &it](const auto&) { _squads.Refresh(it); }, it.Life);
}

Task<> UIFormationModel::On(Showing& it, eEventType event) {
    if (event == eEventType::LeftDeck) _squads.ShowDeck(it, it.Decks.Key() - 1);
    if (event == eEventType::RightDeck) _squads.ShowDeck(it, it.Decks.Key() + 1);
    if (event == eEventType::ToggleSort) co_await ChooseOrderAsync(it);
}

Task<> UIFormationModel::ChooseOrderAsync(Showing& it) {
    const int32_t answer = co_await _ui.OpenAsync<UISortOptionModel>(it.Life, BenchOrders(*it.SortType));
    if (answer < 0 || eSortType(answer) == it.SortType) co_return;
    SetupSortType(it, eSortType(answer));
    _settings.Save(eLocalSettingType::FormationSortOption, answer);
    _squads.Refresh(it);
}

// The key goes on to the lobby's frame, which offers to leave the game.
bool UIFormationModel::OnEscape(Showing& it) {
    it.Life.Start(_squads.SaveAsync(it));
    return false;
}

Task<bool> UIFormationModel::OnReqClose(Showing& it) {
    co_await Until([&it] { return !it.BlockReasons.Any(); }, it.Life);
    co_return co_await _squads.SaveAsync(it);
}
