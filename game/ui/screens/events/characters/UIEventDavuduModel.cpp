/*
 * Runs the event in which material fills the baskets of teachers in turn. The goals and rewards of
 * all baskets lie in two flat lists, so a teacher's turn times the size of a basket gives its
 * first slot. The account is turned into cells for the main page and, while a teacher's page is
 * open, into that page too. Saving material and taking rewards are requests, and a basket whose
 * rewards are all taken leads to the result screen and back to the main page.
 */
#include "game/ui/screens/events/characters/UIEventDavuduModel.h"

#include "engine/base/Services.h"
#include "game/data/TeacherTables.h"
#include "game/net/requests/EventRequests.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

namespace {

constexpr size_t BasketRewards = EventDavuduInfo::RewardsOfTeacher;

// A basket counts only if all its goals and rewards are there. With five to a basket, turn 1 needs
// ten entries in both lists. The indexing below relies on this check.
bool HasBasket(const EventDavuduData& row, size_t turn) {
    return (turn + 1) * BasketRewards <= std::min(row.RewardGoals.size(), row.Rewards.size());
}

// The goals add up over all baskets, so a basket starts at the last goal of the one before. If it
// runs from 100 to 250 and 160 are saved, the result is 60 * 100 / 150 = 40.
int32_t PercentOfBasket(const EventDavuduInfo& info, size_t turn) {
    const auto& goals = info.EventData.RewardGoals;
    const int32_t start = turn ? goals[turn * BasketRewards - 1] : 0, end = goals[(turn + 1) * BasketRewards - 1];
    const int32_t saved = info.GetSaveMaterialCount();
    if (saved >= end) return 100;
    // Here `saved` lies between start and end, so the divisor is above zero and the result stays
    // below 100. The product is taken in 64 bits because a large count times 100 can overflow 32.
    return saved > start ? int32_t(int64_t(saved - start) * 100 / (end - start)) : 0;
}

// The slot counts through all baskets: with five to each, slot 7 is the third reward of turn 1.
// Rewards are taken in order, so a slot below the current index is gone.
eClaim ClaimOfBasket(const EventDavuduInfo& info, size_t slot) {
    return ClaimFrom(int32_t(slot) < info.GetCurrentRewardSlotIndex(),
                     info.GetSaveMaterialCount() >= info.EventData.RewardGoals[slot]);
}

}  // namespace

void UIEventDavuduModel::WhenOpenView(Showing& it) {
    CharacterEventModel::WhenOpenView(it);
    it.MainInfos.WhenTapped = [this, &it](const MainCellInfo& cell) { OnClickMainSlotCell(it, cell); };
    it.TeacherMissionCellInfos.WhenTapped = [this, &it](const TeacherMissionCellInfo& cell) {
        if (TapClaims(cell.Reward, cell.Claim)) it.Life.Start(GetRewardAsync(it));
    };
}

void UIEventDavuduModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonSaveMaterial)
        it.Life.Start(SaveMaterialAsync(it));
    else if (event == eEventType::ButtonCloseTeacherMission)
        it.ViewType = eViewType::Main;
    else
        OnShared(it, event);
}

void UIEventDavuduModel::SetupMainInfos(Showing& it, const EventDavuduInfo& info) {
    const auto step = size_t(info.GetCurrentStep());
    std::vector<MainCellInfo> cells;
    // Stops at the first teacher without a whole basket. A teacher missing from the table is
    // skipped, but Turn keeps the place in the event's list, so the slots still match. At step 2,
    // turns 0 and 1 are complete, 2 is open and later ones are locked.
    for (size_t turn = 0; turn < info.EventData.Teachers.size() && HasBasket(info.EventData, turn); turn++)
        if (const TeacherData* teacher = Service<TeacherTable>().Find(info.EventData.Teachers[turn]))
            cells.push_back(
                {.Teacher = teacher,
                 .Turn = turn,
                 .IsOpen = step >= turn,
                 .IsComplete = step > turn,
                 .IsRedDot = (step == turn && info.GetMaterialCount() > 0) || info.IsTeacherRewardGetable(turn)});
    it.MainInfos.Replace(std::move(cells));

    // A copy, as SetupTeacherMission replaces the property. Its Teacher isn't null on this page,
    // because OnClickMainSlotCell fills the property before it changes the view type.
    const TeacherMissionWrapCellInfo page = it.TeacherMissionWrapInfo;
    if (it.ViewType == eViewType::TeacherMission) SetupTeacherMission(it, info, *page.Teacher, page.Turn);
}

