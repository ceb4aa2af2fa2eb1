/*
 * Runs the comics shelf and the lists it leads to: the main story, the heroes by class, and the
 * comics sold for one hero. The lists build their rows from the tables and the player's progress,
 * and an unlocked row opens the comic itself. A locked comic of a hero can be bought with tokens,
 * after which it opens at once.
 */
#include "game/ui/screens/collections/comics/ComicsModels.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/collections/comics/UI4CutControlModel.h"

namespace {

bool IsSoldOf(const ComicsData& comic, const ActorData& hero) {
    return comic.ComicsOpenType == eComicsOpenType::BuyComics && comic.ComicsTypeValue == hero.Group;
}

// Takes the hero's first default portrait; without one PortraitData stays null. HasComics tells
// whether any comic is sold for the hero's group.
UIComicsActorStoryModel::CellInfo ComicHeroOf(const ActorData& hero) {
    UIComicsActorStoryModel::CellInfo cell{&hero};
    for (const ActorPortraitData& portrait : Service<ActorPortraitTable>())
        if (!cell.PortraitData && portrait.TargetActorGroup == hero.Group && portrait.IsDefault)
            cell.PortraitData = &portrait;
    cell.HasComics =
        std::ranges::any_of(Service<ComicsTable>(), [&](const auto& comic) { return IsSoldOf(comic, hero); });
    return cell;
}

}  // namespace

// --- The shelf ---

Task<> UIComicsMainModel::WhenOpenView(Showing& it) {
    // Held across the await, so the screen counts as busy until the animation has ended.
    const Guard busy = it.Busy("Show");
    co_await it.View->Play("Show", it.Life);
    // Hides what lies beneath only after the opening has played, and keeps the handle for
    // ProcessClose to drop.
    it.Beneath = _ui.HideBeneath(it);
}

void UIComicsMainModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Leave) it.Life.Start(ProcessClose(it));
    if (event == eEventType::Button_MainStory) _ui.OpenChild<UIComicsMainStoryModel>(it);
    if (event == eEventType::Button_ActorStory) _ui.OpenChild<UIComicsActorStoryModel>(it);
}

bool UIComicsMainModel::OnEscape(Showing& it) {
    // Takes the same way out as the leave button, so the closing animation plays here too.
    // Returning true marks the key as handled.
    On(it, eEventType::Leave);
    return true;
}

Task<> UIComicsMainModel::ProcessClose(Showing& it) {
    const Guard busy = it.Busy("Close");
    // Dropped before the animation, so that the screens beneath are back while this one goes away.
    it.Beneath.Drop();
    co_await it.View->Play("Close", it.Life);
    it.Close();
}

// --- The lists ---

void UIComicsMainStoryModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this](const CellInfo& row) {
        if (!row.IsBlock) _ui.Open<UI4CutControlModel>(row.Data);
    };
}

void UIComicsMainStoryModel::ShowAccount(Showing& it) {
    std::vector<CellInfo> rows;
    for (const ComicsData& comic : Service<ComicsTable>())
        if (comic.ComicsType == eComicsType::MainStory)
            rows.push_back({&comic, !_player.Progress->IsActiveComicsData(comic)});
    it.CellInfos.Replace(std::move(rows));
}

void UIComicsActorStoryModel::WhenOpenView(Showing& it) {
    const auto open = [this, &it](const CellInfo& hero) {
        _ui.OpenChild<UIComicsActorStoryListModel>(it, hero.Data);
    };
    std::vector<GroupCellInfo> groups;
    for (const ClassData& attended : Service<ClassTable>()) {
        groups.push_back({.Data = &attended, .WhenTapped = open});
        // Only rows of level 1 are taken, so a hero with a row for each level is listed once. A
        // class without heroes still gets its group.
        for (const ActorData& hero : Service<ActorTable>())
            if (hero.ClassIndex == attended.Index && hero.Level == 1)
                groups.back().CellInfos.push_back(ComicHeroOf(hero));
    }
    it.Groups = std::move(groups);
}

void UIComicsActorStoryListModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this](const CellInfo& row) {
        if (!row.IsBlock) _ui.Open<UI4CutControlModel>(row.Data);
    };
    it.CellInfos.WhenPressed = [this, &it](const CellInfo& row, std::string_view) {
        // Passes on the table's row and not the cell, because the cells may be replaced while the
        // purchase is under way.
        it.Life.Start(OnClickButtonOpen(it, *row.Data));
    };
}

void UIComicsActorStoryListModel::ShowAccount(Showing& it) { it.CellInfos.Replace(CellInfosOf(it.Hero)); }

std::vector<UIComicsActorStoryListModel::CellInfo> UIComicsActorStoryListModel::CellInfosOf(
    const ActorData& hero) const {
    // One purse serves all the comics, so the count is read once and copied into each row.
    const int32_t tokens = _player.Items->GetItemCount(ItemTable::COMICSTOKEN_INDEX);
    std::vector<CellInfo> rows;
    for (const ComicsData& comic : Service<ComicsTable>())
        if (IsSoldOf(comic, hero))
            rows.push_back({&comic, !_player.Progress->IsActiveComicsData(comic), IsBlockPre(comic), tokens});
    return rows;
}

bool UIComicsActorStoryListModel::IsBlockPre(const ComicsData& comic) const {
    // A comic whose ReqDataIndex finds no row has nothing before it and is never held back.
    const ComicsData* before = Service<ComicsTable>().Find(comic.ReqDataIndex);
    return before && !_player.Progress->IsActiveComicsData(*before);
}

Task<> UIComicsActorStoryListModel::OnClickButtonOpen(Showing& it, const ComicsData& comic) {
    // The price comes before the order, so a player short of both hears about the tokens. With a
    // price of 2, holding 1 stops here and holding 2 goes on to the check of order. Both are
    // looked up anew at the press, not taken from the row.
    if (_player.Items->GetItemCount(ItemTable::COMICSTOKEN_INDEX) < comic.ComicsOpenValue)
        co_return _boxes.Tell("UI_Lobby_Comics", "UI_Comics_TooFewTokens");
    if (IsBlockPre(comic)) co_return _boxes.Tell("UI_Lobby_Comics", "UI_Comics_InOrder");

    // The comic opens only if the claim succeeds.
    if (co_await ClaimAsync(it, _server, CS_ComicsBuy{.Index = comic.Index})) _ui.Open<UI4CutControlModel>(&comic);
}
