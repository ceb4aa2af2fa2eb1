/*
 * Draws the board and plays its changes. The view follows the showing's rows and main info, and
 * makes itself the stage that the model calls during a pick: a reveal, then either a change of
 * round or the finish. A change of round leaves the board faded out until the model begins the
 * next one.
 */
#include "game/ui/screens/events/board/UIEventGachaBoardView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/ItemTable.h"

namespace {

constexpr float BoardFadeSeconds = 0.3f;

}  // namespace

// A cell shows its prize, its cover, or neither if the slot has no prize. The prize is set up even
// under the cover, so a reveal only has to switch it on. The rest clip clears what an earlier
// reveal has left.
void UIEventGachaBoardSlotCell::Show(UIEventGachaBoardModel::CellInfo& row) {
    if (row.Info) ItemSlotCell->Setup(*row.Info);
    ItemSlotCell->Object().SetActive(row.Info && row.IsGeted);
    Cover->SetActive(row.Info && !row.IsGeted);
    Get<Animator>()->Play("Rest");
}

// The row must have a prize. The length returned is that of the normal or special clip, without
// the clip for a doubled or tripled prize.
float UIEventGachaBoardSlotCell::Reveal(const UIEventGachaBoardModel::CellInfo& row) {
    Animator& effects = *Get<Animator>();
    if (row.SpecialType == eEventGachaBoardSpecialType::Double) effects.Play("X2");
    if (row.SpecialType == eEventGachaBoardSpecialType::Triple) effects.Play("X3");
    const bool isRare = row.Info->Data && row.Info->Data->ItemRarity != eItemRarity::Normal;
    const char* clip = isRare ? "FxSpecial" : "FxNormal";
    ItemSlotCell->Object().SetActive(true);
    effects.Play(clip);
    return effects.Length(clip);
}

void UIEventGachaBoardView::Initialize(UIEventGachaBoardModel::Showing& it) {
    // The model uses the stage without asking whether there is one, so it must be set before a
    // pick can start.
    it.Stage = this;
    ShowSeason(it, *TextTitle, *Countdown);
    ShowRows(it.CellInfos, *Container, it.Life);
    ShowRows(it.BottomInfos, *ScrollView, it.Life, {.Step = 0});
    it.MainInfo.Subscribe(
        [this](const UIEventGachaBoardModel::MainCellInfo& info) {
            TextRemainCount->Set(GetCommaText(info.RemainCount));
            TextGuide->SetKey(info.RemainCount > 0 ? "UI_Gachaboard_Guide" : "UI_Gachaboard_NoChalk");
            // A board that is already cleared goes straight to its ending, without the fades of
            // FinishAsync.
            if (info.IsClearAllRound) ShowFinish();
        },
        it.Life);
}

Task<> UIEventGachaBoardView::RevealAsync(std::vector<UIEventGachaBoardModel::CellInfo> cells, Scope& scope) {
    SFX::Play("SFX_Skill_Swing");
    const auto slots = Container->GetAllBelow<UIEventGachaBoardSlotCell>();
    float longest = 0;
    // The reveals start together and the wait is for the longest: clips of 0.5 and 0.8 seconds
    // take 0.8. With no cells there is nothing to wait for. The slot number serves as the index,
    // so the container must hold its cells in slot order.
    for (const auto& cell : cells) longest = std::max(longest, slots.at(size_t(cell.Slot))->Reveal(cell));
    co_await Delay(longest, Clock::Real, scope);
}

Task<> UIEventGachaBoardView::ChangeRoundAsync(Scope& scope) {
    co_await TweenTo(AlphaOf(*CanvasGroupBoard), 0, BoardFadeSeconds).Play(Clock::Real, scope);
    CanvasGroupNextRound->Object().SetActive(true);
    co_await CanvasGroupNextRound->PlayAsync("Play", scope);
}

// Undoes what ChangeRoundAsync left behind: the notice still showing and the board at zero alpha.
void UIEventGachaBoardView::BeginRound() {
    CanvasGroupNextRound->Object().SetActive(false);
    CanvasGroupBoard->Alpha = 1;
}

Task<> UIEventGachaBoardView::FinishAsync(Scope& scope) {
    co_await TweenTo(AlphaOf(*CanvasGroupBoard), 0, BoardFadeSeconds).Play(Clock::Real, scope);
    // Switched only after the fade, as it turns the board off at once.
    ShowFinish();
    // Not awaited, so the model can go on to its closing message without waiting for this fade.
    TweenTo(AlphaOf(*CanvasGroupFinish), 1, BoardFadeSeconds).From(0).Play(Clock::Real, scope);
}

void UIEventGachaBoardView::ShowFinish() {
    CanvasGroupBoard->Object().SetActive(false);
    CanvasGroupFinish->Object().SetActive(true);
}