void UIEventDavuduModel::OnClickMainSlotCell(Showing& it, const MainCellInfo& cell) {
    if (!cell.IsOpen)
        return _boxes.Tell("Acheivment_Event_Davudu_Teacher_Lock_Title",
                           "Acheivment_Event_Davudu_Teacher_Lock_Content");
    const auto info = FindEvent();
    if (!info) return;
    SetupTeacherMission(it, *info, *cell.Teacher, cell.Turn);
    it.ViewType = eViewType::TeacherMission;
}

// Expects a turn that has passed HasBasket, as the turns of the main cells have. The cells point
// into the event's rewards and don't own them.
void UIEventDavuduModel::SetupTeacherMission(Showing& it, const EventDavuduInfo& info, const TeacherData& teacher,
                                             size_t turn) {
    std::vector<TeacherMissionCellInfo> cells;
    for (size_t i = 0; i < BasketRewards; i++) {
        const size_t slot = turn * BasketRewards + i;
        // With five rewards the percents are 20, 40, 60, 80 and 100.
        cells.push_back(
            {&info.EventData.Rewards[slot], ClaimOfBasket(info, slot), int32_t((i + 1) * 100 / BasketRewards)});
    }
    // Counted before the cells are moved away. An open claim is a goal not yet reached, so the
    // basket still takes material.
    const bool hasRoom = std::ranges::count(cells, eClaim::Open, &TeacherMissionCellInfo::Claim) > 0;
    it.TeacherMissionCellInfos.Replace(std::move(cells));
    const bool hasMaterial = info.GetMaterialCount() > 0;
    it.TeacherMissionWrapInfo =
        TeacherMissionWrapCellInfo{&teacher, turn, PercentOfBasket(info, turn), hasRoom && hasMaterial,
                                   hasMaterial && info.GetMaxMaterialCount() > 0};
}

Task<> UIEventDavuduModel::SaveMaterialAsync(Showing& it) {
    // Asks for IsSaveable and not IsEnableInsertMaterial, so that a full basket doesn't stop the
    // saving.
    if (!FindEvent() || !it.TeacherMissionWrapInfo.Value().IsSaveable) co_return;
    co_await RequestAsync(it, _server, CS_EventDavuduAddMaterial{.Season = it.Season->Index});
}

Task<> UIEventDavuduModel::GetRewardAsync(Showing& it) {
    if (!FindEvent()) co_return;
    const auto reply = co_await RequestAsync(it, _server, CS_EventDavuduGetReward{.Season = it.Season->Index});
    if (!reply) co_return;
    // Held to the end of the task, so also while the rewards and the result are shown.
    const Guard busy = it.Busy("GetReward");
    // Has to run before the check below, which reads the claims from the refilled rows.
    ShowAccount(it);
    co_await ShowWonAsync(it, *reply);

    const auto isTaken = [](const TeacherMissionCellInfo& cell) { return cell.Claim == eClaim::Geted; };
    if (!std::ranges::all_of(it.TeacherMissionCellInfos, isTaken)) co_return;
    co_await _ui.OpenAsync<UIEventDavuduResultModel>(it.Life, it.TeacherMissionWrapInfo.Value().Teacher);
    it.ViewType = eViewType::Main;
}
