/*
 * Runs the course screen for one track at a time: builds the rows, works out the panel for the
 * selected course, and opens or levels up that course. SetupCellInfos makes the rows from tables
 * and ends in ShowAccount, which fills in what depends on the player and can run again without
 * rebuilding them. On sends the request, refreshes through ShowAccount, then waits for the
 * animation and, for a newly opened course, for its talk.
 */
#include "game/ui/screens/academy/curriculum/UICurriculumModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/talk/UITalk2Model.h"

namespace {
constexpr int32_t NotReleased = 1;  // as the course that must be open first
}  // namespace

void UICurriculumModel::WhenOpenView(Showing& it) {
    it.CurriculumType.Subscribe([this, &it](eCurriculumType) { SetupCellInfos(it); }, it.Life);
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& course) {
        if (it.CellInfos.Select(course)) it.BottomInfo = PanelOf(course);
    };
}

void UICurriculumModel::SetupCellInfos(Showing& it) {
    std::vector<CellInfo> cells;
    // Size and emptiness are read before the row is added, so the first match gets Number 1 and
    // the selection, the next one Number 2.
    for (const CurriculumData& row : Service<CurriculumTable>())
        if (row.CurriculumType == it.CurriculumType.Value())
            cells.push_back({.Data = &row,
                             .Skill = Service<SkillTable>().Find(row.Index),
                             .Number = int32_t(cells.size() + 1),
                             .IsSelect = cells.empty()});
    // The support track goes round the other way.
    if (it.CurriculumType == eCurriculumType::Support && !cells.empty())
        std::reverse(cells.begin() + 1, cells.end());
    // A support track of 1, 2, 3, 4 stands as 1, 4, 3, 2 by now: the first course stays in front,
    // and the others take their Numbers along.
    it.CellInfos = std::move(cells);
    // The new rows have no level yet; this call supplies it and the panel.
    ShowAccount(it);
}

void UICurriculumModel::ShowAccount(Showing& it) {
    for (CellInfo& cell : it.CellInfos) {
        cell.Level = _player.Progress->GetCurriculumLevel(cell.Data->Index);
        // One item is enough, which matches the count of 1 that PanelOf asks for to open a course.
        cell.IsOpenable = cell.Level == 0 &&
                          _player.Progress->IsOpenCurriculum(cell.Data->ReqUnlockCurriculumIndex) &&
                          _player.Items->GetItemCount(cell.Data->ReqOpenItem.DataIndex) > 0;
    }
    it.CellInfos.Refresh();
    // Comes after the loop, because PanelOf reads the level from the row.
    if (const CellInfo* selected = it.CellInfos.Selected()) it.BottomInfo = PanelOf(*selected);
}

UICurriculumModel::BottomCellInfo UICurriculumModel::PanelOf(const CellInfo& course) const {
    const CurriculumData& row = *course.Data;
    const bool isOpened = course.Level > 0;
    // A closed course is priced by its opening item, one piece whatever that item's Count says; an
    // opened one by its level-up item and Count.
    const ItemInfo& cost = isOpened ? row.ReqLevelUpItem : row.ReqOpenItem;
    BottomCellInfo panel{
        .ReqItemData = cost.Data,
        .CurrentItemCount = _player.Items->GetItemCount(cost.DataIndex),
        .ReqItemCount = isOpened ? cost.Count : 1,
        .IsOpened = isOpened,
        .IsPrevUnlocked = isOpened || _player.Progress->IsOpenCurriculum(row.ReqUnlockCurriculumIndex),
        .IsMaxLevel = _player.Progress->IsCurriculumMaxLevel(row),
        .IsNotUpdated = row.ReqUnlockCurriculumIndex == NotReleased,
        .ButtonText =
            TextTable::Get(isOpened ? "UI_Rudevavev_Curriculum_LevelUp" : "UI_Rudevavev_Curriculum_Release")};
    // With 3 items of 5 the button is off; with 5 of 5 it is on, provided the course is below its
    // top level and the previous one is open.
    panel.IsButtonEnable =
        panel.CurrentItemCount >= panel.ReqItemCount && !panel.IsMaxLevel && panel.IsPrevUnlocked;
    // Without a skill record the title and explanation stay empty, but price and flags are already
    // set.
    if (!course.Skill) return panel;

    // A closed course has level 0 and is described as at level 1.
    const int32_t level = std::max(course.Level, 1);
    panel.CurriculumTitleText = Format(TextTable::Get(course.Skill->Name), level);
    panel.CurriculumExplainText = row.CurriculumType == eCurriculumType::Battle
                                      ? _explain.Get(row, level)
                                      : _explain.Get(Service<SkillTable>().OfLevel(row.Index, level));
    return panel;
}

Task<> UICurriculumModel::On(Showing& it, eEventType event) {
    const CellInfo* selected = it.CellInfos.Selected();
    // Checks the panel's flag again, so a Study event that comes while nothing can be bought has
    // no effect.
    if (event != eEventType::Study || !selected || !it.BottomInfo->IsButtonEnable) co_return;
    const CurriculumData& course = *selected->Data;
    const size_t cell = it.CellInfos.IndexOf(*selected);
    // Position and state are taken before the request, since ShowAccount rewrites Level afterwards
    // and a course just opened would then pass for a level-up.
    const bool isOpened = selected->Level > 0;

    const char* reason = isOpened ? "LevelUpCurriculum" : "OpenCurriculum";
    // The three guards are held until the coroutine ends, through request, animation and talk, and
    // each early return after them releases them too.
    const Guard menusWait = _navigation.Busy(reason);
    const Guard busy = it.Busy(reason);
    const Guard newsWait = _onBoarding.AddEventOnBoardingObserverBlocker();
    if (!co_await SendAsync(it, course, isOpened)) co_return;

    // Refreshes first, so the animated cell already shows its new level.
    ShowAccount(it);
    // The view supplies this callback; while it is empty the animation is skipped.
    if (it.PlayLevelUp) co_await it.PlayLevelUp(cell);
    if (!isOpened) co_await UITalk2Model::OpenAsync(course.OpenTalk, it.Life);
}

Task<bool> UICurriculumModel::SendAsync(Showing& it, const CurriculumData& course, bool isOpened) {
    const Sending how{.IsInFlow = true};
    // Only whether a reply came back matters to the caller, so both requests are reduced to
    // has_value.
    if (isOpened)
        co_return (co_await RequestAsync(it, _server, CS_CurriculumLevelUp{.DataIndex = course.Index}, how))
            .has_value();
    co_return (co_await RequestAsync(it, _server, CS_CurriculumOpen{.DataIndex = course.Index}, how)).has_value();
}
