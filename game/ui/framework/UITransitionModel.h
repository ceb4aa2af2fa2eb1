#pragma once

#include "engine/base/Reactive.h"

class UIController;

// The cover that hides changes of scene and of screen:
//
//     const Guard cover = co_await transition.CoverAsync(scope);
//
// It lifts when the last guard is gone, on whatever way. Fades never overtake each other.
class UITransitionModel {
public:
    static constexpr float Seconds = 0.5f;

    explicit UITransitionModel(UIController& ui) : _ui(ui) {}

    // Ends when everything is hidden. It will take as long to lift.
    Task<Guard> CoverAsync(Scope& scope, float seconds = Seconds);
    // Until all can be seen again.
    Task<> LiftedAsync(Scope& scope);

    ReactiveProperty<float> Alpha{0};  // 1 hides everything
    bool IsCovered() const { return Alpha > 0; }

private:
    void Turn(int holders, float seconds);
    Task<> FadeAsync();

    UIController& _ui;
    int _holders = 0;
    float _seconds = Seconds;
    bool _fades = false;
    Scope _life;
};
