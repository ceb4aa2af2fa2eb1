/*
 * Draws the path of steps, the current day and mission, and the list of day rewards from the
 * values and rows of one Showing. Initialize subscribes to these for the span of it.Life and hands
 * back WhenToMove, by which the holder of the Showing can have the hero walk. StandOn places
 * scroll and hero at once, while WalkAsync moves them over time to the next step. Both work on
 * cells that must already stand under Container.
 */
#include "game/ui/screens/events/orientation/UIEventOnBoardingView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/EventTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"

namespace {

// Scroll, rewards and hero all take this time, so that they arrive together.
constexpr float WalkSeconds = 1;

// A null step binds an empty list, so callers may pass a row without data.
void ShowStepRewards(SceneObject& container, const AchievementData* step, eClaim claim) {
    const auto rewards = step ? std::span(step->RewardInfos) : std::span<const ItemInfo>();
    BindCells<UIEventOnBoardingRewardItemSlotCell>(
        rewards, container, [claim](auto& cell, const ItemInfo& item) { cell.Setup(item, claim); });
}

// The reward of the current step stands 100 units higher than that of any other.
Vec2 RewardPlace(bool isCurrent) { return {0, isCurrent ? 50.f : -50.f}; }

// From the left end of the path.
float MiddleOf(const UIEventOnBoardingSlotCell& step) {
    // With cells 200 wide, step 2 has its middle at 2.5 * 200 = 500. This holds only while the
    // steps are equally wide and stand without gaps.
    return (float(step.Index()) + 0.5f) * step.Get<UIRect>()->Size.X;
}

}  // namespace

void UIEventOnBoardingRewardItemSlotCell::Setup(const ItemInfo& item, eClaim claim) {
    // Kept for the tap, which comes later, so the item has to outlive its use by this cell.
    _item = &item;
    RewardSlotCell->Setup(_item, claim);
}

std::span<const Operation> UIEventOnBoardingRewardItemSlotCell::Operations() const {
    // Static, because the returned span points into it after the call has ended.
    static constexpr Operation operations[] = {
        Do<&UIEventOnBoardingRewardItemSlotCell::OnClickSlotCell>("OnClickSlotCell")};
    return operations;
}

void UIEventOnBoardingSlotCell::Show(UIEventOnBoardingModel::CellInfo& row) {
    // Kept because PlayReward draws the claim again without being given the row.
    _data = row.Data;
    const bool isCurrent = row.CellIndex == row.CurrentIndex;
    // A step with no mission type is the end of the path and shows FinalNode instead of a reward.
    // A row without data doesn't count as final.
    const bool isFinal = _data && _data->MissionType == eAchievementMissionType::None;
    // Just one of the three markers is on: with step 3 current, step 2 shows Before, step 3
    // Current and step 4 After.
    Before->SetActive(row.CellIndex < row.CurrentIndex);
    Current->SetActive(isCurrent);
    After->SetActive(row.CellIndex > row.CurrentIndex);
    FinalNode->SetActive(isFinal);
    ContainerReward->Object().SetActive(!isFinal);
    ContainerReward->Get<UIRect>()->At = RewardPlace(isCurrent);
    TextName->Set(_data ? TextTable::Get(_data->Name) : "");
    TextName->Tint = isCurrent ? ColorNameActive : ColorNameNormal;
    ShowClaim(row.Claim);
}

void UIEventOnBoardingSlotCell::ShowClaim(eClaim claim) {
    ShowStepRewards(ContainerReward->Object(), _data, claim);
    ContainerReward->Alpha = claim == eClaim::Geted ? 0.5f : 1;
    ContainerReward->TakesTaps = claim != eClaim::Getable;  // so that a tap on it claims
    Getables->SetActive(claim == eClaim::Getable);
}

// The step being left is drawn as taken and its reward sinks, while the one being reached keeps
// its claim and its reward rises. Before, Current and After stay as they were until Show runs
// again.
void UIEventOnBoardingSlotCell::PlayReward(float seconds, bool isCurrent) {
    if (!isCurrent) ShowClaim(eClaim::Geted);
    TextName->Tint = isCurrent ? ColorNameActive : ColorNameNormal;
    TweenTo(FieldOf(*ContainerReward->Get<UIRect>(), &UIRect::At), RewardPlace(isCurrent), seconds)
        .Play(Clock::Real, Shown());
}

void UIEventOnBoardingDayRewardListSlotCell::Show(UIEventOnBoardingModel::DayRewardCellInfo& row) {
    ImageBgNormal->SetActive(!row.IsGeted);
    ImageBgGeted->SetActive(row.IsGeted);
    TextName->Set(row.Name);
    // The row only knows taken or not, so a reward here is never drawn as one that can be claimed.
    ShowStepRewards(*RewardSlotCells, row.Data, row.IsGeted ? eClaim::Geted : eClaim::Open);
}

