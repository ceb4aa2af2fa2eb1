#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Beside.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct ComicsData;

// Shows one comic, cut by cut, and closes at its end.
class UI4CutControlModel final : public ScreenModel<UI4CutControlModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UI4CutControl", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonSkip)
    struct Showing : CallUIEvent {
        explicit Showing(const ComicsData* comic) : Comic(*comic) {}
        const ComicsData& Comic;
    };

    explicit UI4CutControlModel(UIController& ui) : ScreenModel(ui) {}
    void On(Showing& it, eEventType) { it.Close(); }
};

// Beside the animator of a comic. Its clips follow the parameter "Progress", and tell "Next" when the reader may
// go on, the last one "Finish". A button of its own calls "NextCut".
class UI4CutView final : public Component, public Beside<Animator> {
public:
    Task<> ReadAsync(Scope& scope);  // until a tap after the last cut
    void NextCut();
    std::span<const Operation> Operations() const override;

private:
    Animator& MainAnimator() const { return *Object().Get<Animator>(); }

    int _progress = 0, _goalProgress = 1;
    bool _isFinish = false;
};

struct UI4CutControlView final : UIViewOf<UI4CutControlModel::Showing> {
    Ref<FigureSlot> Container;
    Ref<UIText> TextTitle;
    FIELDS_OF(UIView, Container, TextTitle)

private:
    void Initialize(UI4CutControlModel::Showing& it) override;
    Task<> PlayAsync(UI4CutControlModel::Showing& it);
};
