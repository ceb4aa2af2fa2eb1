#pragma once

#include "engine/scene/SceneObject.h"

class Animator;

// A place for one figure: a hero, an illustration, any template. Of several calls the latest wins.
class FigureSlot final : public Component {
public:
    // False when there is no such template, or when another one was asked for meanwhile. The figure stays until
    // the scope ends.
    Task<bool> ShowAsync(std::string address, Scope& scope);
    void Clear() { _shown.End(); }

    // Heroes stand, or run on the spot.
    void SetIdle() { SetRun(false); }
    void SetRun(bool run = true);
    void SetAnimatorEnable(bool enabled);

    SceneObject* Figure() const { return _figure.Get(); }

private:
    Animator* Moves() const;
    Ref<SceneObject> _figure;
    bool _runs = false;
    ScopeSlot _shown;
};
