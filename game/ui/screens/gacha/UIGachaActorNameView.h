#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SmallCells.h"

// A hero's name plate: the element's sign drops in, then the plate unrolls. One whose template names a `TextKey`
// plays by itself whenever it is shown.
class UIGachaActorNameView final : public Component {
public:
    Ref<UIElementSlotCell> Element;
    Ref<UIRect> RectTMask;
    Ref<UIText> TextName;
    float TweenPosition = 50, TweenMoveTime = 0.3f, TweenDuration = 1;
    eActorElement ActorElement = eActorElement::Fire;
    std::string TextKey;
    FIELDS(Element, RectTMask, TextName, TweenPosition, TweenMoveTime, TweenDuration, ActorElement, TextKey)

    void Setup(eActorElement element, const std::string& name);

private:
    void WhenEnabled() override;
    Task<> PlayAnimationAsync(Scope& scope);

    ScopeSlot _plays;
};
