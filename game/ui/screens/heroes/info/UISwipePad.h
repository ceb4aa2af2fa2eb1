#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// An area in which a finger turns pages. A hint follows it a little way.
class UISwipePad final : public UIPart, public IDragged {
public:
    Ref<Group> Hint;
    FIELDS(Hint)

    ReactiveCommand<> WhenSwipedLeft, WhenSwipedRight;

    void WhenDragBegins(const Touch&) override { Hint->Alpha = 0.5f; }
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override;
};
