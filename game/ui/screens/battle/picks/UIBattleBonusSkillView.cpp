/*
 * Acts out a bonus that has already been decided: markers run over the ring of cells and stop on
 * the prizes of their heroes. Initialize binds the cells and works out the way of each marker,
 * RaceAsync moves them all by a common step, and FinishFx hands control back to the model.
 */
#include "game/ui/screens/battle/picks/UIBattleBonusSkillView.h"

#include "engine/animation/ObjectTweens.h"
#include "game/core/SoundController.h"
#include "game/data/TeacherTables.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/screens/battle/HeroPictures.h"

void UIBattleBonusSkillSlotCell::DownAction() {
    _bounces = TweenTo(ScaleOf(*RectTRoot), {1, 1, 1}, 0.2f).From({0.8f, 0.8f, 1}).Play(Clock::Real, Life());
}

void UIBattleBonusSkillSlotCell::Select() {
    RectTSelect->SetActive(true);
    RectTSelectFx->SetActive(true);
}

void UIBattleBonusSkillView::Initialize(Bonus& it) {
    Teacher->ShowIcon("TeacherPortraitAtlas", it.Teacher ? it.Teacher->Portrait : "");
    const auto showCell = [this](UIBattleBonusSkillSlotCell& cell, const SkillChoice& choice) {
        cell.ImageSkillIcon->ShowIcon("SkillIconAtlas", choice.Data->IconSprite);
        _cells.push_back(&cell);
    };
    // Bound before the markers, whose ways are worked out from the number of cells.
    BindCells<UIBattleBonusSkillSlotCell>(it.Board.Cells, *Container, showCell, eCells::Fixed);

    const auto showHero = [&](UIBattleBonusSkillHeroSlotCell& marker, const BonusBoard::Winner& winner) {
        ShowDotIllust(*marker.ImageDotIllust, *it.Board.Cells[winner.Target].Target);
        // Adding the cell count first keeps the unsigned sum from falling below zero and lengthens
        // a way that leads forward by a full lap. With 12 cells, from 10 to 3 takes 5 steps, from
        // 3 to 10 takes 19.
        Put(_runners.emplace_back(marker.Get<UIRect>(), winner.Start,
                                  _cells.size() + winner.Target - winner.Start),
            0);
    };
    BindCells<UIBattleBonusSkillHeroSlotCell>(it.Board.Winners, *Container, showHero, eCells::Fixed);
    it.Life.Start(RaceAsync(it));
}

// Who has the longest way is heard.
Task<> UIBattleBonusSkillView::RaceAsync(Bonus& it) {
    constexpr size_t stepsBeforeSkip = 10;
    co_await Delay(1, Clock::Real, it.Life);
    // Without runners this is the end, and the loop is passed over.
    const auto last = std::ranges::max_element(_runners, {}, &Runner::Steps);
    size_t step = 0;
    while (last != _runners.end() && step < last->Steps) {
        const bool isSkipped = co_await Until([&it] { return it.IsSkipped; }, 0.1, it.Life);
        // A skip jumps to the last step of the longest way. Runners that had arrived before are
        // left out below, so they do not bounce a second time.
        const size_t before = std::exchange(step, isSkipped ? last->Steps : step + 1);
        for (const Runner& runner : _runners)
            if (before < runner.Steps) Move(runner, std::min(step, runner.Steps), &runner == &*last);
        if (step != stepsBeforeSkip) continue;
        ButtonSkip->SetActive(true);
        // Auto play lets these ten steps be seen, and the next round then ends the race.
        if (it.IsActiveAuto) it.IsSkipped = true;
    }
    ButtonSkip->SetActive(false);
    co_await Delay(1, Clock::Real, it.Life);
    // Hidden first, so the board does not show behind the result.
    Root->SetActive(false);
    OnClickEvent("FinishFx");
}

void UIBattleBonusSkillView::Move(const Runner& runner, size_t step, bool isHeard) {
    const bool hasArrived = step == runner.Steps;
    UIBattleBonusSkillSlotCell& cell = Put(runner, step);
    cell.DownAction();
    if (hasArrived) cell.Select();
    if (isHeard) SFX::Play(hasArrived ? SFX::BattleBonus : SFX::CommonReward);
}

UIBattleBonusSkillSlotCell& UIBattleBonusSkillView::Put(const Runner& runner, size_t step) {
    // Wraps around the ring: start 10 and step 3 among 12 cells give cell 1.
    UIBattleBonusSkillSlotCell& cell = *_cells[(runner.Start + step) % _cells.size()];
    runner.Marker->At = cell.Get<UIRect>()->At;
    return cell;
}
