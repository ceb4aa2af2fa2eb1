#pragma once

#include "engine/animation/Animator.h"

// A hero's moving figure on a screen: the templates "UIHero_...". Screens show them in a FigureSlot.
class UIHeroView final : public Component {
public:
    Ref<Animator> MainAnimator;
    Ref<SceneObject> Head, OverHead, Back, Tail, Ground;  // where costumes hang; each may be missing
    FIELDS(MainAnimator, Head, OverHead, Back, Tail, Ground)

    // Standing, or running on the spot. A hidden figure begins with it when it is shown.
    void SetIdle() { SetRun(false); }
    void SetRun(bool run = true);
    void SetAnimatorEnable(bool enable);  // off: it holds its pose
};
