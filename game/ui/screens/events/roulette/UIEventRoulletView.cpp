/*
 * Shows the spin count and fever gauge and plays a spin. The model awaits RotateAsync through
 * WhenRotate, so its return is what lets the rewards appear.
 */
#include "game/ui/screens/events/roulette/UIEventRoulletView.h"

#include "engine/base/Text.h"
#include "engine/world/ParticlePlayer.h"
#include "game/core/SoundController.h"

namespace {

// The angle at which a cell stands below the pointer, three turns on.
float AngleOfPrize(size_t cell) { return float(cell) * 45 - 157.5f + 3 * 360; }

}  // namespace

void UIEventRoulletView::Initialize(UIEventRoulletModel::Showing& it) {
    ShowSeason(it, *TextTitle, *Countdown);
    it.CommonInfo.Subscribe([this](const auto& panel) { ShowPanel(panel); }, it.Life);
    ShowRows(it.CellInfos, *RotateRoot, it.Life, {.Step = 0}, eCells::Fixed);
    it.WhenRotate = [this, &it](size_t cell) { return RotateAsync(it, cell); };
}

void UIEventRoulletView::ShowPanel(const UIEventRoulletModel::CommonCellInfo& panel) {
    TextRemainCount->Set(GetCommaText(panel.RemainCount));
    TextFever->Set(Format("{0}/{1}", panel.FeverCurrent, panel.FeverMax));
    // The lower bound of 1 avoids a division by zero when there is no gauge. A fever of 3 out of
    // 10 fills 0.3.
    FeverMask->Fill = float(panel.FeverCurrent) / float(std::max(panel.FeverMax, 1));
    NormalObjects->SetActive(!panel.IsFever());
    FeverObjects->SetActive(panel.IsFever());
    if (panel.IsFever()) SFX::Play("SFX_Roulette_Fever");
}

Task<> UIEventRoulletView::RotateAsync(UIEventRoulletModel::Showing& it, size_t cell) {
    // Ends the effects of the last spin, so that switching one on starts it afresh.
    for (const auto& effect : {SpinParticle1, SpinParticle2, SpinFeverParticle1, SpinFeverParticle2})
        effect->SetActive(false);
    // Read once before the waits, so that both effects come from the same pair even if the panel
    // changes meanwhile.
    const bool isFever = it.CommonInfo.Value().IsFever();
    SFX::Play("SFX_Roulette_Rolling");
    (isFever ? SpinFeverParticle1 : SpinParticle1)->SetActive(true);
    const auto turn = [this](float degrees) { TurnTo(degrees); };
    // Cell 0 ends at 922.5 degrees and cell 7 at 1237.5. As the start is below 360, the wheel
    // turns more than one and a half times forward.
    co_await TweenValue(_angle, AngleOfPrize(cell), Duration, turn).Ease(Ease).Play(Clock::Real, it.Life);

    SFX::Play("SFX_Roulette_Fanfare");
    SceneObject& burst = *(isFever ? SpinFeverParticle2 : SpinParticle2);
    burst.SetActive(true);
    co_await Delay(burst.Get<ParticlePlayer>()->Emitter.Duration, Clock::Real, it.Life);
}

void UIEventRoulletView::TurnTo(float degrees) {
    // Brings 922.5 back to 202.5. Otherwise a second spin to the same cell would start at its goal
    // and not move.
    _angle = std::fmod(degrees, 360.f);
    RotateRoot->SetLocalEuler({0, 0, _angle});
}