void UIEventOnBoardingView::Initialize(UIEventOnBoardingModel::Showing& it) {
    it.Main.Subscribe(
        [this](const std::optional<UIEventOnBoardingModel::MainInfo>& main) {
            // Without a value, the view keeps what it last showed.
            if (!main) return;
            ShowDay(*main);
            ShowMission(*main);
        },
        it.Life);
    // Comes before the subscription below, whose StandOn needs the cells of these rows.
    ShowRows(it.CellInfos, *Container, it.Life);
    it.CellInfos.Subscribe(
        [this, &it](eRows what) {
            // Only new rows place the hero. A refresh leaves scroll and hero where they are, so it
            // doesn't disturb the player. The focus must name a slot that has a cell.
            if (what == eRows::New && it.CellInfos.Focus()) StandOn(*Step(*it.CellInfos.Focus()));
        },
        it.Life);
    ShowRows(it.DayRewardCellInfos, *ConainerDayRewardSlotCell, it.Life);
    it.DayRewardCellInfos.Subscribe(
        [this, &it](eRows) {
            // The list is open exactly while it has rows, so filling or emptying them is what
            // opens or closes it.
            const bool isOpen = !it.DayRewardCellInfos.empty();
            DayRewardListRoot->SetActive(isOpen);
            ToggleDayRewardList->Setup(isOpen);
        },
        it.Life);
    UIHeroPositionAnchor->Show("UIHero_Zozovu", it.Life);
    it.WhenToMove = [this, &it] { return WalkAsync(it); };
}

void UIEventOnBoardingView::ShowDay(const UIEventOnBoardingModel::MainInfo& main) {
    // With CurrentDay 2, days 0 and 1 are set to false, day 2 to true, and later ones are
    // disabled.
    const auto mark = [&](UIState& marker, int32_t day) {
        if (day > main.CurrentDay)
            marker.Setup(eUIStateType::Disable);
        else
            marker.Setup(day == main.CurrentDay);
    };
    BindCells<UIState>(std::views::iota(0, EventOnBoardingData::TOTAL_DAY), *DaySlotCells, mark, eCells::Fixed);
    ShowStepRewards(*LastRewardSlotCells, main.LastData, main.LastClaim);
    ButtonGetLastReward->SetActive(main.LastClaim == eClaim::Getable);
    LastRewardGetable->SetActive(main.LastClaim == eClaim::Getable);
    // CurrentDay counts from 0, so day 0 reads as 1.
    TextLastReward->Set(Format(TextTable::Get("UI_Orientation_Chapter_Reward_Condition"), main.CurrentDay + 1));
    ImageScrollBg->ShowIcon("StoryBgAtlas", main.CurrentBg);
}

void UIEventOnBoardingView::ShowMission(const UIEventOnBoardingModel::MainInfo& main) {
    TextChapter->Set(main.CurrentHeaderName);
    TextName->Set(main.CurrentMissionName);
    TextExplain->Set(main.CurrentMissionExplain);
    TextProgress->Set(main.CurrentMissionProgress);
    CurrentMissionGoto->SetActive(main.IsMissionGotoable);
    CurrentMissionTutorial->SetActive(main.IsMissionTutorial);
    CurrentMissionGetable->SetActive(main.MissionClaim == eClaim::Getable);
    CurrentMissionGeted->SetActive(main.MissionClaim != eClaim::Open);
}

// Cells are looked up anew on each call, so no pointer is kept across a rebinding. Past the last
// cell the result is null, which WalkAsync takes as the end of the path.
UIEventOnBoardingSlotCell* UIEventOnBoardingView::Step(size_t slot) const {
    const auto steps = Container->GetAllBelow<UIEventOnBoardingSlotCell>();
    return slot < steps.size() ? steps[slot] : nullptr;
}

void UIEventOnBoardingView::StandOn(UIEventOnBoardingSlotCell& step) {
    ScollView->SetPosition(ScollView->PositionOf(*step.Get<UIRect>()));
    UIHeroPosition->At.X = MiddleOf(step);
    UIHeroPosition->Object().SetLast();
}

// Walks from the focused slot to the one after it, so focus 2 leads to step 3. Without a focus it
// starts at slot 0, which must have a cell.
Task<> UIEventOnBoardingView::WalkAsync(UIEventOnBoardingModel::Showing& it) {
    const size_t slot = it.CellInfos.Focus().value_or(0);
    UIEventOnBoardingSlotCell *from = Step(slot), *to = Step(slot + 1);
    // The player may have scrolled away, so the walk first returns to where it begins.
    StandOn(*from);
    // On the last step the hero just stands there, with no run and no sound.
    if (!to) co_return;

    UIHeroPositionAnchor->SetRun();
    SFX::Play("SFX_FootStep_Heel");
    // The glide and both rewards are started without waiting. Only the hero's tween below is
    // awaited, and it is as long as they are.
    ScollView->GlideTo(ScollView->PositionOf(*to->Get<UIRect>()), WalkSeconds);
    from->PlayReward(WalkSeconds, false);
    to->PlayReward(WalkSeconds, true);
    // Keeps the hero's height, so the walk is purely sideways.
    const Vec2 goal{MiddleOf(*to), UIHeroPosition->At.Y};
    co_await TweenTo(FieldOf(*UIHeroPosition, &UIRect::At), goal, WalkSeconds).Play(Clock::Real, it.Life);
    // Follows the awaited tween, so the run lasts as long as the movement.
    UIHeroPositionAnchor->SetIdle();
}
