/*
 * Switches a figure between standing and running, without restarting a clip that is already
 * playing.
 */
#include "game/ui/framework/heroes/UIHeroView.h"

void UIHeroView::SetRun(bool run) {
    MainAnimator->Set("IsRun", run);
    const char* clip = run ? "Run" : "Idle";
    if (!MainAnimator->IsPlaying(clip)) MainAnimator->Play(clip);
}

void UIHeroView::SetAnimatorEnable(bool enable) { MainAnimator->SetEnabled(enable); }
