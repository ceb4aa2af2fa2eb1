/*
 * Plays the marble board. Initialize binds header, squares and bonus popup to the showing, and
 * hands the model two functions, which lead to ThrowAsync and HopAsync. The model awaits them and
 * so sets the order; the view only moves the die and the piece.
 */
#include "game/ui/screens/events/marble/UIEventMarbleView.h"

#include "engine/animation/Motions.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/base/Text.h"
#include "game/core/SoundController.h"

void UIEventMarbleSlotCell::PlayTouch() {
    constexpr float depth = 10, seconds = 0.1f;
    // Ends at the item's own zero point; the negative height turns the jump into a dip of 10.
    Jump(FieldOf(*ItemSlotCell->Get<UIRect>(), &UIRect::At), {}, -depth, 1, seconds).Play(Clock::Real, Life());
}

void UIEventMarbleView::Initialize(UIEventMarbleModel::Showing& it) {
    ShowSeason(it, *TextTitle, *Countdown);
    HeroView->Show("UITeacher_Dozezazo", it.Life);
    ShowRows(it.CellInfos, *SlotCells, it.Life, {.Step = 0}, eCells::Fixed);
    it.MainInfo.Subscribe([this, &it](const auto& info) { ShowHeader(info, it.ReqItemData); }, it.Life);
    it.BonusPopupInfo.Subscribe(
        [this](const std::optional<std::string>& bonus) {
            BonusPopupRoot->SetActive(bonus.has_value());
            TextPopupBonus->Set(bonus.value_or(""));
        },
        it.Life);
    it.WhenDiceFx = [this, &it](int32_t face) { return ThrowAsync(face, it.Life); };
    it.WhenMove = [this, &it](size_t square) { return HopAsync(square, it.Life); };
}

void UIEventMarbleView::ShowHeader(const UIEventMarbleModel::MainCellInfo& info, const ItemData* dice) {
    // Puts the piece down without a hop; an index with no square leaves it where it is.
    if (const auto* square = Square(size_t(info.CircularSlotIndex))) CharacterRoot->At = square->Get<UIRect>()->At;
    TextBonus->Set(info.BonusExplain);
    ButtonRoll->Off = info.ReqItemCount < 1;
    NoDice->SetActive(info.ReqItemCount < 1);
    if (dice) ReqItemSlotCell->Setup(dice, GetCommaText(info.ReqItemCount));
}

UIEventMarbleSlotCell* UIEventMarbleView::Square(size_t square) const {
    const auto cells = SlotCells->GetAllBelow<UIEventMarbleSlotCell>();
    return square < cells.size() ? cells[square] : nullptr;
}

Task<> UIEventMarbleView::ThrowAsync(int32_t face, Scope& scope) {
    SFX::Play("SFX_BoardDice");
    // Keeps DieTurns from being read out of range, since TurnTo doesn't check the face.
    if (face < 1 || face > UIDie::Faces) co_return;
    const auto place = FieldOf(*Cube->Get<UIRect>(), &UIRect::At);
    co_await Sequence()
        .Append(Jump(place, DicePos, DiceJumpPower, DiceNum, DiceJumpDuration).Ease(DiceJumpEase))
        .Join(Cube->TurnTo(face, DiceJumpDuration))
        .Play(Clock::Real, scope);
}

Task<> UIEventMarbleView::HopAsync(size_t square, Scope& scope) {
    UIEventMarbleSlotCell* cell = Square(square);
    if (!cell) co_return;
    const Vec2 goal = cell->Get<UIRect>()->At;
    // Mirrored when the goal is to the left, as from X 120 to 60, or has the same X.
    HeroView->SetMirrored(CharacterRoot->At.X >= goal.X);
    SFX::Play("SFX_BoardMove");
    co_await Jump(FieldOf(*CharacterRoot, &UIRect::At), goal, JumpPower, 1, JumpDuration).Play(Clock::Real, scope);
    // Not awaited, so the square may still be giving way when the next hop starts.
    cell->PlayTouch();
}
