/*
 * Builds the roster's rows from the actor and class tables and the player's heroes, then filters,
 * sorts and publishes them. Rebuild is the full path: all heroes, the saved filter, the saved
 * order, then ShowSorted. ShowAccount refreshes the listed rows in place, while a new order or a
 * toggled favorite sorts again what is already listed. ShowSorted also passes the resulting order
 * on to the player's heroes, so that the list and the paging agree.
 */
#include "game/ui/screens/heroes/roster/UIClassMainModel.h"

#include "engine/base/Services.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/player/HeroFilter.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/roster/UICharacterFilterModel.h"

namespace {

constexpr int32_t UnreleasedHero = 13001;  // has no preview

}  // namespace

void UIClassMainModel::WhenOpenView(Showing& it) {
    // The visit gets the group and not the row, because the rows may be replaced while its task
    // waits.
    it.ActorCellInfos.WhenTapped = [this, &it](ActorCellInfo& row) {
        it.Life.Start(VisitAsync(it, row.Data->Group));
    };
    it.ActorCellInfos.WhenPressed = [this, &it](ActorCellInfo& row, std::string_view) { ToggleFavorite(it, row); };
    Rebuild(it);
}

// Each one stays in its place until the player comes back from a hero's page.
void UIClassMainModel::ShowAccount(Showing& it) {
    const auto all = ListAll();
    // Counted over all heroes that can be listed, not just those that pass the filter.
    const auto owned = std::ranges::count_if(all, [](const ActorCellInfo& row) { return bool(row.Info); });
    it.HaveText = Format(TextTable::Get("UI_CharacterInfo_Count"), owned, all.size());
    // The ActorData pointers come from the table, so they are the same in both lists and can be
    // used to match the rows. The sequence and the filtered selection stay as they are.
    for (ActorCellInfo& row : it.ActorCellInfos) row = *std::ranges::find(all, row.Data, &ActorCellInfo::Data);
    it.ActorCellInfos.Refresh();
}

Task<> UIClassMainModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Sort) co_await SortAsync(it);
    if (event == eEventType::Button_Filter) {
        // The popup saves the filter as it closes, so Rebuild has to wait for it.
        co_await _ui.OpenAsync<UICharacterFilterModel>(it.Life);
        Rebuild(it);
    }
}

std::vector<UIClassMainModel::ActorCellInfo> UIClassMainModel::ListAll() const {
    const auto& actors = Service<ActorTable>();
    std::vector<ActorCellInfo> rows;
    for (const ActorData& actor : actors) {
        const ClassData* attended = Service<ClassTable>().Find(actor.ClassIndex);
        // Of the rows that share a group, just the first is taken, so a hero of several grades is
        // listed once. Actors whose class isn't in the class table are left out.
        if (!attended || &actor != actors.FirstOfGroup(actor.Group)) continue;
        const auto hero = _player.Heroes->GetCharacterInfoByGroup(actor.Group);
        rows.push_back({.Data = &actor,
                        .Info = hero,
                        .Class = attended,
                        .BattlePoint = hero ? _heroes.GetBattlePoint(*hero) : 0,
                        .IsRedDot = hero && _marks.IsRedDotCharacter(*hero),
                        .IsFavorite = _settings.GetValue({eLocalSettingType::ActorFavorite, actor.Group}, false)});
    }
    return rows;
}

void UIClassMainModel::Rebuild(Showing& it) {
    const HeroFilter filter = HeroFilter::Read(_settings);
    // Starts from all heroes again, since a changed filter may let in rows that were dropped
    // before.
    auto rows = ListAll();
    std::erase_if(rows, [&filter](const ActorCellInfo& row) { return !filter.Passes(*row.Data, bool(row.Info)); });
    it.IsFiltered = filter != HeroFilter();
    // Must be set before ShowSorted, which sorts by it.
    it.SortOption = _settings.GetValue(eLocalSettingType::CharacterSortOption, eHeroOrder::Sort_LevelUp);
    ShowSorted(it, std::move(rows));
}

void UIClassMainModel::ShowEverybody(Showing& it) {
    // Nothing is saved here, so the next Rebuild brings the player's own filter and order back.
    it.IsFiltered = false;
    it.SortOption = eHeroOrder::Sort_LevelUp;
    ShowSorted(it, ListAll());
}

void UIClassMainModel::ShowSorted(Showing& it, std::vector<ActorCellInfo> rows) {
    // Favorites come first, because false sorts before true: a favorite of level 10 precedes
    // another hero of level 50. Within each part the chosen order decides, and the table index
    // settles ties, so the result doesn't depend on the incoming sequence.
    std::ranges::sort(rows, {}, [&it](const ActorCellInfo& row) {
        return std::tuple(!row.IsFavorite, OrderKeyOf(it.SortOption, row.Info.get(), row.BattlePoint),
                          row.Data->Index);
    });
    std::vector<int32_t> groups;
    for (const ActorCellInfo& row : rows) groups.push_back(row.Data->Group);
    // Holds just the rows that are shown, so heroes that the filter hides are left out of the
    // paging too.
    _player.Heroes->SetCharacterCircularList(groups);
    it.ActorCellInfos = std::move(rows);
}

Task<> UIClassMainModel::SortAsync(Showing& it) {
    const auto order = co_await ChooseHeroOrderAsync(_ui, it.SortOption, it.Life);
    if (!order) co_return;
    it.SortOption = *order;
    _settings.Save(eLocalSettingType::CharacterSortOption, *order);
    // The rows are copied out, because ShowSorted replaces the list they come from.
    ShowSorted(it, {it.ActorCellInfos.begin(), it.ActorCellInfos.end()});
}

Task<> UIClassMainModel::VisitAsync(Showing& it, int32_t group) {
    if (_player.Heroes->GetCharacterInfoByGroup(group)) {
        co_await _ui.OpenAsync<UICharacterInfoModel>(it.Life, group);
        // The hero may have been changed on its page, so the filter and the order are applied
        // anew.
        Rebuild(it);
    } else if (group == UnreleasedHero) {
        _boxes.Tell("UI_CharacterView_Unreleased_Title", "UI_CharacterView_Unreleased_Content");
    } else {
        // A hero that the player lacks is shown through a dummy record. The roster doesn't wait
        // for this page and isn't rebuilt after it.
        _ui.Open<UICharacterInfoModel>(PlayerHeroes::CreateDummyCharacterInfo(group, 1, 1));
    }
}

void UIClassMainModel::ToggleFavorite(Showing& it, ActorCellInfo& row) {
    // Flipped in the listed row itself, so that the copy made below carries it. ShowSorted then
    // replaces the rows, after which this reference must not be used.
    row.IsFavorite = !row.IsFavorite;
    _settings.Save({eLocalSettingType::ActorFavorite, row.Data->Group}, row.IsFavorite);
    ShowSorted(it, {it.ActorCellInfos.begin(), it.ActorCellInfos.end()});
}
