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

    // Ends when everything is hidden.
    Task<Guard> CoverAsync(Scope& scope, float secondsToLift = Seconds);
    // Until all can be seen again.
    Task<> LiftedAsync(Scope& scope);

    ReactiveProperty<float> Alpha{0};                            // 1 hides everything
    ReactiveProperty<std::string> Tip;                           // to be read meanwhile; it goes with the cover
    bool IsCovered() const { return _state != eState::Lifted; }  // also on its way in or out

private:
    enum class eState { Lifted, Fading, Closed };
    Task<> CloseAndLiftAsync();
    Task<> FadeAsync(float to, float seconds);

    UIController& _ui;
    eState _state = eState::Lifted;
    int _holders = 0;
    float _secondsToLift = Seconds;
    Scope _life;
};
