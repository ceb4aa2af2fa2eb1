/*
 * Runs the roll of the marble event. WhenOpenView fills the track from the event's rewards, and
 * ShowAccount publishes place, bonus and remaining dice. RollAsync asks the server, then replays
 * the difference between the old and the new index through WhenDiceFx and WhenMove, shows the
 * rewards and, last, a changed bonus.
 */
#include "game/ui/screens/events/marble/UIEventMarbleModel.h"

#include "engine/base/Services.h"
#include "engine/base/math/Random.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Request.h"

std::string UIEventMarbleModel::GetBonusExplain(eEventMarbleBonusType bonus) {
    static constexpr const char* keys[] = {"UI_BoardEvent_Special_None",  "UI_BoardEvent_Special_Double",
                                           "UI_BoardEvent_Special_Free",  "UI_BoardEvent_Special_AllGet",
                                           "UI_BoardEvent_Special_Plus1", "UI_BoardEvent_Special_Bonus1",
                                           "UI_BoardEvent_Special_Bonus2"};
    // A bonus beyond the table gives an empty text; a negative one becomes huge as size_t and
    // falls out too.
    return size_t(bonus) < std::size(keys) ? TextTable::Get(keys[size_t(bonus)]) : "";
}

// Number n lies on faces 2n - 1 and 2n, and chance picks one. Move 3 with Plus1 was thrown as 2,
// so the face is 3 or 4.
int32_t UIEventMarbleModel::FaceOf(int32_t move, eEventMarbleBonusType bonus) {
    const int32_t thrown = bonus == eEventMarbleBonusType::Plus1 ? move - 1 : move;
    return 2 * thrown - LooksRandom.Chance(0.5f);
}

void UIEventMarbleModel::WhenOpenView(Showing& it) {
    const auto info = _player.GetEventMarbleInfo();
    if (!info) return;
    it.FollowSeason(*info->MainData);
    it.ReqItemData = Service<ItemTable>().Find(ItemTable::EVENTMARBLEITEM_DEFINE_INDEX);
    std::vector<CellInfo> squares;
    for (const ItemInfo& reward : info->EventData.ItemInfos) squares.push_back({&reward});
    it.CellInfos = std::move(squares);
    it.CellInfos.WhenTapped = [this](const CellInfo& square) { _ui.Open<UITooltipModel>(Thing(*square.Info)); };
}

void UIEventMarbleModel::ShowAccount(Showing& it) {
    if (const auto info = _player.GetEventMarbleInfo())
        it.MainInfo = MainCellInfo{info->GetCircularCurrentIndex(), GetBonusExplain(info->GetBonus()),
                                   info->GetRemainCount()};
}

Task<> UIEventMarbleModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_CloseBonus) OnEscape(it);
    if (event == eEventType::Button_Roll) co_await RollAsync(it);
}

bool UIEventMarbleModel::OnEscape(Showing& it) {
    if (!it.BonusPopupInfo.Value()) return false;
    it.BonusPopupInfo = std::optional<std::string>();
    return true;
}

Task<> UIEventMarbleModel::RollAsync(Showing& it) {
    const auto before = _player.GetEventMarbleInfo();
    // An empty track would make the modulo below divide by zero.
    if (!before || before->GetRemainCount() < 1 || it.CellInfos.empty() || it.BlockReasons.Any()) co_return;
    const Guard busy = it.Busy("Roll");
    const auto reply = co_await RequestAsync(it, _server, CS_EventMarbleRoll{.Season = before->MainData->Index},
                                             {.IsInFlow = true});
    // Read anew after the reply. The earlier record must still hold its old values, or there would
    // be no distance to walk.
    const auto after = _player.GetEventMarbleInfo();
    if (!reply || !after) co_return;

    const int32_t from = before->GetCurrentIndex(), to = after->GetCurrentIndex();
    // The bonus held before the roll is the one that shaped this move.
    co_await it.WhenDiceFx(FaceOf(to - from, before->GetBonus()));
    // The indices run on past the end and are wrapped here: with 20 squares, going from 18 to 21
    // visits 19, 0 and 1.
    for (int32_t place = from + 1; place <= to; place++) co_await it.WhenMove(size_t(place) % it.CellInfos.size());
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
    if (after->GetBonus() != before->GetBonus())
        it.BonusPopupInfo = std::optional(GetBonusExplain(after->GetBonus()));
}
