#include "game/ui/framework/heroes/UIHeroView.h"

#include "game/data/CostumeTables.h"

void UIHeroView::SetRun(bool run) {
    MainAnimator->Set("IsRun", run);
    const char* clip = run ? "Run" : "Idle";
    if (!MainAnimator->IsPlaying(clip)) MainAnimator->Play(clip);
}

void UIHeroView::SetAnimatorEnable(bool enable) { MainAnimator->SetEnabled(enable); }

SceneObject& UIHeroView::AnchorOf(eCostumeViewPos position) const {
    SceneObject* const anchors[] = {
        Back ? Back->Parent() : nullptr, Head.Get(), OverHead.Get(), Back.Get(), Tail.Get(), Ground.Get()};
    SceneObject* anchor = size_t(position) < std::size(anchors) ? anchors[size_t(position)] : nullptr;
    return anchor ? *anchor : Object();
}
