/*
 * Runs the event whose chapters are advanced by spending material on actions. SetupMainInfos turns
 * the account into the action cells and the page of the current chapter, with a level and a
 * monster in the fight. Spending material compares the step before and after the request, plays
 * the fitting animation, and only then shows the new account and the rewards.
 */
#include "game/ui/screens/events/characters/UIEventZozovuModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/net/requests/EventRequests.h"

namespace {

// The time that an attack gets before the new state replaces the old one.
constexpr double ThesisAttackSeconds = 1;

// Slots without an action in this chapter are left out. A cell can therefore stand at another
// place than its slot, which is why it carries the slot's number.
std::vector<UIEventZozovuModel::MainCellInfo> SlotsOfChapter(const EventZozovuInfo& info) {
    std::vector<UIEventZozovuModel::MainCellInfo> cells;
    for (int32_t slot = 0; slot < ZozovuActions::SlotCount; slot++)
        if (const auto action = ZozovuActions::OfSlot(info, slot))
            cells.push_back({*action, slot, info.EventData.StageReward.Data,
                             info.EventData.MaterialCounts[size_t(*action)], info.GetMaterialCount()});
    return cells;
}

void AddFight(UIEventZozovuModel::MainWrapCellInfo& page, const EventZozovuInfo& info) {
    const EventZozovuData& row = info.EventData;
    page.Level = info.GetZozovuStep3Level();
    page.MonsterHPProgress = info.GetMonsterHPRate();
    // Past the last reward the page keeps none. A negative sum turns into a huge size_t and fails
    // the same check, as it does for the monster below.
    if (const auto reward = size_t(page.Level + ZozovuActions::FirstLevelReward); reward < row.Rewards.size())
        page.LevelUpReward = &row.Rewards[reward];
    if (const auto monster = size_t(info.GetZozovuMonsterIndex()); monster < row.Monsters.size())
        page.Monster = Service<ActorTable>().Find(row.Monsters[monster]);
}

}  // namespace

void UIEventZozovuModel::WhenOpenView(Showing& it) {
    CharacterEventModel::WhenOpenView(it);
    it.CellInfos.WhenTapped = [this, &it](const MainCellInfo& cell) {
        // With too little material a tap does nothing.
        if (cell.MaterialHaveCount >= cell.Cost) it.Life.Start(AddMaterialAsync(it, cell.SlotIndex));
    };
}

void UIEventZozovuModel::On(Showing& it, eEventType event) {
    using enum eEventType;
    if (event != ButtonStep2 && event != ButtonStep4 && event != ButtonStep6) return OnShared(it, event);
    // Changed as a copy and set as a whole, so that whoever follows the property gets the change.
    MainWrapCellInfo page = it.MainWrapInfo;
    page.IsInnerView = true;
    it.MainWrapInfo = page;
}

// A new chapter begins with its cover.
void UIEventZozovuModel::SetupMainInfos(Showing& it, const EventZozovuInfo& info) {
    const MainWrapCellInfo before = it.MainWrapInfo;
    MainWrapCellInfo page{.CurrentStep = info.GetCurrentStep(), .MainProgress = info.GetCurrentStepProgress()};
    // An open inner view survives a refresh within the same chapter, so spending material there
    // doesn't throw the player back to the cover.
    page.IsInnerView = before.IsInnerView && before.CurrentStep == page.CurrentStep;
    if (page.CurrentStep == ZozovuActions::FightStep) AddFight(page, info);
    // Replaced before the page is set, so whoever follows MainWrapInfo finds the cells of the same
    // chapter.
    it.CellInfos.Replace(SlotsOfChapter(info));
    it.MainWrapInfo = page;
}

Task<> UIEventZozovuModel::AddMaterialAsync(Showing& it, int32_t slot) {
    const auto info = FindEvent();  // which follows the account
    if (!info || it.BlockReasons.Any()) co_return;
    // Must be read before the request, as `info` gives the new step once the reply is in.
    const int32_t oldStep = info->GetCurrentStep();
    const Guard busy = it.Busy("AddMaterial");
    const auto reply = co_await RequestAsync(
        it, _server, CS_EventZozovuAddMaterial{.Season = it.Season->Index, .Slot = slot}, {.IsInFlow = true});
    if (!reply) co_return;
    const int32_t step = info->GetCurrentStep();

    if (oldStep == ZozovuActions::FightStep) {
        it.WhenAttack.Execute();
        co_await Delay(ThesisAttackSeconds, Clock::Real, it.Life);
    } else {
        // The clip is named after the chapter still on view and the slot counted from 1: step 2
        // and slot 0 play "C2Action1".
        co_await it.View->Play(Format("C{0}Action{1}", oldStep, slot + 1), it.Life);
        // A changed step means that the chapter is finished. Its result gets the old step plus
        // one, so 3 for step 2.
        if (step != oldStep) co_await _ui.OpenAsync<UIEventZozovuResultModel>(it.Life, oldStep + 1);
    }
    // Comes after the animation and the result, so that the old chapter stays on view until they
    // are over.
    ShowAccount(it);
    // Started and not awaited, so the task ends here and its guard is released while the rewards
    // are still shown.
    it.Life.Start(ShowWonAsync(it, *reply));
}
