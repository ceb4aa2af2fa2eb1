#pragma once

#include "engine/base/Frame.h"
#include "engine/scene/SceneObject.h"

// A visual effect. Its user places a copy and plays it; the copy destroys itself when it is over. One that loops
// stays until its user destroys it.
class FXPlayer : public Component {
public:
    // Costs no task, so it serves effects that come in hundreds. `gone` is told when the copy goes, whatever the
    // reason.
    void Play(Clock clock, Done gone = {});
    // Until the copy is gone, which a cancellation brings about. One that loops answers at once.
    Task<> PlayAsync(Clock clock, Scope& scope);

protected:
    // Switches it on, with all that moves in it on this clock.
    void Show(Clock clock);
    // Begins to play what has been shown. False when that has no end of its own.
    virtual bool Begin(Clock clock) = 0;
    void DestroyAfter(float seconds, Clock clock);
    Task<> UntilGoneAsync(Scope& scope);

    void WhenDestroyed() override { _gone(); }

private:
    Done _gone;
};
