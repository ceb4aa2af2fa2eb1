/*
 * Runs the board on which a pick uncovers prizes. The account is turned into rows of cells and
 * prizes, and a tap on a covered cell sends its slot to the server. What to reveal is then found
 * by comparing the board before and after the reply. The view plays the result through the stage
 * it has put into the showing, and the screen stays busy until that is over.
 */
#include "game/ui/screens/events/board/UIEventGachaBoardModel.h"

#include "engine/base/StableSort.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Request.h"

namespace {

using BoardCell = UIEventGachaBoardModel::CellInfo;

std::vector<BoardCell> CellsOfBoard(const EventGachaBoardInfo& info) {
    std::vector<BoardCell> cells;
    for (int32_t slot = 0; slot < EventGachaBoardData::MAX_ITEM_COUNT; slot++)
        cells.push_back({slot, info.GetSpecialType(slot), info.GetSlotItemInfo(slot), info.IsGeted(slot)});
    return cells;
}

// Each kind once, the rare ones first.
std::vector<UIEventGachaBoardModel::BottomCellInfo> PrizesOfBoard(const EventGachaBoardInfo& info) {
    std::vector<ItemInfo> prizes;
    for (const BoardCell& cell : CellsOfBoard(info))
        if (cell.Info) prizes.push_back(*cell.Info);
    prizes = Merge(prizes);
    // False sorts before true, so a rare prize numbered 403 comes before a normal one numbered 2.
    // Within either group the lower index is first.
    StableSort(prizes, [](const ItemInfo& prize) {
        return std::pair(prize.Data->ItemRarity == eItemRarity::Normal, prize.Data->Index);
    });
    std::vector<UIEventGachaBoardModel::BottomCellInfo> rows;
    for (const ItemInfo& prize : prizes) rows.push_back({prize});
    return rows;
}

// With the end of a round, all that was still covered.
std::vector<BoardCell> UncoveredBetween(const EventGachaBoardInfo& before, const EventGachaBoardInfo& after) {
    // After a change of round the new state describes another board, so its marks say nothing
    // about the old slots.
    const bool isOver = after.GetCurrentRound() != before.GetCurrentRound();
    std::vector<BoardCell> cells = CellsOfBoard(before);
    // Keeps the cells with a prize that were covered before and are uncovered now. If slot 1 was
    // taken and now 1 and 4 are, only 4 is left.
    std::erase_if(cells, [&](const BoardCell& cell) {
        return !cell.Info || cell.IsGeted || !(isOver || after.IsGeted(cell.Slot));
    });
    return cells;
}

}  // namespace

void UIEventGachaBoardModel::WhenOpenView(Showing& it) {
    const auto info = _player.GetEventGachaBoardInfo();
    // Without a running event the showing has no season and its rows take no taps.
    if (!info) return;
    it.FollowSeason(*info->MainData);
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& cell) { OnClickSlotCell(it, cell); };
    it.BottomInfos.WhenTapped = [this](const BottomCellInfo& row) { _ui.Open<UITooltipModel>(Thing(row.Info)); };
}

void UIEventGachaBoardModel::ShowAccount(Showing& it) {
    const auto info = _player.GetEventGachaBoardInfo();
    if (!info) return;
    it.MainInfo = MainCellInfo{info->GetRemainCount(), info->IsClearAllRound()};
    it.CellInfos.Replace(CellsOfBoard(*info));
    it.BottomInfos.Replace(PrizesOfBoard(*info));
}

void UIEventGachaBoardModel::OnClickSlotCell(Showing& it, const CellInfo& cell) {
    const auto info = _player.GetEventGachaBoardInfo();
    // A slot for which the server gave no prize ignores the tap.
    if (!info || !cell.Info) return;
    // Asked before the remaining count, so a prize already won can be looked at with no picks
    // left.
    if (cell.IsGeted)
        _ui.Open<UITooltipModel>(Thing(*cell.Info));
    else if (info->GetRemainCount() < 1)
        _boxes.Tell("UI_Gachaboard_Count_Title", "UI_Gachaboard_Count_Content");
    else
        it.Life.Start(PickAsync(it, *info, cell.Slot));
}

// The earlier board is taken by value: it must last through the request and stay as it was while
// the player's data moves on.
Task<> UIEventGachaBoardModel::PickAsync(Showing& it, EventGachaBoardInfo before, int32_t slot) {
    // Must come before the guard below, which adds a block reason of its own. It turns away a
    // second tap during a pick.
    if (it.BlockReasons.Any()) co_return;
    const Guard busy = it.Busy("Go");
    const auto reply = co_await RequestAsync(
        it, _server, CS_EventGachaBoard{.Season = before.MainData->Index, .Slot = slot}, {.IsInFlow = true});
    const auto after = _player.GetEventGachaBoardInfo();
    // A refused pick ends here. The guard is released and the board stays as it was.
    if (!reply || !after) co_return;

    // The prizes are uncovered while the old board is still in sight, then the rewards are shown,
    // and only then does the board go.
    co_await it.Stage->RevealAsync(UncoveredBetween(before, *after), it.Life);
    co_await ShowRewardsAsync(_ui, Merge(_player.Items->ToRewardInfos(reply->RewardInfos)), it.Life);
    // Asked first, so a finished event gets its ending and no next round is announced.
    if (after->IsClearAllRound()) {
        co_await it.Stage->FinishAsync(it.Life);
        _boxes.Tell("UI_Gachaboard_Finish_Title", "UI_Gachaboard_Finish_Content");
    } else if (after->GetCurrentRound() != before.GetCurrentRound()) {
        co_await it.Stage->ChangeRoundAsync(it.Life);
        it.Stage->BeginRound();
    }
}
